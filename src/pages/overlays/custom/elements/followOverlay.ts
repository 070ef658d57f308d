// A design in the place of a built-in overlay follows the operator's settings of that overlay.
import equal from 'fast-deep-equal';
import { use } from 'react';
import type {
  CarRenderElement,
  ChartElement,
  DataTextElement,
  GraphicElement,
} from '#common/document/format/elements.ts';
import { docLimits } from '#common/document/format/limits.ts';
import type { DataBinding } from '#common/domain/data/binding.ts';
import { findDataPoint } from '#common/domain/data/find.ts';
import { isRaceGapFormat, type ValueFormat } from '#common/domain/data/formats.ts';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { isOverlayOn, lapTimeDecimals, studioApplyOn } from '#common/domain/scene/features.ts';
import type { HorizontalLeaderboard } from '#common/domain/scene/horizontalLeaderboard.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { StandInContext } from '../StandInContext.ts';

/**
 * Gives back the element itself when no setting applies and a changed copy otherwise, so the
 * design is never altered in place.
 */
type Follow<E> = (el: E, config: SceneConfig, overlayKey: OverlayKey) => E | null;

/** The element as the settings want it; null: they switch it off. */
export function useFollowed<E extends GraphicElement>(el: E, follow: Follow<E>): E | null {
  const overlayKey = use(StandInContext)?.overlayKey;
  // A follower may build a new object on each run, so results are compared by content; by
  // identity, an unchanged outcome would look like a new element.
  return useSceneValue((config) => (overlayKey ? follow(el, config, overlayKey) : el), equal);
}

export function formatOf({ format, binding }: Pick<DataTextElement, 'format' | 'binding'>): ValueFormat {
  // The design's own format comes first, then the default of the data point, then "plain" for a
  // field that isn't known.
  return format ?? findDataPoint(binding.scope, binding.field)?.defaultFormatter ?? 'plain';
}

export const followText: Follow<DataTextElement> = (el, config, overlayKey) => {
  // The strip goes its own way: neither the swap nor the shrinking below applies to it.
  if (overlayKey === 'horizontal-leaderboard') return followMetric(el, config);
  const format = formatOf(el);
  if (overlayKey === 'leaderboard' && config.leaderboard.swapGapInt && isRaceGapFormat(format)) {
    // Only the format changes places, the binding stays as it was.
    return { ...el, format: format === 'raceGap' ? 'raceInterval' : 'raceGap' };
  }
  // The minimum is spread in only where `smallestFont` finds one; a minimum that the design sets
  // stays.
  return fitsNames(el, format, config, overlayKey) ? { ...el, fit: 'shrink', ...smallestFont(el) } : el;
};

type Metric = Exclude<HorizontalLeaderboard['metric'], 'none'>;

/**
 * Has no entry for "none", so that choice must be handled before a lookup.
 */
const metrics: Readonly<Record<Metric, { field: string; format: ValueFormat }>> = {
  interval: { field: 'classIntervalSec', format: 'raceInterval' },
  gap: { field: 'gapToLeaderSec', format: 'raceGap' },
  last: { field: 'lastLapTimeSec', format: 'lapTime' },
  best: { field: 'bestLapTimeSec', format: 'lapTime' },
  avg: { field: 'avgLapTimeSec', format: 'lapTime' },
  gained: { field: 'placesGained', format: 'integer' },
};
/**
 * An element bound to any of these fields is taken for the strip's figure: one designed for the
 * interval can turn into the best lap.
 */
const metricFields: ReadonlySet<string> = new Set(Object.values(metrics).map(({ field }) => field));

/** The strip has one figure a car, and the operator chooses which. */
function followMetric(el: DataTextElement, config: SceneConfig): DataTextElement | null {
  const { scope, field, selector } = el.binding;
  // Only a value of the row's own car counts. One bound to a fixed or focused car keeps its field,
  // as do names.
  const isMetric = scope === 'car' && selector?.type === 'row' && metricFields.has(field);
  if (!isMetric || !isOverlayOn(config, 'horizontal-leaderboard')) return el;
  const { metric } = config.horizontalLeaderboard;
  if (metric === 'none') return null;
  const { format, field: wanted } = metrics[metric];
  // Decimals of the design win. Lap times otherwise take the operator's setting, and for the rest
  // the key is left out, so the format decides.
  const decimals = el.decimals ?? (format === 'lapTime' ? lapTimeDecimals(config) : undefined);
  return {
    ...el,
    binding: { ...el.binding, field: wanted },
    format,
    ...(decimals !== undefined && { decimals }),
  };
}

function fitsNames(
  { fit, maxLines, binding: { scope, field } }: DataTextElement,
  format: ValueFormat,
  { leaderboard, relative }: SceneConfig,
  overlayKey: OverlayKey,
): boolean {
  // A design that already says how its text fits is left alone, and three letters or a flag have
  // no need to shrink.
  if (fit || maxLines || scope !== 'car' || format === 'abbrev3' || format === 'countryFlag') return false;
  if (overlayKey === 'relative') return relative.fitNames && field === 'driverName';
  if (overlayKey !== 'leaderboard' || !leaderboard.fitNames) return false;
  // `fitNames` is known to be on here, so team names shrink only with both settings on.
  return field === 'driverName' || (leaderboard.fitTeamNames && (field === 'teamName' || field === 'team'));
}

/** Half of the usual size can still be read. */
function smallestFont({ minFontPx, style }: DataTextElement): Pick<DataTextElement, 'minFontPx'> {
  // Without a size in the style this is 0, and no minimum is derived from it.
  const size = style?.fontSize ?? 0;
  const { smallestFontPx: least } = docLimits;
  if (minFontPx !== undefined || size < least) return {};
  // A size of 30 gives 15. Small sizes stop at the limit of the document format, and the result is
  // never above the size itself.
  return { minFontPx: Math.min(Math.floor(size), Math.max(least, Math.round(size / 2))) };
}

/** What the operator has written in place of a value; empty where he hasn't. */
export function ownText(
  { scope, field }: DataBinding,
  { raceInfo, leagueSchedule }: SceneConfig,
  overlayKey: OverlayKey | undefined,
): string {
  // Trimming makes a text of mere spaces count as not written.
  if (overlayKey === 'race-info' && scope === 'session') {
    if (field === 'roundLabel') return raceInfo.roundText.trim();
    if (field === 'seriesName') return raceInfo.seriesText.trim();
  }
  // The title needs its switch as well: with `showTitle` off, a written title yields an empty
  // string.
  const isTitle = overlayKey === 'league-schedule' && scope === 'brand' && field === 'leagueName';
  return isTitle && leagueSchedule.showTitle ? leagueSchedule.title.trim() : '';
}

export const followCarRender: Follow<CarRenderElement> = (el, config, overlayKey) => {
  // Applies only in the car render's place, and only while its studio settings are switched on.
  if (overlayKey !== 'car-render' || !studioApplyOn(config, 'car-render')) return el;
  const { shadow, fallback } = config.carRender;
  // The setting and the document use different words: "number" becomes "numberBadge", and any
  // other choice hides the fallback.
  return { ...el, shadow, fallback: fallback === 'number' ? 'numberBadge' : 'hidden' };
};

/** One driver with those around him, or those that are compared. */
export const followChart: Follow<ChartElement> = (el, config, overlayKey) => {
  const { mode, drivers } = config.positionChart;
  const follows = overlayKey === 'position-chart' && studioApplyOn(config, 'position-chart');
  // The design's cars stay unless drivers are being compared and the chart is one of chosen cars.
  // An empty list changes nothing, or the chart would have no cars.
  if (!follows || mode !== 'compare' || el.cars.type !== 'chosen' || drivers.length === 0) return el;
  return { ...el, cars: { type: 'chosen', carNumbers: drivers } };
};
