/**
 * Installs and starts a new version. Only the phone's app shell can do this; it also checks the package's signature.
 */
interface Installer {
  install(options: {
    address: string
    /** true: a patch for the installed app. false: a full package that replaces it. */
    patch: boolean
    progress(written: number, expected: number): void
    success(): void
    fail(problem: InstallProblem): void
  }): void
}

/** "refused": the server answered, but not with a package. */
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
