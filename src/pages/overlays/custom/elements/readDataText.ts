import equal from 'fast-deep-equal';
import type { DataTextElement } from '#common/document/format/elements.ts';
import type { BoundValue } from '#common/domain/data/binding.ts';
import { isRaceGapFormat, type ValueFormat } from '#common/domain/data/formats.ts';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import {
  gapDecimals,
  lapTimeDecimals,
  overlayNameFormat,
  studioApplyOn,
  towToDnfSeconds,
} from '#common/domain/scene/features.ts';
import type { NameFormat } from '#common/domain/scene/scalars.ts';
import { defaultSceneConfig, type SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { lapsOwner } from '#common/race/dataPoints/carDerived.ts';
import { type BindingContext, carsOf } from '#common/race/dataPoints/context.ts';
import { resolveDataPoint } from '#common/race/dataPoints/resolveDataPoint.ts';
import { selectCar } from '#common/race/dataPoints/selectCar.ts';
import { isDeletedLap } from '#common/race/laps.ts';
import { isCooldown, isHome, isNonRace, pitTimingLive } from '#common/race/raceStates.ts';
import { inGapDecimals } from '#common/race/relativeGap.ts';
import { nameIn } from '../../../core/drivers/useDriverCode.ts';
import { formatLocale } from '../../../core/texts/locale.ts';
import { translateIn } from '../../../core/texts/translate.ts';
import { gainText } from '../../../logic/race/positionText.ts';
import { type FormatOptions, formatOptionsOf, formatValue } from '../formats/formatValue.ts';
import { raceGapText } from '../formats/raceGapText.ts';
import { championshipFieldOverride } from '../lists/championshipOverride.ts';
import { formatOf, ownText } from './followOverlay.ts';

/** One live value, with all that its text depends on. */
export interface LiveText extends Omit<FormatOptions, 'binding'> {
  readonly value: BoundValue;
  /**
   * Of a race gap or of places won; empty while they say nothing. Of a driver's surname or three letters, which tell him
   * from the others. Of a warm-up, which is a practice by its kind. Undefined for every other value.
   */
  readonly words: string | null | undefined;
  readonly decimals: number | undefined;
  readonly hidesFlags: boolean;
  /** It is a lap that was deleted. */
  readonly isStruck: boolean;
  /** Whose value it is, where that makes a difference. */
  readonly carIdx?: number | undefined;
}

/** `overlayKey`: the overlay that the graphic stands in for. */
export function readDataText(
  el: DataTextElement,
  context: BindingContext,
  overlayKey?: OverlayKey | undefined,
): LiveText {
  const { binding } = el;
  const format = formatOf(el);
  const config = context.session?.sceneConfig ?? defaultSceneConfig;
  const options = formatOptionsOf(config);
  const own = ownText(binding, config, overlayKey) || championshipFieldOverride(binding, context, overlayKey);
  const car = binding.scope === 'car' ? selectCar(binding.selector, context) : null;
  const isBetweenLaps = car !== null && (isHome(car) || isNonRace(context.session?.sessionKind ?? 'unknown'));
  const value = own === undefined ? resolveDataPoint(binding, context) : own;
  return {
    ...options,
    value: binding.field === 'driverName' && format === 'plain' ? asName(value, context, overlayKey) : value,
    words: wordsOf(el, value, context, config, overlayKey),
    decimals: el.decimals ?? decimalsOf(el, format, config, isBetweenLaps),
    hidesFlags: config.nationFlags === 'hide',
    // A number counts on from the one before only if that was of the same car.
    carIdx: el.animateValue ? car?.carIdx : undefined,
    isStruck: car !== null && isDeletedLap(binding.field, lapsOwner(car, context)),
  };
}

/** Whether the same stands there: a number may differ further back than it is written, unless each change flashes. */
export function readsSame(el: DataTextElement, a: LiveText, b: LiveText): boolean {
  if (!equal({ ...a, value: b.value }, b)) return false;
  if (a.value === b.value || a.words !== undefined) return true;
  if (el.flashOnChange) return false;
  return typeof a.value === 'number' && typeof b.value === 'number' && textOf(el, a) === textOf(el, b);
}

function textOf(el: DataTextElement, live: LiveText): string {
  return formatValue(formatOf(el), live.value, '', live.decimals, { ...live, binding: el.binding });
}

/** Whether there is nothing to read: no value, or one without words, such as the gap of who leads. */
export function saysNothing(live: LiveText, el: DataTextElement): boolean {
  return live.words === undefined ? textOf(el, live) === '' : !live.words;
}

function asName(
  value: BoundValue,
  { session, standings }: BindingContext,
  overlayKey: OverlayKey | undefined,
): BoundValue {
  if (typeof value !== 'string') return value;
  const config = session?.sceneConfig ?? defaultSceneConfig;
  const format = overlayKey ? overlayNameFormat(config, overlayKey) : config.nameFormat;
  return nameIn(format, value, standings?.cars) || null;
}

/** What tells a driver from the others in the field. */
export const nameFormats: { readonly [F in ValueFormat]?: NameFormat } = {
  abbrev3: 'surname3',
  lastName: 'surname',
};

function wordsOf(
  el: DataTextElement,
  value: BoundValue,
  context: BindingContext,
  config: SceneConfig,
  overlayKey: OverlayKey | undefined,
): LiveText['words'] {
  const { scope, field } = el.binding;
  const format = formatOf(el);
  const nameFormat = nameFormats[format];
  if (nameFormat) {
    return (typeof value === 'string' && nameIn(nameFormat, value, carsOf(context))) || undefined;
  }
  if (field === 'sessionKind' && format === 'enumLabel' && context.session?.warmup) {
    const { lang } = formatOptionsOf(config);
    return translateIn(lang, 'overlay.raceInfo.session.warmup').toLocaleUpperCase(formatLocale(lang));
  }
  if (scope !== 'car') return undefined;
  if (isRaceGapFormat(format)) return gapOf(el, format, context, config);
  if (overlayKey !== 'horizontal-leaderboard' || field !== 'placesGained') return undefined;
  return typeof value === 'number' ? gainText(value) : null;
}

function gapOf(
  { binding, decimals, formatWords }: DataTextElement,
  format: 'raceGap' | 'raceInterval',
  context: BindingContext,
  config: SceneConfig,
): string | null {
  const { sessionKind = 'unknown', racePhase = 'pre' } = context.session ?? {};
  const { selector } = binding;
  // A class leader who stands third there doesn't lead.
  const isOfField =
    selector?.type === 'byPosition' || (selector?.type === 'row' && context.inMixedField === true);
  const race = {
    lang: formatOptionsOf(config).lang,
    isNonRace: isNonRace(sessionKind),
    isOver: isCooldown(racePhase),
    listedAs: format === 'raceGap' && isOfField ? ('field' as const) : ('classes' as const),
    preGreen: !pitTimingLive(sessionKind, racePhase),
    towToDnfSec: towToDnfSeconds(config),
    gapDecimals: gapDecimals(config),
  };
  const car = selectCar(binding.selector, context);
  return raceGapText(format, car, carsOf(context), decimals, race, formatWords);
}

const exactGaps: ReadonlySet<string> = new Set(['gapToWinnerSec', 'deltaToBestSec']);

/**
 * Lap times and results as the operator wants them on all overlays; those of stops have their own. `isBetweenLaps`: gaps of
 * the car are, or were taken at the line.
 */
function decimalsOf(
  { binding }: DataTextElement,
  format: ValueFormat,
  config: SceneConfig,
  isBetweenLaps: boolean,
): number | undefined {
  if (exactGaps.has(binding.field) || (format === 'gap' && isBetweenLaps))
    return inGapDecimals(true, gapDecimals(config));
  const follows =
    format === 'lapTime' && studioApplyOn(config, 'time-decimals') && !/pit/i.test(binding.field);
  return follows ? lapTimeDecimals(config) : undefined;
}
