// The colours that a theme sets, and the CSS variables that carry them.

/** `swatch` is the colour of the house look. */
export const themeColourTokens = [
  { key: 'accent', cssVars: ['--qor-yellow', '--bc-accent'], swatch: '#f0f000' },
  { key: 'accent2', cssVars: ['--qor-blue'], swatch: '#2e63e6' },
  { key: 'text', cssVars: ['--ink'], swatch: '#eef2f6' },
  { key: 'textDim', cssVars: ['--dim', '--mut'], swatch: '#9aa3b0' },
  { key: 'panel', cssVars: ['--panel', '--panel-2'], swatch: '#0c1016' },
  { key: 'strip', cssVars: ['--strip'], swatch: '#11161e' },
  { key: 'line', cssVars: ['--line'], swatch: '#ffffff' },
  { key: 'live', cssVars: ['--green-live'], swatch: '#2ed573' },
] as const;
export type ThemeColourKey = (typeof themeColourTokens)[number]['key'];

/** Elements of custom graphics may name these two as well; themes don't set them. */
export const extraColourTokens = { panel2: '--panel-2', textMuted: '--mut' } as const;
export type ColourToken = ThemeColourKey | keyof typeof extraColourTokens;

/** The colour of the theme that such a name stands for. */
export function themeColourOf(token: ColourToken): ThemeColourKey {
  if (token === 'panel2') return 'panel';
  return token === 'textMuted' ? 'textDim' : token;
}

const variables = new Map<string, string>([
  ...themeColourTokens.map((token) => [token.key, token.cssVars[0]] as const),
  ...Object.entries(extraColourTokens),
]);

export function isColourToken(value: unknown): value is ColourToken {
  return typeof value === 'string' && variables.has(value);
}

/** The main CSS variable of a colour, or null for an unknown key. */
export function colourVariable(key: string): string | null {
  return variables.get(key) ?? null;
}

const colourForms = [
  /^#(?:[0-9a-f]{3,4}|[0-9a-f]{6}|[0-9a-f]{8})$/i,
  /^(?:rgb|hsl)a?\([\d.%,\s/-]+\)$/i,
  /^[a-z]{3,25}$/i,
];

/** Whether the text has the form of a CSS colour; a word counts as a colour's name. */
export function isColourValue(value: unknown): value is string {
  return typeof value === 'string' && colourForms.some((form) => form.test(value.trim()));
}
