// What a theme may write into the styles of built-in graphics. Themes come from other people's files: a value that
// loads something from the network, or ends its declaration early, must not pass.

// biome-ignore format: in groups
const themeCssProperties = new Set([
  'background', 'background-color', 'background-image', 'color', 'opacity',
  'border-radius', 'border-width', 'border-style', 'border-color',
  'border-top-width', 'border-right-width', 'border-bottom-width', 'border-left-width',
  'box-shadow', 'text-shadow',
  'font-family', 'font-size', 'font-weight', 'font-style', 'letter-spacing', 'line-height', 'text-transform',
  'padding', 'height', 'min-height', 'gap',
  'backdrop-filter', '-webkit-backdrop-filter', 'clip-path', 'filter', 'display',
]);

export function isThemeCssProperty(property: string): boolean {
  return themeCssProperties.has(property);
}

/** Parts of a graphic that a theme may switch off, by overlay key. */
export const hideableSlots: Readonly<Record<string, readonly string[] | undefined>> = {
  leaderboard: ['headerTitle', 'columnHeader', 'classChip', 'className'],
  'driver-card': ['classChip'],
  battle: ['classChip'],
  'battle-card': ['classChip'],
  'fastest-lap': ['classChip'],
  'fastest-sector': ['classChip'],
  relative: ['classChip'],
  podium: ['classChip'],
  results: ['columnHeader', 'classChip'],
  grid: ['classChip', 'classHeaderName'],
};

/** Whether a theme may write the declaration into that slot of the overlay. */
export function isAllowedThemeDecl(overlay: string, slot: string, property: string, value: unknown): boolean {
  if (!isThemeCssProperty(property) || !isSafeCssValue(value)) return false;
  if (property !== 'display') return true;
  const hideable = Object.hasOwn(hideableSlots, overlay) && hideableSlots[overlay]?.includes(slot);
  return value.trim() === 'none' && hideable === true;
}

const MAX_VALUE_LENGTH = 4096;
/** The look-ahead takes the data whole: tried again letter by letter, a long one that never ends would take minutes. */
const imageDataUrl =
  /url\(\s*(["']?)data:image\/(?:png|jpe?g|webp|gif);base64,(?=([a-z0-9+/\s]+={0,2}\s*))\2\1\s*\)/gi;
const unsafe = [
  /[;{}<>]/,
  // An escape can spell any of the words below.
  /\\/,
  /@import|javascript:|expression\s*\(/i,
  /url\(/i,
  /(?:image-set|image|src|element|paint)\(/i,
];

/** Whether the text can stand behind a CSS property: one value, which loads nothing but the images it holds. */
export function isSafeCssValue(value: unknown): value is string {
  if (typeof value !== 'string') return false;
  const trimmed = value.trim();
  if (trimmed === '' || trimmed.length > MAX_VALUE_LENGTH) return false;
  const rest = trimmed.replace(imageDataUrl, ' ');
  return !unsafe.some((pattern) => pattern.test(rest));
}
