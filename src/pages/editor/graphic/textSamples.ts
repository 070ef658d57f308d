// What stands in a text, to measure it by.
import type { DataTextElement } from '#common/document/format/elements.ts';
import { findDataPoint } from '#common/domain/data/find.ts';
import type { BindingContext } from '#common/race/dataPoints/context.ts';
import { demoTopicPayload } from '../../core/live/demoPayloads.ts';
import { readDataText, saysNothing } from '../../overlays/custom/elements/readDataText.ts';
import { formatValue } from '../../overlays/custom/formats/formatValue.ts';
import type { AnyText } from '../doc/place/textRoles.ts';

type Race = Pick<typeof demoTopicPayload, 'standings' | 'director'> & BindingContext;

/** The longest that it says, whichever car of the race is in the picture or in its row: the next driver has another name. */
export function longestSampleOf(element: AnyText, race: Race = demoTopicPayload): string {
  if (element.type === 'text') return element.text;
  const { standings, director } = race;
  const races = standings.cars.map((car, index) => ({
    ...race,
    director: { ...director, focusedCarIdx: car.carIdx },
    row: { custId: car.custId ?? null, car },
    rowCar: car,
    listRow: index + 1,
  }));
  const isKnown = races.some((one) => !saysNothing(readDataText(element, one), element));
  return longestOf(isKnown ? races.map((one) => sampleOf(element, one)) : momentarySamples(element, race));
}

function sampleOf(element: DataTextElement, race: Race): string {
  const { binding, format, prefix = '', suffix = '' } = element;
  const { value, words, decimals, ...options } = readDataText(element, race);
  const text = words ?? formatValue(format, value, '—', decimals, { ...options, binding });
  return `${prefix}${text}${suffix}`;
}

/** What only an event of the race gives, such as who drove the fastest lap: without it there is nothing to measure. */
function momentarySamples(
  { binding: { scope, field }, prefix = '', suffix = '' }: DataTextElement,
  { standings }: Race,
): string[] {
  const isName = scope === 'trigger' || findDataPoint(scope, field)?.nameValued;
  const words = isName ? standings.cars.map(({ driverName }) => driverName) : ['0:00.000'];
  return words.map((text) => `${prefix}${text}${suffix}`);
}

const longestOf = (texts: readonly string[]) =>
  texts.reduce((longest, next) => (next.length > longest.length ? next : longest), '');
