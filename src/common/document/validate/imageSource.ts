import { assetPrefix, brandImageSources } from '../format/elements.ts';
import { isOneOf } from './checks.ts';

/** A picture of the theme or the series, or one that the document has. */
export function imageSourceValid(source: unknown, assetIds: ReadonlySet<unknown>): boolean {
  if (isOneOf(source, brandImageSources)) return true;
  return (
    typeof source === 'string' &&
    source.startsWith(assetPrefix) &&
    assetIds.has(source.slice(assetPrefix.length))
  );
}
