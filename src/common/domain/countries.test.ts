/*
 * Checks the country table for clashes, then the three readers of country texts against the same
 * inputs, from codes and sports codes to English names and unknown texts.
 */
import { expect, it } from 'vitest';
import { countryAlpha3, countryIsoCode, parseCountryCode } from './countries.ts';
import { countriesByName, countryTable } from './countryTable.ts';

it('has each code and each name once', () => {
  for (const values of [countryTable.map(({ code }) => code), countryTable.map(({ alpha3 }) => alpha3)]) {
    expect(new Set(values).size).toBe(values.length);
  }
  // Names are looked up in a map where a later entry replaces an equal one, so a name shared by
  // two countries shows up here under the first.
  const misread = countriesByName().filter(([name, code]) => countryIsoCode(name) !== code.toLowerCase());
  expect(misread).toEqual([]);
});

// "uk" stays UK when parsed, and only the flag and chip lookups turn it into GB.
it.each([
  // as written, code, flag, chip
  [' de ', 'DE', 'de', 'DEU'],
  ['GER', 'DE', 'de', 'DEU'],
  ['SCO', 'GB-SCT', 'gb-sct', 'SCO'],
  ['gbr-wls', 'GB-WLS', 'gb-wls', 'WAL'],
  ['US-TX', 'US-TX', 'us', 'USA'],
  ['uk', 'UK', 'gb', 'GBR'],
  ['Turkey', undefined, 'tr', 'TUR'],
  ['the netherlands', undefined, 'nl', 'NLD'],
  ['Cote d’Ivoire', undefined, 'ci', 'CIV'],
  ['England', undefined, 'gb-eng', 'ENG'],
  ['QQQ', undefined, undefined, undefined],
  ['Atlantis', undefined, undefined, undefined],
  [null, undefined, undefined, undefined],
])('reads %j', (value, code, flag, chip) => {
  expect([parseCountryCode(value), countryIsoCode(value), countryAlpha3(value)]).toEqual([code, flag, chip]);
});
