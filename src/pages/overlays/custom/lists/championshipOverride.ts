import type { BoundValue, DataBinding } from '#common/domain/data/binding.ts';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { studioApplyOn } from '#common/domain/scene/features.ts';
import type { BindingContext } from '#common/race/dataPoints/context.ts';
import { resolveDataPoint } from '#common/race/dataPoints/resolveDataPoint.ts';
import { selectCar } from '#common/race/dataPoints/selectCar.ts';

const projectedFields: Readonly<Record<string, string>> = {
  points: 'projectedPoints',
  pointsGapToLeader: 'projectedGapToLeader',
};

/**
 * What a championship value is in a design that stands in for a built-in overlay, as the operator has set that one: the
 * points that count now, the rank within the chosen class. Undefined: what it is everywhere.
 */
export function championshipFieldOverride(
  binding: DataBinding,
  context: BindingContext,
  overlayKey: OverlayKey | undefined,
): BoundValue | undefined {
  if (binding.scope !== 'championship' || !overlayKey) return undefined;
  if (overlayKey === 'yazrek-season-card') return classValue(binding, context);
  const config = context.session?.sceneConfig;
  const field = projectedFields[binding.field];
  if (!config || !field || !overlayKey.startsWith('championship-') || !studioApplyOn(config, 'championship'))
    return undefined;
  const { pointsMode } = config.championshipOverlay;
  const isProjected =
    pointsMode === 'projected' ||
    (pointsMode === 'auto' && context.championship?.standings?.projected === true);
  return isProjected ? resolveDataPoint({ ...binding, field }, context) : undefined;
}

function classValue({ field, selector }: DataBinding, context: BindingContext): BoundValue | undefined {
  const carClass = context.session?.sceneConfig?.yazrekSeasonCard?.classFilter.trim();
  const drivers = context.championship?.standings?.drivers.filter((driver) => driver.carClass === carClass);
  if (!carClass || !drivers?.length) return undefined;
  if (field === 'championshipName') return carClass;
  if (field !== 'rank') return undefined;
  const custId =
    selector?.type === 'row' && context.row ? context.row.custId : selectCar(selector, context)?.custId;
  const place = drivers.findIndex((driver) => driver.custId === custId);
  return place < 0 ? null : place + 1;
}
