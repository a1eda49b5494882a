/** Puts a new version on the phone and starts it. Only the app's own shell can, and it checks who made the package. */
interface Installer {
  install(options: {
    address: string
    /** Changes the installed app in place; else the package replaces it. */
    patch: boolean
    progress(written: number, expected: number): void
    success(): void
    fail(problem: InstallProblem): void
  }): void
}

/** "refused": the address answered, but not with a package. */
export type InstallProblem = 'network' | 'refused' | 'install'

declare global {
  interface AppShell {
    installer?: Installer
  }
  interface Window {
    zentrikShell?: AppShell
  }
}

export const getInstaller = (): Installer | undefined => window.zentrikShell?.installer
