import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { isOverlayOn } from '#common/domain/scene/features.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { overlayDisplayName } from '../../../core/texts/overlayName.ts';
import { parseSearchQuery, scoreSearchText } from '../../../core/ui/fuzzySearch.ts';
import { sheetOverlays } from '../../preview/sheet/sheetOverlays.ts';
import { designTypeOfOverlay, findDesignType } from '../../state/designTypes.ts';

export interface BuiltinResult {
  readonly key: OverlayKey;
  readonly label: string;
  readonly isOn: boolean;
}

/** The graphics of the look that answer the search, those that are switched on first. */
export function searchBuiltins(
  query: string,
  t: Translate,
  config: Pick<SceneConfig, 'features'>,
  limit = 6,
): readonly BuiltinResult[] {
  const parsed = parseSearchQuery(query);
  const found = sheetOverlays.flatMap((key): readonly BuiltinResult[] => {
    const label = overlayDisplayName(key, undefined, t) ?? key;
    const type = findDesignType(designTypeOfOverlay(key));
    const isFound = scoreSearchText(parsed, [label, key, type && t(type.labelKey)]) > 0;
    return isFound ? [{ key, label, isOn: isOverlayOn(config, key) }] : [];
  });
  return found.toSorted((a, b) => Number(b.isOn) - Number(a.isOn)).slice(0, limit);
}
