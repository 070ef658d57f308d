/*
 * Answers a search of the home with built-in overlays. Fuzzy ranking picks the matching keys, each
 * becomes a labelled result with its on/off state from the scene's features, and the list is then
 * regrouped and cut to the limit.
 */
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { isOverlayOn } from '#common/domain/scene/features.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { overlayDisplayName } from '../../../core/texts/overlayName.ts';
import { rankSearchResults } from '../../../core/ui/fuzzySearch.ts';
import { sheetOverlays } from '../../preview/sheet/sheetOverlays.ts';
import { designTypeOfOverlay, findDesignType } from '../../state/designTypes.ts';

export interface BuiltinResult {
  readonly key: OverlayKey;
  readonly label: string;
  readonly isOn: boolean;
}

/** The graphics of the look that answer the search best, those that are switched on first. */
export function searchBuiltins(
  query: string,
  t: Translate,
  config: Pick<SceneConfig, 'features'>,
  limit = 6,
): readonly BuiltinResult[] {
  // An overlay can be found by its shown name, its raw key, or its design type's label and hint.
  // The hint carries only half weight. An overlay without a design type is matched by the first
  // two.
  const found = rankSearchResults(sheetOverlays, query, (key) => {
    const type = findDesignType(designTypeOfOverlay(key));
    return [labelOf(key, t), key, type && t(type.labelKey), type && { text: t(type.hintKey), weight: 0.5 }];
  });
  // The sort is stable, so the search rank survives within both groups. It must come before the
  // cut: with a limit of 6, a switched-on overlay ranked eighth still gets in.
  return found
    .map(({ item: key }) => ({ key, label: labelOf(key, t), isOn: isOverlayOn(config, key) }))
    .toSorted((a, b) => Number(b.isOn) - Number(a.isOn))
    .slice(0, limit);
}

const labelOf = (key: OverlayKey, t: Translate) => overlayDisplayName(key, undefined, t) ?? key;
