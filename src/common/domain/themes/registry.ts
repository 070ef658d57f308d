// The built-in themes, in the order of the pickers. The ids are stored in users' files: never rename one.
import type { TowerColumnKey } from '../columns/surfaces.ts';
import type { ThemeColourKey } from './colours.ts';
import type { BuiltInFontId } from './fonts.ts';

/** Which drawing of the timing tower a theme uses. */
export type TowerFamily = 'standard' | 'supercars' | 'norvane' | 'pylon' | 'openWheel' | 'road' | 'imsa';

/**
 * One theme as it is written in the table below, where `satisfies` checks every row against it.
 * The flags have the type `true` and not boolean, so a theme without the trait leaves the field
 * out; writing false would not compile. The defaults named on the optional fields are not filled
 * in here: whoever reads a theme has to apply them. The row of "qor", for example, has neither
 * `figures` nor `tower`, which stands for figures in saira and the standard tower.
 */
interface ThemeRow {
  /**
   * Has to differ from the id of each other row. The compiler doesn't watch over this: a repeated
   * id only vanishes in the union that `ThemeId` is made of, and a search by id would then have
   * two rows to choose from.
   */
  id: string;
  /**
   * Plain text for people. Unlike the id it can be reworded, as long as nothing looks a theme up
   * by it.
   */
  name: string;
  /**
   * Required, and limited to the built-in fonts, so a misspelt id fails to compile. Where
   * `figures` is absent this font sets the numbers too: "norvane" names archivo once for both.
   * "supercars" names barlow-condensed twice, which comes to the same as leaving `figures` out.
   */
  font: BuiltInFontId;
  /** Of its figures, and of names that are too long for its own letters. The same font where absent. */
  figures?: BuiltInFontId;
  /** Names are written in capitals. */
  capitals?: true;
  /** Those left out are the first theme's. */
  colors: Readonly<Partial<Record<ThemeColourKey, string>>>;
  /** Made for one league: community bundles may not use it. */
  exclusive?: true;
  /** The theme whose styling it shares, where that isn't its own. */
  family?: string;
  /** Standard where absent. */
  tower?: TowerFamily;
  /** Design width in px, where the drawing has a fixed one. */
  towerWidth?: number;
  /** Shown until the operator picks columns. */
  towerColumns?: readonly TowerColumnKey[];
}

// biome-ignore format: one theme a line
const rows = [
  { id: 'qor-broadcast', name: 'QOR Broadcast', font: 'saira', colors: { accent: '#f0f000', accent2: '#2e63e6', panel: '#0c1016', strip: '#11161e' } },
  { id: 'qor-broadcast-v2', name: 'QOR Broadcast V2', font: 'saira', colors: { accent: '#2ee6a6', accent2: '#2e63e6', panel: '#0d1219', strip: '#141b25' } },
  { id: 'qor', name: 'QOR', font: 'saira', capitals: true, colors: { accent: '#f0f000', accent2: '#2e63e6', panel: '#10141b', strip: '#171d27' } },
  { id: 'qor-open-wheel', name: 'QOR Open Wheel', font: 'saira', capitals: true, colors: { accent: '#ff4b2b', accent2: '#ffffff', panel: '#101214', strip: '#1a1d21' }, tower: 'openWheel', towerColumns: ['pos', 'num', 'name', 'gap'] },
  { id: 'road', name: 'Road', font: 'inter', figures: 'archivo', colors: { accent: '#d9222a', accent2: '#1f6fd1', panel: '#101317', strip: '#1a1f26' }, tower: 'road', towerWidth: 286, towerColumns: ['pos', 'num', 'name', 'gap'] },
  { id: 'supercars', name: 'Supercars', font: 'barlow-condensed', figures: 'barlow-condensed', capitals: true, colors: { accent: '#e4002b', accent2: '#f5a800', panel: '#0b0d10', strip: '#15181d' }, tower: 'supercars', towerWidth: 244, towerColumns: ['pos', 'num', 'name', 'gap', 'sectors'] },
  { id: 'oval-pylon', name: 'Oval Pylon', font: 'archivo-narrow', figures: 'archivo', colors: { accent: '#ffd200', accent2: '#0a5bd3', panel: '#111111', strip: '#1c1c1c' }, tower: 'pylon', towerWidth: 400, towerColumns: ['pos', 'num', 'name', 'gap'] },
  { id: 'kelp', name: 'KELP', font: 'archivo-narrow', figures: 'archivo', colors: { accent: '#2fbf71', accent2: '#0f6f8f', panel: '#0c1512', strip: '#13211c' }, exclusive: true, tower: 'pylon', towerWidth: 400 },
  { id: 'kelp-road', name: 'KELP Road', font: 'archivo-narrow', figures: 'archivo', colors: { accent: '#2fbf71', accent2: '#0f6f8f', panel: '#0c1512', strip: '#13211c' }, exclusive: true, family: 'kelp', tower: 'pylon', towerWidth: 400 },
  { id: 'hollin', name: 'HOLLIN', font: 'archivo-narrow', figures: 'archivo', capitals: true, colors: { accent: '#f07a13', accent2: '#3a7bd5', panel: '#14110d', strip: '#201a13' }, exclusive: true, tower: 'pylon', towerWidth: 400 },
  { id: 'tamsar', name: 'TAMSAR', font: 'saira-condensed', figures: 'saira', capitals: true, colors: { accent: '#6ea0ff', accent2: '#c9d1dc', panel: '#06070a', strip: '#0a0c11' }, exclusive: true, towerWidth: 228, towerColumns: ['pos', 'num', 'name', 'gap'] },
  { id: 'plov', name: 'PLOV', font: 'saira-condensed', figures: 'saira', capitals: true, colors: { accent: '#e6c33f', accent2: '#c6a606', panel: '#06070a', strip: '#14120a' }, exclusive: true, towerWidth: 228, towerColumns: ['pos', 'num', 'name', 'gap'] },
  { id: 'morvat-nz', name: 'MORVAT NZ', font: 'exo-2', figures: 'saira', colors: { accent: '#ffffff', accent2: '#00a3e0', panel: '#0b0b0c', strip: '#17181a' }, exclusive: true, towerWidth: 480, towerColumns: ['pos', 'num', 'name', 'gap'] },
  { id: 'tavisk-eseries', name: 'Tavisk E-Series', font: 'chivo', figures: 'archivo', colors: { accent: '#00c2ff', accent2: '#ff4d6d', panel: '#0a0e14', strip: '#121924' }, exclusive: true, towerWidth: 460, towerColumns: ['pos', 'num', 'name', 'gap'] },
  { id: 'zeb', name: 'ZEB', font: 'rubik', figures: 'archivo', capitals: true, colors: { accent: '#ffcf21', accent2: '#111111', panel: '#0f0f10', strip: '#1b1b1d' }, exclusive: true, towerWidth: 480, towerColumns: ['pos', 'num', 'name', 'gap'] },
  { id: 'ferro-signal', name: 'FERRO Signal', font: 'hanken-grotesk', figures: 'archivo', colors: { accent: '#ff3b30', accent2: '#1f8fff', panel: '#0b0d12', strip: '#151922' }, exclusive: true, towerWidth: 448, towerColumns: ['pos', 'num', 'name', 'sectors', 'stops', 'int'] },
  { id: 'norvane', name: 'NORVANE', font: 'archivo', colors: { accent: '#e2332f', accent2: '#f2f2f2', panel: '#14161a', strip: '#1e2126' }, exclusive: true, tower: 'norvane' },
  { id: 'rastil-dirt', name: 'RASTIL Dirt', font: 'kanit', figures: 'barlow-condensed', capitals: true, colors: { accent: '#7fa6ff', accent2: '#e03a3a', panel: '#050912', strip: '#0a0f1a' }, exclusive: true },
  { id: 'drovan', name: 'DROVAN', font: 'montserrat', figures: 'saira', colors: { accent: '#c3c9d3', accent2: '#102254', panel: '#061234', strip: '#000853' }, exclusive: true },
  { id: 'qor-minimal', name: 'QOR Minimal', font: 'inter', figures: 'archivo', colors: { accent: '#ffffff', accent2: '#8fa3bf', panel: '#0e1116', strip: '#0e1116' } },
  { id: 'qor-contrast', name: 'QOR High Contrast', font: 'b612', figures: 'saira', colors: { accent: '#ffe600', accent2: '#00b3ff', panel: '#000000', strip: '#000000' } },
  { id: 'qor-mono', name: 'QOR Mono', font: 'jetbrains-mono', figures: 'archivo', colors: { accent: '#d8dee9', accent2: '#88c0d0', panel: '#11141a', strip: '#191d25' } },
  { id: 'qor-daylight', name: 'QOR Daylight', font: 'plus-jakarta', figures: 'archivo', colors: { accent: '#0b57d0', accent2: '#d93025', text: '#10151c', textDim: '#4b5766', panel: '#f5f7fa', strip: '#e4e9f0', line: '#10151c', live: '#0b7a45' } },
  { id: 'qor-night', name: 'QOR Night', font: 'sora', figures: 'saira', colors: { accent: '#a78bfa', accent2: '#38bdf8', panel: '#0a0a14', strip: '#13132a' } },
  { id: 'qor-endurance', name: 'QOR Endurance', font: 'manrope', figures: 'archivo', colors: { accent: '#ff8a00', accent2: '#00b894', panel: '#0c1013', strip: '#151b20' } },
  { id: 'qor-gt', name: 'QOR GT', font: 'archivo', colors: { accent: '#e6002e', accent2: '#c0c7d0', panel: '#0d0f13', strip: '#171a20' } },
  { id: 'qor-touring', name: 'QOR Touring', font: 'poppins', figures: 'barlow-condensed', colors: { accent: '#ff5a1f', accent2: '#2563eb', panel: '#10131a', strip: '#1a1f2a' } },
  { id: 'qor-dirt', name: 'QOR Dirt', font: 'fjalla-one', figures: 'barlow-condensed', capitals: true, colors: { accent: '#e0a030', accent2: '#8a4b20', panel: '#15100b', strip: '#221a12' } },
  { id: 'qor-retro', name: 'QOR Retro', font: 'teko', figures: 'barlow-condensed', capitals: true, colors: { accent: '#ffb000', accent2: '#e4572e', text: '#f7ead0', textDim: '#cdb992', panel: '#1a1410', strip: '#261d16' } },
  { id: 'qor-esports', name: 'QOR Esports', font: 'exo-2', figures: 'saira', colors: { accent: '#00e5ff', accent2: '#ff2bd6', panel: '#090b12', strip: '#121624' } },
] as const satisfies readonly ThemeRow[];

/**
 * The ids as a union of literals, 'qor-broadcast' | 'qor-broadcast-v2' and so on, taken from the
 * rows so that there is no second list to keep in step. This hangs on `as const satisfies`: were
 * `rows` annotated as `readonly ThemeRow[]`, each id would be a mere string and this type would
 * accept any text. Removing a row makes code that uses its id as a `ThemeId` fail to compile.
 */
export type ThemeId = (typeof rows)[number]['id'];

/**
 * A theme as the rest of the program gets it. It builds on the wide row type and not on the
 * literal rows, so each optional field can be read from any theme and is undefined where the row
 * is silent: `towerWidth` is 400 for "oval-pylon" and undefined for "qor".
 */
export interface ThemeRecord extends ThemeRow {
  /**
   * Narrows the row's plain string to the ids that exist, so a record's id can be handed on as a
   * `ThemeId` without a cast.
   */
  id: ThemeId;
  builtIn: true;
}

/**
 * Built once, when the module loads, in the order of the rows, so the first entry is
 * "qor-broadcast". The spread copies only the top level: `colors` and `towerColumns` are still the
 * objects of the table, shared by everyone who reads the list. They are readonly to the compiler
 * but not frozen at run time, so copy them before changing anything. The family isn't resolved
 * either: "kelp-road" says "kelp", while "kelp" itself has none and stands for its own.
 */
export const themeList: readonly ThemeRecord[] = rows.map((row) => ({ ...row, builtIn: true }));
