/*
 * Uploads one picked video and hands it to its owner, who decides where it is stored. While the
 * upload runs the button shows as busy, and a failure appears as an alert below it. The key keeps
 * nothing of the video itself.
 */
import { useState } from 'react';
import { uploadSting } from '../../../../core/server/uploads.ts';
import { useTranslate } from '../../../../core/texts/useTranslate.ts';
import { FileButton } from '../../../../core/ui/FileButton.tsx';

/**
 * The length is required here, so whoever gets such a video can rely on it.
 */
export interface StoredVideo {
  readonly url: string;
  readonly durationMs: number;
}

interface Props {
  /** Whose video it is, where its place alone tells it. */
  label?: string;
  words: string;
  disabled?: boolean;
  onStored: (video: StoredVideo) => void;
}

/** Takes a video in. It is of use only once it is known how long it plays. */
export function VideoKey({ label, words, disabled, onStored }: Props) {
  const t = useTranslate();
  const [isBusy, setBusy] = useState(false);
  const [error, setError] = useState<string | null>(null);
  const upload = async (file: File) => {
    setError(null);
    setBusy(true);
    // Busy ends whether the upload succeeds or throws.
    const answer = await uploadSting(file, t).finally(() => setBusy(false));
    if (!answer.ok) return setError(answer.error);
    const { url, durationMs } = answer;
    // Null and 0 both count as an unknown length. The owner then hears nothing, and the general
    // reason for a failed upload is shown.
    if (durationMs) return onStored({ url, durationMs });
    const reason = t('control.stings.editor.uploadFailedFallback');
    setError(t('control.stings.editor.uploadFailed', { error: reason }));
  };
  return (
    <>
      <FileButton
        icon="upload"
        accept="video/*,.mkv"
        busy={isBusy}
        disabled={disabled}
        aria-label={label}
        onPick={([file]) => void upload(file)}
      >
        {words}
      </FileButton>
      {error && (
        <p className="form-note warn" role="alert">
          {error}
        </p>
      )}
    </>
  );
}
