// The fonts that come with the program. The ids are stored in users' files: never rename one.

interface FontRow {
  id: string;
  label: string;
  /** The name that its style sheet declares. */
  family: string;
  mono?: true;
  /** Its small letters are drawn as capitals; other fonts' stand in for those that it lacks. */
  onlyCapitals?: true;
}

// The first is the default and the fallback of all others.
// biome-ignore format: one font a line
const rows = [
  { id: 'saira', label: 'Saira', family: 'Saira Variable' },
  { id: 'saira-sans', label: 'Saira Sans', family: 'Saira' },
  { id: 'saira-condensed', label: 'Saira Condensed', family: 'Saira Condensed' },
  { id: 'manrope', label: 'Manrope', family: 'Manrope Variable' },
  { id: 'libre-franklin', label: 'Libre Franklin', family: 'Libre Franklin Variable' },
  { id: 'plus-jakarta', label: 'Plus Jakarta Sans', family: 'Plus Jakarta Sans Variable' },
  { id: 'inter', label: 'Inter', family: 'Inter Variable' },
  { id: 'archivo', label: 'Archivo', family: 'Archivo Variable' },
  { id: 'archivo-narrow', label: 'Archivo Narrow', family: 'Archivo Narrow' },
  { id: 'titillium-web', label: 'Titillium Web', family: 'Titillium Web' },
  { id: 'sora', label: 'Sora', family: 'Sora Variable' },
  { id: 'jetbrains-mono', label: 'JetBrains Mono', family: 'JetBrains Mono Variable', mono: true },
  { id: 'fjalla-one', label: 'Fjalla One', family: 'Fjalla One' },
  { id: 'russo-one', label: 'Russo One', family: 'Russo One' },
  { id: 'barlow-condensed', label: 'Barlow Condensed', family: 'Barlow Condensed' },
  { id: 'orbitron', label: 'Orbitron', family: 'Orbitron Variable' },
  { id: 'space-mono', label: 'Space Mono', family: 'Space Mono', mono: true },
  { id: 'anton', label: 'Anton', family: 'Anton' },
  { id: 'b612', label: 'B612', family: 'B612' },
  { id: 'b612-mono', label: 'B612 Mono', family: 'B612 Mono', mono: true },
  { id: 'montserrat', label: 'Montserrat', family: 'Montserrat Variable' },
  { id: 'roboto-condensed', label: 'Roboto Condensed', family: 'Roboto Condensed Variable' },
  { id: 'kanit', label: 'Kanit', family: 'Kanit' },
  { id: 'exo-2', label: 'Exo 2', family: 'Exo 2 Variable' },
  { id: 'space-grotesk', label: 'Space Grotesk', family: 'Space Grotesk Variable' },
  { id: 'chivo', label: 'Chivo', family: 'Chivo Variable' },
  { id: 'rubik', label: 'Rubik', family: 'Rubik Variable' },
  { id: 'bebas-neue', label: 'Bebas Neue', family: 'Bebas Neue', onlyCapitals: true },
  { id: 'racing-sans-one', label: 'Racing Sans One', family: 'Racing Sans One' },
  { id: 'michroma', label: 'Michroma', family: 'Michroma' },
  { id: 'audiowide', label: 'Audiowide', family: 'Audiowide' },
  { id: 'poppins', label: 'Poppins', family: 'Poppins' },
  { id: 'teko', label: 'Teko', family: 'Teko Variable' },
  { id: 'bodoni-moda', label: 'Bodoni Moda', family: 'Bodoni Moda Variable' },
  { id: 'hanken-grotesk', label: 'Hanken Grotesk', family: 'Hanken Grotesk Variable' },
] as const satisfies readonly FontRow[];

export type BuiltInFontId = (typeof rows)[number]['id'];

export interface BuiltInFont extends FontRow {
  id: BuiltInFontId;
  /** For `font-family`. */
  stack: string;
}

export const builtInFonts: readonly BuiltInFont[] = rows.map((row: FontRow & { id: BuiltInFontId }) => {
  const families = [...new Set([row.family, rows[0].family])].map((family) => `"${family}"`);
  return { ...row, stack: [...families, row.mono ? 'monospace' : 'sans-serif'].join(', ') };
});

export const defaultFontId: BuiltInFontId = rows[0].id;

const byId = new Map<string, BuiltInFont>(builtInFonts.map((font) => [font.id, font]));
const defaultStack = byId.get(defaultFontId)?.stack ?? 'sans-serif';

export function isCustomFontId(value: unknown): value is string {
  return typeof value === 'string' && /^font-[a-z0-9-]+$/.test(value);
}

/** The id of an uploaded font, made from its name. */
export function customFontId(name: string): string {
  const words = name.toLowerCase().replace(/[^a-z0-9]+/g, '-');
  // Trimmed after the cut too, so that an id always gives itself again.
  const slug = words.replace(/^-/, '').slice(0, 40).replace(/-$/, '');
  return `font-${slug || 'custom'}`;
}

/** A built-in font, or the id of an uploaded one. */
export function isFontId(value: unknown): value is string {
  return typeof value === 'string' && (byId.has(value) || isCustomFontId(value));
}

export const isMonospaced = (id: string) => byId.get(id)?.mono === true;
export const hasOnlyCapitals = (id: string) => byId.get(id)?.onlyCapitals === true;

/** For `font-family`; an unknown id gives the default font. */
export function fontStack(id: string): string {
  if (isCustomFontId(id)) return `'${id}', ${defaultStack}`;
  return byId.get(id)?.stack ?? defaultStack;
}

/** Of an uploaded font that is gone: its id is all that is left. */
export const goneFontName = (id: string) => id.replace(/^font-/, '').replaceAll('-', ' ');
