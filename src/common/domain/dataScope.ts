/** The scope of league data for those who don't keep leagues apart. */
export const defaultDataScope = 'default';

/** Scope ids are parts of file names. */
export function isDataScopeId(value: unknown): value is string {
  return typeof value === 'string' && value.length <= 40 && /^[a-z0-9]+(?:-+[a-z0-9]+)*$/.test(value);
}

const SLUG_LENGTH = 32;

/** The id of a league, made of its name; it is part of file names. */
export function leagueSlug(name: string, taken: ReadonlySet<string>): string {
  const words = name
    .toLowerCase()
    .normalize('NFKD')
    .replace(/[\u0300-\u036f]/g, '')
    .replace(/[^a-z0-9]+/g, '-')
    .replace(/^-/, '')
    .slice(0, SLUG_LENGTH)
    .replace(/-$/, '');
  const slug = isDataScopeId(words) && words !== defaultDataScope ? words : 'league';
  if (!taken.has(slug)) return slug;
  for (let number = 2; number <= 999; number++) {
    if (!taken.has(`${slug}-${number}`)) return `${slug}-${number}`;
  }
  return `${slug}-${Date.now().toString(36)}`.slice(0, 40);
}
