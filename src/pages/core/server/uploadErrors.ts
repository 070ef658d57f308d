// Why an upload was refused, in the operator's words.
import { type StingInfo, soundLimits, stingLimits } from '#common/domain/stingMedia.ts';
import { uploadLimits } from '#common/domain/uploadLimits.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import type { TextVars, Translate } from '#common/lib/translateType.ts';
import '../texts/uploads/uploadTexts.ts';
import type { UploadAnswer } from './postUpload.ts';

/**
 * The role picks the size limit and, for `media` alone, rules out drawings before anything is
 * sent.
 */
export type UploadRole = 'media' | 'sting' | 'sound';

const maxBytes: Readonly<Record<UploadRole, number>> = {
  media: uploadLimits.mediaBytes,
  sting: stingLimits.bytes,
  sound: soundLimits.bytes,
};

/** What needs no upload to be known; null when the file may be sent. */
export function refusalBeforeUpload(t: Translate, file: File, role: UploadRole): string | null {
  // Either sign is enough: browsers leave `type` empty for files they don't recognise, so the name
  // has to count as well.
  const isDrawing = file.type === 'image/svg+xml' || /\.svg$/i.test(file.name);
  if (role === 'media' && isDrawing) return t('control.upload.svgRefused');
  // A file of exactly the limit still passes.
  return file.size > maxBytes[role] ? tooLarge(t, role) : null;
}

/** What the answer's status alone tells; null when its body has to. */
export function uploadErrorText(
  t: Translate,
  { status, json }: UploadAnswer,
  file: File,
  role: UploadRole,
): string | null {
  // Null sends the caller on to the body, so a status belongs here only if it means the same for
  // every upload.
  switch (status) {
    case 413:
      // 413 has two causes, too many bytes or too many pixels, and only the body tells them apart.
      return isRecord(json) && json.error === 'picture_too_large' ? pictureTooLarge(t) : tooLarge(t, role);
    case 507:
      return t('control.upload.diskFull', { size: { bytes: file.size } });
    case 409:
      return t('control.upload.inUseRefused');
    // `postUpload` never rejects; a broken connection arrives as status 0.
    case 0:
      return t('control.upload.interrupted');
    case 415:
      return isRecord(json) && json.error === 'svg_not_allowed' ? t('control.upload.svgRefused') : null;
    default:
      return null;
  }
}

/** Few bytes, but more pixels than a page can draw. */
export function pictureTooLarge(t: Translate): string {
  return t('control.upload.pictureTooLarge', { side: uploadLimits.pictureSide });
}

function tooLarge(t: Translate, role: UploadRole): string {
  return t('control.upload.tooLarge', { max: { bytes: maxBytes[role] } });
}

/**
 * Also decides which containers can be named at all: for others `containerName` gives null, and
 * the refusal falls back to its general text.
 */
const containerNames: Readonly<Record<StingInfo['container'] | 'mov', string>> = {
  webm: 'WebM',
  mkv: 'Matroska',
  mp4: 'MP4',
  mov: 'QuickTime',
};

/** As the files name them; others are shown as they are. */
const codecNames: readonly (readonly [RegExp, string])[] = [
  [/hevc|^h[ev][cv]1$/i, 'H.265'],
  [/^ap(?:ch|cn|cs|co|4h|4x)$|prores/i, 'ProRes'],
  [/avc|^avc[13]$/i, 'H.264'],
  [/^mp4v$|mpeg4\/iso\/a?sp/i, 'MPEG-4'],
];

/**
 * The codes without their `sting_` prefix. Each becomes the end of a text key, so a new entry
 * needs a text of the same name.
 */
const refusals = [
  'size',
  'format',
  'container',
  'metadata',
  'no_video',
  'tracks',
  'codec',
  'alpha_codec',
  'encrypted',
  'duration',
  'dimensions',
];

/**
 * Handed to every refusal text, whichever of them it mentions. Durations are turned from
 * milliseconds into seconds.
 */
const limits = {
  max: { bytes: stingLimits.bytes },
  minSec: stingLimits.minDurationMs / 1000,
  maxSec: stingLimits.maxDurationMs / 1000,
  minSide: stingLimits.minSide,
  side: stingLimits.width,
};

/** `code` and `found` as the service gives them; null for a code that has no text. */
export function stingRefusalText(t: Translate, code: unknown, found: unknown): string | null {
  // A code without the prefix comes out unchanged and is turned away by the next line, as is
  // anything that isn't a string, since `name` is one. `sting_codec` becomes `codec`.
  const name = String(code).replace(/^sting_/, '');
  if (name === code || !refusals.includes(name)) return null;
  const seen = foundDetails(name, isRecord(found) ? found : {});
  const text = `control.stings.editor.refused.${name}`;
  // With `sting_duration` and a `durationMs` of 12340, the key ends in `durationFound` and `sec`
  // is 12.3.
  return seen ? t(`${text}${seen.suffix}`, { ...limits, ...seen.vars }) : t(text, limits);
}

/**
 * `suffix` is appended to the text key, so each refusal that can return one needs a text under
 * that longer key too.
 */
interface Details {
  readonly suffix: 'Found' | 'Missing';
  readonly vars?: TextVars;
}

/**
 * Null when `found` lacks what the more exact sentence would name; the general text is used then.
 */
function foundDetails(refusal: string, found: Readonly<Record<string, unknown>>): Details | null {
  const { codec, durationMs, width, height } = found;
  const container = containerName(found.container);
  if (refusal === 'codec' && container && typeof codec === 'string' && codec) {
    // The first matching form wins: `hvc1` is shown as H.265, `avc1` as H.264.
    const name = codecNames.find(([form]) => form.test(codec))?.[1] ?? codec;
    return { suffix: 'Found', vars: { codec: name, container } };
  }
  if (refusal === 'encrypted' && container) return { suffix: 'Found', vars: { container } };
  // Stands before the check of the number, so a file marked as having no duration is reported that
  // way even if a number comes along.
  if (refusal === 'duration' && found.noDuration === true) return { suffix: 'Missing' };
  if (refusal === 'duration' && typeof durationMs === 'number') {
    return { suffix: 'Found', vars: { sec: Math.round(durationMs / 100) / 10 } };
  }
  if (refusal === 'dimensions' && typeof width === 'number' && typeof height === 'number') {
    return { suffix: 'Found', vars: { width, height } };
  }
  return null;
}

function containerName(container: unknown): string | null {
  const names: Readonly<Record<string, string>> = containerNames;
  // `Object.hasOwn` keeps out inherited names: "constructor" would otherwise find a function
  // instead of a text.
  return typeof container === 'string' && Object.hasOwn(names, container) ? (names[container] ?? null) : null;
}
