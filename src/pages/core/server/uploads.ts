// Files that the operator gives to the show. The service stores them; pages show them under the address it answers.

import { soundLimits } from '#common/domain/stingMedia.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { canShowPicture } from './canShowPicture.ts';
import { postUpload, type UploadProgress } from './postUpload.ts';
import { refusalBeforeUpload, stingRefusalText, type UploadRole, uploadErrorText } from './uploadErrors.ts';

type Body = Readonly<Record<string, unknown>>;
/** `error` is for the operator to read. */
type Refused = { readonly ok: false; readonly error: string };

interface Stored {
  readonly ok: true;
  readonly url: string;
  /** Null when not known. */
  readonly diskFreeBytes: number | null;
}

/** `notice`: the file has got another name, since its own is on air. */
export type MediaUpload = Refused | (Stored & { readonly notice: string | null });
export type StingUpload = Refused | (Stored & { readonly durationMs: number | null });

/** A picture or video of an advert. */
export async function uploadMedia(
  file: File,
  t: Translate,
  onProgress?: (progress: UploadProgress) => void,
): Promise<MediaUpload> {
  const { stored, body, error } = await upload('media', file, t, onProgress);
  if (!stored) return { ok: false, error: error ?? mediaError(t, body) };
  const { inUse, savedAs } = body;
  const isRenamed = typeof inUse === 'string' && typeof savedAs === 'string';
  return { ...stored, notice: isRenamed ? t('control.upload.savedAs', { name: inUse, savedAs }) : null };
}

/** A video that covers the picture for a moment. The service looks into it before it takes it. */
export async function uploadSting(
  file: File,
  t: Translate,
  onProgress?: (progress: UploadProgress) => void,
): Promise<StingUpload> {
  const { stored, body, error } = await upload('sting', file, t, onProgress);
  if (!stored) return { ok: false, error: error ?? stingError(t, body) };
  const durationMs = isRecord(body.info) ? body.info.durationMs : null;
  return { ...stored, durationMs: Number.isFinite(durationMs) ? Number(durationMs) : null };
}

/** What is heard with a sting. One that is too long stays in the folder, and isn't used. */
export async function uploadSound(file: File, t: Translate): Promise<Refused | Stored> {
  const { stored, body, error } = await upload('sound', file, t);
  if (!stored) return { ok: false, error: error ?? soundError(t, body) };
  const durationMs = isRecord(body.info) ? Number(body.info.durationMs) : Number.NaN;
  return durationMs > soundLimits.durationMs ? { ok: false, error: soundTooLong(t) } : stored;
}

function soundError(t: Translate, { error }: Body): string {
  if (error === 'sound_duration') return soundTooLong(t);
  if (/^sound_(format|codec|metadata)$/.test(String(error))) return t('control.upload.soundTypeRefused');
  return t('control.upload.soundFailed', { code: String(error ?? 'sound_upload_failed') });
}

function soundTooLong(t: Translate): string {
  return t('control.upload.soundTooLong', { sec: soundLimits.durationMs / 1000 });
}

function mediaError(t: Translate, { error }: Body): string {
  if (error === 'unsupported media type') return t('control.upload.typeRefused');
  const reason = error ?? t('control.stings.editor.uploadFailedFallback');
  return t('control.stings.editor.uploadFailed', { error: String(reason) });
}

function stingError(t: Translate, { error, found }: Body): string {
  const reason =
    stingRefusalText(t, error, found) ?? error ?? t('control.stings.editor.uploadFailedFallback');
  return t('control.stings.editor.uploadFailed', { error: String(reason) });
}

interface Uploaded {
  readonly stored: Stored | null;
  readonly body: Body;
  /** Known without the body. */
  readonly error: string | null;
}

async function upload(
  role: UploadRole,
  file: File,
  t: Translate,
  onProgress?: (progress: UploadProgress) => void,
): Promise<Uploaded> {
  const refusal = refusalBeforeUpload(t, file, role);
  if (refusal) return { stored: null, body: {}, error: refusal };
  const query = role === 'media' ? '' : `?role=${role}`;
  const answer = await postUpload(
    `/api/bumper/upload/${encodeURIComponent(file.name)}${query}`,
    file,
    onProgress,
  );
  const body = isRecord(answer.json) ? answer.json : {};
  const url = answer.status === 200 && body.ok === true ? body.url : null;
  if (typeof url !== 'string' || !url) {
    return { stored: null, body, error: uploadErrorText(t, answer, file, role) };
  }
  const { diskFreeBytes: free } = body;
  return {
    stored: { ok: true, url, diskFreeBytes: typeof free === 'number' ? free : null },
    body,
    error: null,
  };
}

/**
 * Names are made from the content: no "logo.png" replaces another. `carnum` is for drawn car numbers, `bumper` for all
 * other pictures: those were checked when they were chosen. `error` is the service's own word, or "unreadable" for what no
 * page can show whole; `status` is null without an answer.
 */
export async function storePicture(
  kind: 'carnum' | 'bumper',
  file: File,
): Promise<{ ok: true; url: string } | { ok: false; error: string; status: number | null }> {
  if (kind === 'bumper' && !(await canShowPicture(file)))
    return { ok: false, error: 'unreadable', status: 400 };
  const path = kind === 'carnum' ? '/api/carnum/upload' : '/api/bumper/upload/picture?hash=1';
  const { status, json } = await postUpload(path, file);
  const { ok, url, error } = isRecord(json) ? json : {};
  if (status === 200 && ok === true && typeof url === 'string') return { ok: true, url };
  if (status === 0) return { ok: false, error: 'unreachable', status: null };
  return { ok: false, error: typeof error === 'string' ? error : `HTTP ${status}`, status };
}
