/*
 * Uploads a picked picture and hands its stored address to the parent, which decides where to keep
 * it; a refusal is shown below the button instead.
 */
import { useState } from 'react';
import { storePicture } from '../../core/server/uploads.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { FileButton } from '../../core/ui/FileButton.tsx';
import './raceCardTexts.ts';

interface Props {
  label: string;
  /** Hears the address of the stored picture. */
  onUploaded: (url: string) => void;
}

/**
 * Refusals with a text of their own, by HTTP status.
 */
const refusals: Readonly<Record<number, string>> = {
  413: 'control.raceInfo.background.tooBig',
  400: 'control.raceInfo.background.badFormat',
  507: 'control.raceInfo.background.diskFull',
};

/** A picture behind a card. */
export function RaceInfoBackgroundUpload({ label, onUploaded }: Props) {
  const t = useTranslate();
  const [isBusy, setBusy] = useState(false);
  const [error, setError] = useState<string | null>(null);
  const upload = async (file: File) => {
    // Removes the message of an earlier attempt before the new one starts.
    setError(null);
    setBusy(true);
    const stored = await storePicture('bumper', file);
    setBusy(false);
    // A failure without a status looks up 0, which the table lacks, so it gets the general
    // message, as does any unlisted status.
    if (stored.ok) onUploaded(stored.url);
    else setError(refusals[stored.status ?? 0] ?? 'control.raceInfo.background.failed');
  };
  return (
    <>
      <FileButton
        icon="upload"
        accept="image/png,image/jpeg,image/webp"
        busy={isBusy}
        onPick={([file]) => void upload(file)}
      >
        {isBusy ? t('control.raceInfo.background.uploading') : label}
      </FileButton>
      {error && (
        <p className="form-note warn" role="alert">
          {t(error)}
        </p>
      )}
    </>
  );
}
