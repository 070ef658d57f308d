import { countryIsoCode } from '#common/domain/countries.ts';

/** "Belgien" for "Belgium" or "BEL"; English names, and what is no known country, stay as they are written. */
export function countryName(country: string, locale: string): string {
  const code = countryIsoCode(country);
  // Nations such as England have longer codes, and no names in other languages.
  if (code?.length !== 2 || locale.startsWith('en')) return country;
  return new Intl.DisplayNames(locale, { type: 'region' }).of(code.toUpperCase()) ?? country;
}
