// The browser sources that OBS can hold: one for each overlay, and one that shows them all.
import { findOverlay, isFullStage } from '#common/domain/overlays/lookup.ts';
import { isOverlayOn } from '#common/domain/scene/features.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { overlayDisplayName } from '../../core/texts/overlayName.ts';
import { overlayDesignSize } from '../../overlays/overlayDesignSize.ts';
import type { OverlayCatalogueEntry } from '../../overlays/useOverlayCatalogue.ts';
import { type Size, STAGE } from '../monitor/monitorLayout.ts';

export interface ObsSourceRow {
  readonly key: string;
  readonly label: string;
  readonly w: number;
  readonly h: number;
  readonly url: string;
  /** The source may be as small as the overlay; else it has the size of the whole picture. */
  readonly canFit: boolean;
  readonly enabled: boolean;
  /** 0: smaller than the picture, 1: fills it, 2: the whole program. */
  readonly group: 0 | 1 | 2;
  readonly isProgram: boolean;
}

export const OBS_SORTS = ['az', 'size'] as const;
export type ObsSort = (typeof OBS_SORTS)[number];

const PROGRAM_KEY = 'program';

/** By overlay key; without an entry a source fits. */
export type FitSwitches = Readonly<Record<string, boolean>>;

/** The program stands last. */
export function obsSourceRows(
  overlays: readonly OverlayCatalogueEntry[],
  config: SceneConfig,
  fits: FitSwitches,
  t: Translate,
  addressOf: (route: string) => string,
): ObsSourceRow[] {
  const rows = overlays.map((entry): ObsSourceRow => {
    const { key, label, route, custom } = entry;
    const { w, h } = overlayDesignSize(key, custom ? custom.box : null, config) ?? entry;
    return {
      key,
      label: overlayDisplayName(key, label, t) ?? label,
      w,
      h,
      url: addressOf(fitsItself(fits, key) ? `${route}?preview` : route),
      canFit: true,
      enabled: isOverlayOn(config, key),
      group: isFullStage(findOverlay(key) ?? entry) ? 1 : 0,
      isProgram: false,
    };
  });
  const program: ObsSourceRow = {
    key: PROGRAM_KEY,
    label: t('control.obs.programLabel'),
    w: STAGE.width,
    h: STAGE.height,
    url: addressOf('/program'),
    canFit: false,
    enabled: true,
    group: 2,
    isProgram: true,
  };
  return [...rows, program];
}

export function fitsItself(fits: FitSwitches, key: string): boolean {
  return fits[key] ?? true;
}

/** The program first: it is the one that most shows need. */
export function sortSources(rows: readonly ObsSourceRow[], by: ObsSort): ObsSourceRow[] {
  const bySize = (row: ObsSourceRow) => (by === 'size' ? row.group : 0);
  return rows.toSorted(
    (a, b) =>
      Number(b.isProgram) - Number(a.isProgram) || bySize(a) - bySize(b) || a.label.localeCompare(b.label),
  );
}

/** How much larger than 1080p the output is drawn. */
export function outputScale({ width }: Size): number {
  return width > 0 ? width / STAGE.width : 1;
}
