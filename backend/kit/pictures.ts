/** Drawings for the sample data, served below /oss/sample. */

const shapes: Record<string, string> = {
  vehicle: `<path d="M52 164c0-28 18-44 44-44h34l-8 28h62v16z" fill="#fff"/><rect x="82" y="98" width="56" height="15" rx="7.5" fill="#fff"/>
    <path d="M146 70h18l24 96" fill="none" stroke="#fff" stroke-width="12" stroke-linecap="round" stroke-linejoin="round"/>
    <g fill="currentColor" stroke="#fff" stroke-width="10"><circle cx="80" cy="176" r="20"/><circle cx="192" cy="176" r="20"/></g>`,
  battery: `<rect x="58" y="88" width="140" height="98" rx="14" fill="#fff"/><path d="M82 88V72h26v16M148 88V72h26v16" fill="#fff"/>
    <path d="M136 102l-26 40h20l-8 32 30-42h-20z" fill="currentColor"/>`,
  wheel: `<circle cx="128" cy="128" r="66" fill="none" stroke="#fff" stroke-width="20"/><circle cx="128" cy="128" r="16" fill="#fff"/>
    <path d="M128 62v132M62 128h132M82 82l92 92M174 82l-92 92" stroke="#fff" stroke-width="6"/>`,
  document: `<rect x="70" y="52" width="116" height="152" rx="10" fill="#fff"/>
    <path d="M92 92h72M92 122h72M92 152h44" stroke="currentColor" stroke-width="8" stroke-linecap="round"/>`,
  helmet: `<path d="M56 156a72 72 0 0 1 144 0v20a10 10 0 0 1-10 10H66a10 10 0 0 1-10-10z" fill="#fff"/>
    <path d="M206 132h-74a12 12 0 0 0-12 12v2a12 12 0 0 0 12 12h74z" fill="currentColor"/>`,
  part: `<path d="M128 58l62 35v70l-62 35-62-35V93z" fill="#fff"/><path d="M66 93l62 35 62-35M128 128v70" fill="none" stroke="currentColor" stroke-width="8"/>`,
  motor: `<circle cx="128" cy="128" r="68" fill="#fff"/><circle cx="128" cy="128" r="22" fill="currentColor"/>
    <path d="M128 72v22M128 162v22M72 128h22M162 128h22M88 88l16 16M152 152l16 16M168 88l-16 16M104 152l-16 16" stroke="currentColor" stroke-width="9" stroke-linecap="round"/>`,
  charger: `<rect x="62" y="86" width="104" height="76" rx="14" fill="#fff"/><path d="M166 124h14c18 0 8 54 26 54" fill="none" stroke="#fff" stroke-width="10" stroke-linecap="round"/>
    <path d="M118 96l-18 30h14l-6 26 24-34h-14z" fill="currentColor"/>`,
  brake: `<circle cx="118" cy="134" r="62" fill="none" stroke="#fff" stroke-width="18"/><circle cx="118" cy="134" r="24" fill="none" stroke="#fff" stroke-width="10"/>
    <path d="M152 62c34 10 52 38 52 68l-34 4c0-18-12-34-30-40z" fill="#fff" stroke="currentColor" stroke-width="6"/>`,
  mirror: `<rect x="58" y="60" width="116" height="72" rx="34" fill="#fff"/><path d="M128 132v14c0 26 40 16 40 50" fill="none" stroke="#fff" stroke-width="12" stroke-linecap="round"/>
    <path d="M84 108l26-28M104 114l34-36" stroke="currentColor" stroke-width="7" stroke-linecap="round"/>`,
  light: `<path d="M72 84h34c40 0 40 88 0 88H72c-20-22-20-66 0-88z" fill="#fff"/>
    <path d="M158 96l40-14M162 128h44M158 160l40 14" stroke="#fff" stroke-width="12" stroke-linecap="round"/>`,
  lock: `<path d="M90 118V96a38 38 0 0 1 76 0v22" fill="none" stroke="#fff" stroke-width="16"/><rect x="70" y="114" width="116" height="80" rx="14" fill="#fff"/>
    <path d="M128 140v26" stroke="currentColor" stroke-width="14" stroke-linecap="round"/>`,
  coat: `<path d="M100 62h56l46 40-20 26-16-10v76H90v-76l-16 10-20-26z" fill="#fff" stroke="#fff" stroke-width="6" stroke-linejoin="round"/>
    <path d="M100 62c8 20 48 20 56 0M128 78v112" fill="none" stroke="currentColor" stroke-width="6"/>`,
}

/**
 * The names match the keys of `shapes`, but TypeScript does not check this, because `shapes`
 * accepts any text as a key. A name that is added only here compiles, and its picture then shows
 * the end of the key as text instead of a drawing.
 */
export type Shape =
  | 'vehicle'
  | 'battery'
  | 'wheel'
  | 'helmet'
  | 'part'
  | 'motor'
  | 'charger'
  | 'brake'
  | 'document'
  | 'mirror'
  | 'light'
  | 'lock'
  | 'coat'

/** The address of a drawing. Its colour depends on the key, for example a product's code. */
export const picture = (shape: Shape, key: string) => `/oss/sample/${shape}/${encodeURIComponent(key)}.svg`

/** The address of a portrait: the person's given name on a coloured ground. */
export const avatar = (name: string) => `/oss/sample/avatar/${encodeURIComponent(name)}.svg`

/**
 * Builds the SVG for an address made by `picture` or `avatar`. The key has to be decoded first:
 * both functions encode it, and from an encoded Chinese name the portrait would show the last two
 * hex digits. The result depends on nothing but the arguments, so a product or person looks the
 * same each time.
 */
export function draw(shape: string, key: string): string {
  // A hue from 0 to 359. The order of the letters counts: "AB" gives 282 and then 168, while "BA"
  // gives 283 and then 198. An empty key stays at 7. Spreading the key splits it by whole
  // characters, so `codePointAt(0)` always finds one.
  const hue = [...key].reduce((sum, letter) => (sum * 31 + letter.codePointAt(0)!) % 360, 7)
  // The last two characters: a Chinese name of three loses its surname, one of two is shown whole.
  // `<` and `&` are dropped because they would begin a tag or an entity within the text element.
  const name = key.slice(-2).replace(/[<&]/g, '')
  // `avatar` has no entry in `shapes`, which is how portraits get their text.
  const content =
    shapes[shape] ??
    `<text x="128" y="158" fill="#fff" font-size="88" font-family="sans-serif" text-anchor="middle">${name}</text>`
  // `color` sets what `currentColor` means in the drawings, so their details take on the tone of
  // the ground. The ground has to come before the content, since SVG paints later elements on top.
  // The drawings use coordinates within this 256 × 256 box.
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 256 256" color="hsl(${hue} 42% 46%)">
    <defs><linearGradient id="g" x2="1" y2="1"><stop stop-color="hsl(${hue} 42% 62%)"/><stop offset="1" stop-color="hsl(${hue} 42% 42%)"/></linearGradient></defs>
    <rect width="256" height="256" fill="url(#g)"/>${content}</svg>`
}
