/*
 * Checks validateAssetDataUrl with data URLs made from a few bytes, mostly varying the type, the
 * base64 or the leading bytes. An expected number is the size of an accepted picture, an expected
 * string the code of the refusal.
 */
import { expect, test } from 'vitest';
import { ASSET_MAX_BYTES, validateAssetDataUrl } from './validateAssetDataUrl.ts';

/**
 * The eight bytes of the signature and one more; cut back to eight, it is refused.
 */
const png = [0x89, 0x50, 0x4e, 0x47, 13, 10, 26, 10, 0];
const jpeg = [0xff, 0xd8, 0xff, 0xe0];
/**
 * The four zeros stand where RIFF keeps its length.
 */
const webp = [...'RIFF', 0, 0, 0, 0, ...'WEBP', 0].map((part) =>
  typeof part === 'string' ? part.charCodeAt(0) : part,
);
const url = (type: string, bytes: readonly number[]) =>
  `data:${type};base64,${btoa(String.fromCharCode(...bytes))}`;
/**
 * Buffer.concat fills up to the given length with zeros, which makes pictures of exactly the limit
 * and one byte over.
 */
const padded = (bytes: number) =>
  `data:image/png;base64,${Buffer.concat([Buffer.from(png)], bytes).toString('base64')}`;

test.each([
  ['a PNG', url('image/png', png), 9],
  ['a JPEG', url('IMAGE/JPEG', jpeg), 4],
  ['a WebP', ` ${url('image/webp', webp)} `, 13],
  ['the largest picture', padded(ASSET_MAX_BYTES), ASSET_MAX_BYTES],
  ['no text', 7, 'asset_not_string'],
  ['an address', 'https://example.org/a.png', 'asset_not_data_url'],
  ['another type', url('image/gif', png), 'asset_mime_unsupported'],
  ['a name every object has', url('constructor', png), 'asset_mime_unsupported'],
  ['padding in the middle', 'data:image/png;base64,iV=ORw0KGgoA', 'asset_bad_base64'],
  ['one digit too many', 'data:image/png;base64,iVBOR', 'asset_bad_base64'],
  ['nothing', 'data:image/png;base64,', 'asset_empty'],
  ['one byte too many', padded(ASSET_MAX_BYTES + 1), 'asset_too_large'],
  ['a JPEG that says PNG', url('image/png', jpeg), 'asset_magic_mismatch'],
  ['a bare signature', url('image/png', png.slice(0, 8)), 'asset_magic_mismatch'],
])('tells whether a document may hold %s', (_name, text, expected) => {
  const result = validateAssetDataUrl(text);
  expect(result.ok ? result.bytes : result.error).toBe(expected);
});
