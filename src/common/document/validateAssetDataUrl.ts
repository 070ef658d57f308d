/** A picture inside a document. */
export const ASSET_MAX_BYTES = 256 * 1024;

export type AssetError =
  | 'asset_not_string'
  | 'asset_not_data_url'
  | 'asset_mime_unsupported'
  | 'asset_bad_base64'
  | 'asset_empty'
  | 'asset_too_large'
  | 'asset_magic_mismatch';

/** Which type the first bytes of a picture show. The picture must go on after them. */
const signatures: Readonly<Record<string, (head: string) => boolean>> = {
  'image/png': (head) => head.startsWith('\x89PNG') && head.length > 8,
  'image/jpeg': (head) => head.startsWith('\xff\xd8\xff') && head.length > 3,
  'image/webp': (head) => head.startsWith('RIFF') && head.slice(8, 12) === 'WEBP' && head.length > 12,
};

/** Whether a document may hold this picture. `bytes`: its size without Base64. */
export function validateAssetDataUrl(
  url: unknown,
): { ok: true; bytes: number } | { ok: false; error: AssetError } {
  const refuse = (error: AssetError) => ({ ok: false, error }) as const;
  if (typeof url !== 'string') return refuse('asset_not_string');
  const [, type, data] = /^data:([^;,]*);base64,([a-z\d+/=]*)$/i.exec(url.trim()) ?? [];
  if (type === undefined || data === undefined) return refuse('asset_not_data_url');
  const hasSignature = Object.hasOwn(signatures, type.toLowerCase()) && signatures[type.toLowerCase()];
  if (!hasSignature) return refuse('asset_mime_unsupported');

  const digits = data.length % 4 === 0 ? data.replace(/={1,2}$/, '') : data;
  if (digits.includes('=') || digits.length % 4 === 1) return refuse('asset_bad_base64');
  const bytes = Math.floor((digits.length * 3) / 4);
  if (bytes === 0) return refuse('asset_empty');
  if (bytes > ASSET_MAX_BYTES) return refuse('asset_too_large');
  if (!hasSignature(atob(digits.slice(0, 20)))) return refuse('asset_magic_mismatch');
  return { ok: true, bytes };
}
