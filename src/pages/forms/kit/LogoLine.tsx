/*
 * Turns a picked image file into a PNG string within the given limits and reports it through
 * `onChange`, or reports null when the logo is removed. The component keeps only the error text
 * itself; the logo comes in as `url`, so the parent has to store what it hears.
 */
import { useState } from 'react';
import { resolveMediaPath } from '../../core/server/serverAddress.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { FileButton } from '../../core/ui/FileButton.tsx';
import { Line } from '../../core/ui/Line.tsx';
import { useFileReading } from '../../core/ui/useFileReading.ts';
import { logoToPng } from './logoToPng.ts';
import { refusedLogoText } from './refusedLogoText.ts';
import './kitTexts.ts';
import './form.css';

interface Props {
  label: string;
  tip?: string;
  url: string | null | undefined;
  limits: Parameters<typeof logoToPng>[1];
  /** The place that it is read for, which several pages may show. */
  place: string;
  onChange: (url: string | null) => void;
}

/** A logo from a file, and the way back to none. */
export function LogoLine({ label, tip, url, limits, place, onChange }: Props) {
  const t = useTranslate();
  const { isReading, read, stop } = useFileReading(place);
  const [error, setError] = useState<string | null>(null);
  const upload = async (file: File) => {
    // Clears the message of an earlier try, which would otherwise stand beside a logo that went
    // through.
    setError(null);
    // Turns down other files before any reading starts, since `accept` is only a hint to the file
    // dialog.
    if (!file.type.startsWith('image/')) return setError(t('control.pylon.sponsor.errType'));
    try {
      const logo = await read(logoToPng(file, limits));
      // Compares the length of the finished string, not the size of the picked file. A logo that
      // is too long is not reported, so the former one stays.
      if (logo.length > limits.maxBytes) setError(t('control.pylon.sponsor.errSize'));
      else onChange(logo);
    } catch (refusal) {
      // Where `refusedLogoText` has no words for the failure, the file is called one of the wrong
      // type.
      setError(refusedLogoText(t, refusal) ?? t('control.pylon.sponsor.errType'));
    }
  };
  return (
    <>
      <Line label={label} tip={tip}>
        {url && <img className="form-logo" src={resolveMediaPath(url)} alt="" />}
        <FileButton icon="upload" accept="image/*" busy={isReading} onPick={([file]) => void upload(file)}>
          {t('control.pylon.sponsor.upload')}
        </FileButton>
        {(url || isReading) && (
          <Button
            kind="quiet"
            icon="x"
            label={t('control.pylon.sponsor.remove')}
            onClick={() => {
              // The button also shows during a reading, when there may be no logo yet, so the
              // reading is stopped before null is reported.
              stop();
              onChange(null);
            }}
          />
        )}
      </Line>
      {error && (
        <p className="form-note warn" role="alert">
          {error}
        </p>
      )}
    </>
  );
}
