// The plain fields of each type of element: texts, switches, numbers and words. A record where a text belongs would take
// the whole graphic off the air.
import { isValueFormat } from '#common/domain/data/formats.ts';
import { type Fields, isRecord } from '#common/lib/isRecord.ts';
import { isWholeWithin } from '#common/lib/isWholeWithin.ts';
import {
  iconMotions,
  iconNames,
  imageFits,
  rowSorts,
  skyIcons,
  textFits,
  tyreShapes,
  valueAnimations,
} from '../../format/elements.ts';
import type { ElementType } from '../../format/elementTypes.ts';
import { docLimits, listLimits } from '../../format/limits.ts';
import { isBoolean, isOneOf, isOptional, isRecordOf, isText, isWithin, type Test } from '../checks.ts';
import type { DocContext } from '../context.ts';
import { imageSourceValid } from '../imageSource.ts';

const optional =
  (test: Test): Test =>
  (value) =>
    isOptional(value, test);
const word = (...words: readonly string[]) => optional((value) => isOneOf(value, words));
const isShownText: Test = (value) => isText(value) && value.length <= docLimits.text;
const text = optional(isShownText);
const flag = optional(isBoolean);
const number = optional(Number.isFinite);

const fitted = { fit: word(...textFits), minFontPx: number };

const fields: Readonly<Partial<Record<ElementType, Readonly<Record<string, Test>>>>> = {
  text: { text: isShownText, i18nKey: text, ...fitted },
  dataText: {
    format: optional(isValueFormat),
    prefix: text,
    suffix: text,
    decimals: number,
    animateValue: word(...valueAnimations),
    flashOnChange: flag,
    ...fitted,
  },
  image: { fit: word(...imageFits) },
  progress: { orientation: word('horizontal', 'vertical') },
  carRender: {
    fallback: word('hidden', 'numberBadge'),
    fit: word(...imageFits),
    shadow: flag,
    replayEnter: flag,
  },
  tyre: {
    shape: word(...tyreShapes),
    showLabel: flag,
    fallback: word('hidden', 'neutral'),
    labelInk: word('classic', 'readable'),
  },
  sectors: { segments: number, gap: number },
  trackMap: { showCars: flag, highlightFocused: flag, showNumbers: flag, thickness: number },
  repeater: {
    row: Array.isArray,
    rowCount: number,
    rowHeight: number,
    rowGap: number,
    columns: optional((value) => isWholeWithin(value, 1, listLimits.columns)),
    columnGap: number,
    columnStagger: number,
    emptyText: text,
    sort: word(...rowSorts),
    rowMotion: word('reflow', 'none'),
    rowStagger: optional(
      (value) => isRecord(value) && isRowStep(value.stepMs) && word('top', 'bottom')(value.from),
    ),
    rowSweep: optional(
      (value) =>
        isRecord(value) && isWithin(value.periodMs, ...listLimits.sweepMs) && isRowStep(value.stepMs),
    ),
    groupBy: word('class'),
    groupHeader: optional(Array.isArray),
    groupHeaderHeight: number,
  },
};

export function validateOwnFields(element: Fields, context: DocContext): string | null {
  if (element.type === 'icon') return isIcon(element.icon, context) ? null : 'element_field_invalid';
  const tests = Object.entries(fields[element.type as ElementType] ?? {});
  return tests.every(([key, test]) => test(element[key])) ? null : 'element_field_invalid';
}

function isRowStep(value: unknown): boolean {
  return isWithin(value, ...listLimits.rowStepMs);
}

function isIcon(icon: unknown, { assetIds }: DocContext): boolean {
  if (!isRecord(icon)) return isOneOf(icon, iconNames);
  const { weatherFrom, animate, images } = icon;
  return (
    weatherFrom === 'trackWetness' &&
    word(...iconMotions)(animate) &&
    isOptional(
      images,
      (record) =>
        isRecordOf(record, skyIcons) &&
        Object.values(record).every((image) => imageSourceValid(image, assetIds)),
    )
  );
}
