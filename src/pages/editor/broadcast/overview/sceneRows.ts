// What a look does to each built-in graphic, for the lists of all of them.
import { type OverlayKey, type OverlaySuite, overlaySuites } from '#common/domain/overlays/registry.ts';
import { recommendedTheme } from '#common/domain/themes/lookup.ts';
import { sceneAndPageOverrides } from '../../../core/theme/sceneAndPageOverrides.ts';
import { sceneSurfaces } from '../../../core/theme/surfaces/overlaySurface.ts';
import { sceneEditOf } from '../../preview/sheet/sceneGraphics.ts';
import { sheetGroups } from '../../preview/sheet/sheetOverlays.ts';
import type { CustomTheme } from '../../state/look.ts';
import { partsOf } from '../scenes/usePartStyle.ts';

/**
 * "linked": it shows a graphic of the operator's own; "warning": that one is gone; "preview-only": it follows the look,
 * and nothing else of it can be changed.
 */
export type SceneStatus = 'untouched' | 'customised' | 'linked' | 'warning' | 'preview-only';

export interface SceneRow {
  readonly key: OverlayKey;
  readonly label: string;
  readonly suite: OverlaySuite;
  readonly status: SceneStatus;
}

export interface SceneFilter {
  readonly query?: string;
  readonly suite?: OverlaySuite | 'all';
  readonly changedOnly?: boolean;
  readonly needsAttentionOnly?: boolean;
  readonly editableOnly?: boolean;
}

/** In the order of all pages. `known`: the ids of the operator's graphics; null while they are being read. */
export function sceneRows(
  look: CustomTheme,
  known: ReadonlySet<string> | null,
  nameOf: (key: OverlayKey) => string,
): readonly SceneRow[] {
  return sheetGroups.flatMap(({ suite, overlays }) =>
    overlays.map((key) => ({ key, suite, label: nameOf(key), status: sceneStatus(look, key, known) })),
  );
}

function sceneStatus(look: CustomTheme, key: OverlayKey, known: ReadonlySet<string> | null): SceneStatus {
  const { sceneOverrides = {}, pageOverrides, slotStates } = look;
  const id = sceneAndPageOverrides({ sceneOverrides, pageOverrides })[key];
  if (id) return known && !known.has(id) && !id.startsWith('builtin:') ? 'warning' : 'linked';
  const changes = [partsOf(look, key), slotStates?.[key]];
  const hasVariant = Object.keys(look.sceneVariants ?? {}).some((variant) => variant.startsWith(`${key}.`));
  if (hasVariant || changes.some((parts) => parts && Object.keys(parts).length > 0)) return 'customised';
  return canEdit(look.base ?? recommendedTheme, key) ? 'untouched' : 'preview-only';
}

function canEdit(base: string, key: OverlayKey): boolean {
  return sceneEditOf(base, key, false) !== null || sceneSurfaces(key, base, null).length > 0;
}

export const isChanged = ({ status }: SceneRow) => status === 'customised' || status === 'linked';

export function filterScenes(rows: readonly SceneRow[], filter: SceneFilter): readonly SceneRow[] {
  const { query = '', suite = 'all', changedOnly, needsAttentionOnly, editableOnly } = filter;
  const words = query.trim().toLowerCase().split(/\s+/);
  return rows.filter((row) => {
    const name = `${row.label} ${row.key}`.toLowerCase();
    return (
      words.every((word) => name.includes(word)) &&
      (suite === 'all' || row.suite === suite) &&
      (!changedOnly || isChanged(row)) &&
      (!needsAttentionOnly || row.status === 'warning') &&
      (!editableOnly || row.status !== 'preview-only')
    );
  });
}

/** By suite, in their usual order; those without a row are left out. */
export function groupScenes(rows: readonly SceneRow[]) {
  return overlaySuites
    .map((suite) => ({ suite, rows: rows.filter((row) => row.suite === suite) }))
    .filter((group) => group.rows.length > 0);
}
