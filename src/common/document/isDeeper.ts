/** Real documents nest at most 60 levels. What nests far more can pass a check and then break whoever writes or copies it. */
export const MAX_DOCUMENT_DEPTH = 64;

/** Whether lists and records nest within each other on more levels. */
export function isDeeper(value: unknown, levels: number): boolean {
  if (typeof value !== 'object' || value === null) return false;
  return levels === 0 || Object.values(value).some((member) => isDeeper(member, levels - 1));
}
