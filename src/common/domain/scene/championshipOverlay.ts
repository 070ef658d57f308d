import { bool, decimal, int, oneOf, section, text, type ValueOf } from './section.ts';

/** As `enduranceChampionshipId`: no second championship, only the active one's own endurance cup. */
export const OWN_ENDURANCE_CUP = 'season';

/** All league championship graphics: one section, whichever of them is on. */
export const championshipOverlay = section({
  table: oneOf(['drivers', 'teams', 'endurance']),
  /** A second championship that feeds the endurance table; "" = none. */
  enduranceChampionshipId: text(200),
  /** "auto" = projected while a race runs, else confirmed. */
  pointsMode: oneOf(['auto', 'confirmed', 'projected']),
  /** 0 = every row. */
  standingsRows: int(20, 0, 40),
  /** 0 = one page. */
  pageSize: int(0, 0, 40),
  pageSeconds: int(10, 3, 60),
  columns: oneOf(['auto', 1, 2, 3]),
  density: oneOf(['full', 'compact']),
  /** Rows at full height before the rest are compressed; 0 = all. */
  expandTop: int(0, 0, 10),
  classSplit: bool(false),
  showTeam: bool(false),
  showClass: bool(false),
  showFlag: bool(false),
  showWins: bool(false),
  showSponsors: bool(false),
  showMovers: bool(true),
  showCarNumber: bool(true),
  /** The standings board fills the screen. */
  takeover: bool(false),
  numberArt: bool(false),
  textScale: decimal(1, 0.8, 2.2),
  titleFightRows: int(3, 1, 10),
  heroRungs: int(8, 1, 20),
  tickerPer: int(8, 1, 20),
  tickerSeconds: int(8, 2, 60),
  /** The bands around the cut line. */
  bubble: section({
    enabled: bool(true),
    bubbleSize: int(3, 1, 8),
    showToCut: bool(true),
    mode: oneOf(['grouped', 'divider']),
    groupHeaders: section({ in: text(40), bubble: text(40), out: text(40) }),
  }),
  hero: section({
    gapFormat: oneOf(['unsigned', 'signed']),
    thousands: bool(false),
    dockTitle: text(40),
    dockRows: int(3, 1, 8),
  }),
  bubbleDock: section({ title: text(40), showCutLine: bool(true) }),
});
export type ChampionshipOverlay = ValueOf<typeof championshipOverlay>;
export type ChampionshipTableKind = ChampionshipOverlay['table'];

/** The table that the standings board shows. */
export function championshipTableKind(section: { readonly table?: string }): ChampionshipTableKind {
  return championshipOverlay.fields.table.parse(section.table) ?? 'drivers';
}
