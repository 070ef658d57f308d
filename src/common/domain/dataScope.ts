/** The scope of league data for those who don't keep leagues apart. */
export const defaultDataScope = 'default';

/** Scope ids are parts of file names. */
export function isDataScopeId(value: unknown): value is string {
  return typeof value === 'string' && value.length <= 40 && /^[a-z0-9]+(?:-+[a-z0-9]+)*$/.test(value);
}
