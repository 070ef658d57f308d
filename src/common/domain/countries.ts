// Reads the countries that rosters, profiles and simulators name: by code, by sports code or in English.
import { countriesByName, countryTable } from './countryTable.ts';

/** Sports and Olympic codes that differ from ISO's three letters. */
// biome-ignore format: read as a table
const sportsCodes: Readonly<Record<string, string>> = {
  ALG: 'DZ', ANG: 'AO', BAH: 'BS', BAR: 'BB', BOT: 'BW', BUL: 'BG', CHI: 'CL', CRC: 'CR', CRO: 'HR', DEN: 'DK',
  ESA: 'SV', FIJ: 'FJ', GER: 'DE', GRE: 'GR', GUA: 'GT', HAI: 'HT', HON: 'HN', INA: 'ID', IRI: 'IR', KOS: 'XK',
  KSA: 'SA', KUW: 'KW', LAT: 'LV', LBA: 'LY', MAD: 'MG', MAS: 'MY', MGL: 'MN', MON: 'MC', MRI: 'MU', NCA: 'NI',
  NED: 'NL', NEP: 'NP', NGR: 'NG', OMA: 'OM', PAR: 'PY', PHI: 'PH', POR: 'PT', PUR: 'PR', RSA: 'ZA', SLO: 'SI',
  SRI: 'LK', SUI: 'CH', TAN: 'TZ', TPE: 'TW', UAE: 'AE', URU: 'UY', VIE: 'VN', ZAM: 'ZM', ZIM: 'ZW',
};

/** Nations that race under a flag of their own. */
const nations = [
  { code: 'GB-ENG', sports: 'ENG', name: 'England' },
  { code: 'GB-NIR', sports: 'NIR', name: 'Northern Ireland' },
  { code: 'GB-SCT', sports: 'SCO', name: 'Scotland' },
  { code: 'GB-WLS', sports: 'WAL', name: 'Wales' },
] as const;

const byAlpha3 = new Map<string, string>([
  ...Object.entries(sportsCodes),
  ...nations.map(({ sports, code }): [string, string] => [sports, code]),
  ...countryTable.map(({ alpha3, code }): [string, string] => [alpha3, code]),
]);

const alpha3Of = new Map<string, string>([
  ...countryTable.map(({ code, alpha3 }): [string, string] => [code, alpha3]),
  ...nations.map(({ code, sports }): [string, string] => [code, sports]),
]);

let byName: ReadonlyMap<string, string> | null = null;

function codeOfName(text: string): string | undefined {
  const name = foldName(text);
  if (!name) return undefined;
  byName ??= new Map([
    ...countriesByName().map(([each, code]) => [foldName(each), code] as const),
    ...nations.map((nation) => [foldName(nation.name), nation.code] as const),
  ]);
  return byName.get(name);
}

/** "DE" for "de", "DEU" and "GER"; a subdivision stays behind it: "GB-ENG". None for other texts. */
export function parseCountryCode(text: string | null | undefined): string | undefined {
  const [, country, subdivision] =
    /^([A-Z]{2,3})(-[A-Z]{2,3})?$/.exec((text ?? '').trim().toUpperCase()) ?? [];
  const code = country?.length === 3 ? byAlpha3.get(country) : country;
  return code && !code.includes('-') ? code + (subdivision ?? '') : code;
}

/** The lower-case code that flag pictures are named after; none for an unknown country. */
export function countryIsoCode(value: string | null | undefined): string | undefined {
  return knownCode(value)?.toLowerCase();
}

/** The three letters of a country chip. */
export function countryAlpha3(value: string | null | undefined): string | undefined {
  const code = knownCode(value);
  return code && alpha3Of.get(code);
}

function knownCode(value: string | null | undefined): string | undefined {
  const code = parseCountryCode(value);
  if (code === 'UK') return 'GB';
  if (code && alpha3Of.has(code)) return code;
  // A region without a flag of its own shows its country's.
  const country = code?.slice(0, 2);
  if (country && alpha3Of.has(country)) return country;
  return codeOfName(value ?? '');
}

/** Spellings meet without accents, points and "the". */
function foldName(name: string): string {
  return name
    .normalize('NFD')
    .replace(/\p{M}/gu, '')
    .toLowerCase()
    .replace(/&/g, ' and ')
    .replace(/[^a-z]+/g, ' ')
    .trim()
    .replace(/^the /, '');
}
