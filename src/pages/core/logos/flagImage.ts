import { countryIsoCode } from '#common/domain/countries.ts';
import { pageAssetUrl } from '../server/serverAddress.ts';

/** Stands for a country without a flag. */
export const UNKNOWN_FLAG = 'xx';

/** The flag of a country, named as rosters and simulators do; null for an unknown one. */
export function flagImageUrl(country: string | null | undefined): string | null {
  const code = countryIsoCode(country);
  return code ? pageAssetUrl(`flags/${code}.svg`) : null;
}
