import type { DataTextElement } from '#common/document/format/elements.ts';
import type { BoundValue } from '#common/domain/data/binding.ts';
import { findDataPoint } from '#common/domain/data/find.ts';
import { isRaceGapFormat, type ValueFormat } from '#common/domain/data/formats.ts';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import {
  gapDecimals,
  lapTimeDecimals,
  overlayNameFormat,
  studioApplyOn,
  towToDnfSeconds,
} from '#common/domain/scene/features.ts';
import { defaultSceneConfig, type SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { type BindingContext, carsOf } from '#common/race/dataPoints/context.ts';
import { resolveDataPoint } from '#common/race/dataPoints/resolveDataPoint.ts';
import { selectCar } from '#common/race/dataPoints/selectCar.ts';
import { formatDriverName } from '#common/race/driverNames.ts';
import { isNonRace, pitTimingLive } from '#common/race/raceStates.ts';
import { isHiddenLabel } from '../formats/enumLabel.ts';
import { type FormatOptions, formatOptionsOf } from '../formats/formatValue.ts';
import { raceGapText } from '../formats/raceGapText.ts';

/** One live value, with all that its text depends on. */
export interface LiveText extends Omit<FormatOptions, 'binding'> {
  readonly value: BoundValue;
  /** The words of a race gap; null: it says nothing now. Undefined for every other value. */
  readonly gap: string | null | undefined;
  readonly decimals: number | undefined;
  readonly hidesFlags: boolean;
}

export function formatOf({ format, binding }: DataTextElement): ValueFormat {
  return format ?? findDataPoint(binding.scope, binding.field)?.defaultFormatter ?? 'plain';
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
  const value = resolveDataPoint(binding, context);
  return {
    ...options,
    value: binding.field === 'driverName' && format === 'plain' ? asName(value, config, overlayKey) : value,
    gap: isRaceGapFormat(format) && binding.scope === 'car' ? gapOf(el, format, context, config) : undefined,
    decimals: el.decimals ?? decimalsOf(el, format, config),
    hidesFlags: config.nationFlags === 'hide',
  };
}

/** Whether there is nothing to read: no value, or one whose words are empty. */
export function saysNothing({ value, gap }: LiveText, { binding, ...el }: DataTextElement): boolean {
  if (gap !== undefined) return !gap;
  return value === null || value === '' || isHiddenLabel(formatOf({ binding, ...el }), value, binding);
}

function asName(value: BoundValue, config: SceneConfig, overlayKey: OverlayKey | undefined): BoundValue {
  if (typeof value !== 'string') return value;
  const format = overlayKey ? overlayNameFormat(config, overlayKey) : config.nameFormat;
  return formatDriverName(value, format) || null;
}

function gapOf(
  { binding, decimals, formatWords }: DataTextElement,
  format: 'raceGap' | 'raceInterval',
  context: BindingContext,
  config: SceneConfig,
): string | null {
  const { sessionKind = 'unknown', racePhase = 'pre' } = context.session ?? {};
  const race = {
    lang: formatOptionsOf(config).lang,
    isNonRace: isNonRace(sessionKind),
    preGreen: !pitTimingLive(sessionKind, racePhase),
    towToDnfSec: towToDnfSeconds(config),
    gapDecimals: gapDecimals(config),
  };
  const car = selectCar(binding.selector, context);
  return raceGapText(format, car, carsOf(context), decimals, race, formatWords);
}

/** Lap times as the operator wants them on all overlays; those of stops have their own. */
function decimalsOf(
  { binding }: DataTextElement,
  format: ValueFormat,
  config: SceneConfig,
): number | undefined {
  const follows =
    format === 'lapTime' && studioApplyOn(config, 'time-decimals') && !/pit/i.test(binding.field);
  return follows ? lapTimeDecimals(config) : undefined;
}
