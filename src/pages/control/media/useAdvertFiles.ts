// Files that the operator picks for an advert: small pictures become part of it, all others are uploaded.
import { canShowPicture } from '../../core/server/canShowPicture.ts';
import { classifyUploadVideo } from '../../core/server/classifyUploadVideo.ts';
import { refusalBeforeUpload } from '../../core/server/uploadErrors.ts';
import { uploadMedia } from '../../core/server/uploads.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { nothingYet, useUpload } from '../stings/useUpload.ts';
import { probeVideoDuration } from './probeVideoDuration.ts';

/** Bytes. Every page gets the pictures that are part of an advert. */
const MAX_INSIDE = 1_000_000;

/**
 * A file that is refused or fails leaves an error in the outcome and never reaches onReady. An
 * unplayable video does both.
 */
export function useAdvertFiles(id: string) {
  const t = useTranslate();
  const { progress, setProgress, outcome, setOutcome } = useUpload(id);

  // Leaves an earlier error standing on success, so both callers set a fresh outcome before they
  // come here.
  async function takePicture(file: File, onReady: (url: string) => void): Promise<void> {
    setProgress(0);
    const url = (await canShowPicture(file)) ? await dataAddress(file) : null;
    setProgress(null);
    if (url) onReady(url);
    else setOutcome({ ...nothingYet, error: t('control.upload.pictureUnreadable') });
  }

  async function takeLogo(file: File, onReady: (url: string) => void): Promise<void> {
    const isTooBig = file.size > MAX_INSIDE;
    // Also clears the error of the file before. Exactly 1,000,000 bytes still pass.
    setOutcome({ ...nothingYet, error: isTooBig ? t('control.bumpers.editor.logoTooBig') : null });
    if (!isTooBig) await takePicture(file, onReady);
  }

  async function take(file: File, onReady: (url: string, durationMs: number | null) => void): Promise<void> {
    const refusal = refusalBeforeUpload(t, file, 'media');
    setOutcome({ ...nothingYet, error: refusal });
    if (refusal) return;
    const isPicture = file.type.startsWith('image/');
    // A picture of 1,000,000 bytes becomes a data address here; one byte more and it is uploaded
    // below.
    if (isPicture && file.size <= MAX_INSIDE) return takePicture(file, (url) => onReady(url, null));
    setProgress(0);
    // Checked before the upload, so a damaged picture isn't sent at all.
    if (isPicture && !(await canShowPicture(file))) {
      setProgress(null);
      return setOutcome({ ...nothingYet, error: t('control.upload.pictureUnreadable') });
    }
    // The probe reads the local file and needn't wait for the upload. It gives null for a picture.
    const [answer, length] = await Promise.all([
      uploadMedia(file, t, ({ sent, total }) => setProgress(total > 0 ? sent / total : 0)),
      probeVideoDuration(file),
    ]);
    setProgress(null);
    if (!answer.ok) {
      setOutcome({ ...nothingYet, error: answer.error });
      return;
    }
    const { url, diskFreeBytes: freeBytes, notice } = answer;
    const isUnplayable = length === 'unplayable';
    // From here on the length is a number or null, without the word for an unplayable video.
    const durationMs = isUnplayable ? null : length;
    const warnings = classifyUploadVideo({ bytes: file.size, durationMs, freeBytesAfter: freeBytes });
    setOutcome({
      error: isUnplayable ? t('control.bumpers.editor.unplayable') : null,
      warnings,
      freeBytes,
      notice,
    });
    // The file is stored by now, so its address is handed on even if this browser can't play it.
    onReady(url, durationMs);
  }

  return { ...outcome, progress, take, takeLogo };
}

/** Null for a file that can't be read, or is gone. */
function dataAddress(file: File): Promise<string | null> {
  // Resolves with null instead of rejecting, so takePicture still gets to reset the progress.
  return new Promise((resolve) => {
    const reader = new FileReader();
    reader.onload = () => resolve(typeof reader.result === 'string' ? reader.result : null);
    reader.onerror = () => resolve(null);
    reader.readAsDataURL(file);
  });
}
