// How wide each column of the tower is.
import { columnSizeFactors, type TowerColumnKey } from '#common/domain/columns/surfaces.ts';
import type { Leaderboard } from '#common/domain/scene/leaderboard.ts';
import { MAX_SECTOR_CHIPS } from '../../../logic/tower/sectorWindow.ts';

export type ColumnSizes = Leaderboard['columnWidths'];

/** Widths that a look has of its own. */
export interface GridSkin {
  widths: Readonly<Partial<Record<TowerColumnKey, string>>>;
  /** Px for so many sectors. */
  sectorsWidth?: (count: number) => number | null;
  /** Px that stay free beside each name. */
  besideName?: number;
}

export interface TrackOptions {
  sizes: ColumnSizes;
  /** Px that the longest name needs; null = the name takes what the others leave. */
  nameW: number | null;
  sectorCount: number;
  timeDecimals: number;
  gapDecimals: number;
  /** More sectors than cells: the cells need room for a label. */
  compactSectors?: boolean;
  skin?: GridSkin | null;
}

/** CSS grid tracks at design size. The name's own is not here: it depends on the names. */
const widths: Readonly<Record<TowerColumnKey, string>> = {
  pos: '30px',
  num: '46px',
  name: '1fr',
  class: '84px',
  classpos: '44px',
  division: '72px',
  divpos: '44px',
  gap: '56px',
  best: '62px',
  avg: '62px',
  compound: '26px',
  mfr: '44px',
  flag: '30px',
  last: '62px',
  sectors: '34px',
  int: '52px',
  stops: '34px',
  gained: '40px',
  pitcycle: '40px',
  falloff: '52px',
  stintLaps: '38px',
  freepass: '40px',
};

const FIGURE_PX = 7.4;
const TIME_PADDING_PX = 4;
/** "+1:05" and "1:05" are the longest before the point. */
const GAP_FIGURES = 5;
const LAP_FIGURES = 4;

const SECTOR_PX = 5;
const SECTOR_GAP_PX = 3;
const SECTORS_PADDING_PX = 6;
const SECTOR_LABEL_PX = 24;

/** The colour of the team at the left edge of a row. */
const RAIL = '3px';

/** Px that the times of the column need; null for a column without times. */
export function towerTimeColumnMinPx(
  key: TowerColumnKey,
  { timeDecimals, gapDecimals }: Pick<TrackOptions, 'timeDecimals' | 'gapDecimals'>,
): number | null {
  const isGap = key === 'gap' || key === 'int';
  if (!isGap && key !== 'best' && key !== 'last' && key !== 'avg') return null;
  const decimals = isGap ? gapDecimals : timeDecimals;
  const figures = (isGap ? GAP_FIGURES : LAP_FIGURES) + (decimals > 0 ? 1 + decimals : 0);
  return Math.ceil(figures * FIGURE_PX) + TIME_PADDING_PX;
}

export function towerColumnTrack(key: TowerColumnKey, options: TrackOptions): string {
  const { sizes, nameW, skin } = options;
  if (key === 'name') return nameW === null ? 'minmax(72px, 1fr)' : `${nameW}px`;
  if (key === 'sectors') return sectorsTrack(options);
  const width = skin?.widths[key] ?? widths[key];
  const factor = columnSizeFactors[sizes[key] ?? 'm'];
  const least = towerTimeColumnMinPx(key, options);
  if ((factor === 1 && least === null) || !width.endsWith('px')) return width;
  return `${Math.max(Math.round(Number.parseFloat(width) * factor), least ?? 0)}px`;
}

export function towerGridTemplate(columns: readonly TowerColumnKey[], options: TrackOptions): string {
  const tracks = columns.map((key) => towerColumnTrack(key, options));
  return (options.skin ? tracks : [RAIL, ...tracks]).join(' ');
}

function sectorsTrack({ sectorCount, compactSectors = false, skin }: TrackOptions): string {
  if (sectorCount <= 0) return '8px';
  const ofSkin = compactSectors ? null : skin?.sectorsWidth?.(sectorCount);
  if (ofSkin) return `${ofSkin}px`;
  const cells = Math.min(sectorCount, MAX_SECTOR_CHIPS);
  const label = compactSectors ? SECTOR_LABEL_PX : 0;
  return `${cells * SECTOR_PX + (cells - 1) * SECTOR_GAP_PX + SECTORS_PADDING_PX + label}px`;
}
