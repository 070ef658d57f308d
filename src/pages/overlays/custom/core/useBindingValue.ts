/*
 * Resolves the data binding of a flag element against live data and turns the result into an ISO
 * country code. `useLiveValue` subscribes to just the topics that the binding reads and runs the
 * resolver on them.
 */
import type { NationFlagElement } from '#common/document/format/elements.ts';
import { countryIsoCode } from '#common/domain/countries.ts';
import type { DataBinding } from '#common/domain/data/binding.ts';
import { bindingTopics } from '#common/domain/data/bindingTopics.ts';
import { resolveDataPoint } from '#common/race/dataPoints/resolveDataPoint.ts';
import { useLiveValue } from './useLiveValue.ts';

const driversCountry: DataBinding = { scope: 'car', field: 'country', selector: { type: 'focused' } };

/** The country whose flag the element shows: "de"; none without one. */
export function useBindingValue({ binding = driversCountry }: NationFlagElement): string | undefined {
  return useLiveValue(bindingTopics(binding), (context) => {
    const value = resolveDataPoint(binding, context);
    // A result that isn't text, such as null or a number, counts as no country.
    return typeof value === 'string' ? countryIsoCode(value) : undefined;
  });
}
