// Which graphics the board shows, and in which order.
import { findOverlay, qualifyingGraphics } from '#common/domain/overlays/lookup.ts';
import type { OverlayTag } from '#common/domain/overlays/registry.ts';
import { isOverlayOn } from '#common/domain/scene/features.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { clamp } from '#common/lib/clamp.ts';
import { rankSearchResults } from '../../core/ui/fuzzySearch.ts';

export interface BoardRow {
  readonly key: string;
  /** As the operator reads it. */
  readonly label: string;
  /** Its English name, which guides and other operators use. */
  readonly name: string;
  /** A sting of the operator's own: it comes once, and leaves by itself. */
  readonly playsOnce?: true;
}

export const BOARD_TAGS = ['qualifying', 'endurance', 'oval', 'league'] as const satisfies OverlayTag[];
export const BOARD_FILTERS = ['all', 'on', 'off', 'pinned', ...BOARD_TAGS] as const;
export type BoardFilter = (typeof BOARD_FILTERS)[number];
/** "on": what is switched on stands first. */
export const BOARD_SORTS = ['az', 'on', 'custom'] as const;
export type BoardSort = (typeof BOARD_SORTS)[number];

export interface BoardView {
  /** Without what is off, unless it is pinned. */
  readonly compact: boolean;
  /** Stays on the compact board while it is off. */
  readonly pinned: readonly string[];
  readonly sort: BoardSort;
  readonly filter: BoardFilter;
  readonly query: string;
  /** The operator arranges the board: everything stands in his own order. */
  readonly moving: boolean;
}

type Config = Pick<SceneConfig, 'features' | 'quickToggles'>;

/**
 * `rows` come in the operator's own order. `others`, the graphics of qualifying, stand last under a heading of their own,
 * whatever runs now: no key may move when the session changes.
 */
export function boardRows(
  rows: readonly BoardRow[],
  view: BoardView,
  config: Config,
): { rows: readonly BoardRow[]; others: readonly BoardRow[] } {
  const isOn = ({ key }: BoardRow) => isOverlayOn(config, key);
  const shown = view.compact ? rows.filter((row) => isOn(row) || view.pinned.includes(row.key)) : rows;
  if (view.moving) return { rows: shown, others: [] };
  const found = search(
    shown.filter((row) => passes(row, view, config)),
    view.query,
  );
  const sorted = sort(found, view.sort, isOn);
  const ofQualifying = ({ key }: BoardRow) => qualifyingGraphics.has(key);
  return { rows: sorted.filter((row) => !ofQualifying(row)), others: sorted.filter(ofQualifying) };
}

function passes({ key }: BoardRow, { filter, pinned }: BoardView, config: Config): boolean {
  switch (filter) {
    case 'all':
      return true;
    case 'on':
    case 'off':
      return isOverlayOn(config, key) === (filter === 'on');
    case 'pinned':
      return config.quickToggles.includes(key) || pinned.includes(key);
    default:
      return findOverlay(key)?.tags?.includes(filter) === true;
  }
}

function search(rows: readonly BoardRow[], query: string): readonly BoardRow[] {
  if (query.trim() === '') return rows;
  return rankSearchResults(rows, query, ({ key, label, name }) => [
    label,
    { text: name, weight: 0.85 },
    { text: key, weight: 0.6 },
  ]).map(({ item }) => item);
}

function sort(
  rows: readonly BoardRow[],
  by: BoardSort,
  isOn: (row: BoardRow) => boolean,
): readonly BoardRow[] {
  if (by === 'custom') return rows;
  const byLabel = rows.toSorted((a, b) => a.label.localeCompare(b.label));
  return by === 'az' ? byLabel : [...byLabel.filter(isOn), ...byLabel.filter((row) => !isOn(row))];
}

/** The order after `key` was dropped on `target`: just before it, or last when the target is gone. */
export function movedBefore(order: readonly string[], key: string, target: string): readonly string[] {
  if (key === target) return order;
  const others = order.filter((entry) => entry !== key);
  const at = others.indexOf(target);
  return others.toSpliced(at < 0 ? others.length : at, 0, key);
}

/** The order with `key` so many places further on among the shown ones. */
export function movedBy(
  order: readonly string[],
  shown: readonly string[],
  key: string,
  steps: number,
): readonly string[] {
  const from = shown.indexOf(key);
  const to = clamp(from + steps, 0, shown.length - 1);
  const neighbour = shown[to];
  if (from < 0 || to === from || neighbour === undefined) return order;
  const others = order.filter((entry) => entry !== key);
  return others.toSpliced(others.indexOf(neighbour) + (to > from ? 1 : 0), 0, key);
}
