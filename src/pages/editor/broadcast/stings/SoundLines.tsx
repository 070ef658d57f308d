/*
 * Lets the operator upload, hear, level and remove the sound of a sting. The sound itself belongs
 * to the parent and changes only through onChange; kept here are just the busy flag, the last
 * upload error and the means to stop a running playback.
 */
import { useEffect, useRef, useState } from 'react';
import type { TakeoverPreset } from '#common/domain/scene/stings/presets.ts';
import { uploadSound } from '../../../core/server/uploads.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { FileButton } from '../../../core/ui/FileButton.tsx';
import { Line } from '../../../core/ui/Line.tsx';
import { Message } from '../../../core/ui/Message.tsx';
import { Slider } from '../../../core/ui/Slider.tsx';
import { playStingSound } from '../../../overlays/program/stings/pictures/stingSound.ts';

type Sound = NonNullable<TakeoverPreset['sound']>;
/**
 * Used when there was no sound before; 0.8 is shown as 80 %.
 */
const FIRST_VOLUME = 0.8;

interface Props {
  sound: Sound | undefined;
  onChange: (sound: Sound | undefined) => void;
}

/** What is heard with the sting. */
export function SoundLines({ sound, onChange }: Props) {
  const t = useTranslate();
  const [isBusy, setBusy] = useState(false);
  const [error, setError] = useState<string | null>(null);
  // Holds what playStingSound returned last, and does nothing until the first play. A ref fits,
  // since changing it needs no new render.
  const silence = useRef(() => {});
  // The ref is read at unmount and not when the effect is set up, so the latest playback is the
  // one that stops.
  useEffect(() => () => silence.current(), []);
  // The old error goes first, so a retry starts with no message. Replacing a sound keeps its
  // volume, and a failed upload leaves the present sound in place.
  const take = async (file: File) => {
    setError(null);
    setBusy(true);
    const answer = await uploadSound(file, t);
    setBusy(false);
    if (answer.ok) onChange({ src: answer.url, volume: sound?.volume ?? FIRST_VOLUME });
    else setError(answer.error);
  };
  return (
    <>
      <Line size="s" label={t('control.studio.stings.sound')}>
        <FileButton icon="upload" accept="audio/*" busy={isBusy} onPick={([file]) => void take(file)}>
          {t('control.studio.stings.soundUpload')}
        </FileButton>
      </Line>
      {sound ? (
        <Line size="s" label={t('control.studio.stings.volume')}>
          <Slider
            min={0}
            max={1}
            step={0.05}
            value={sound.volume}
            format={(volume) => `${Math.round(volume * 100)}\u202f%`}
            onCommit={(volume) => onChange({ ...sound, volume })}
          />
          <Button
            kind="quiet"
            size="s"
            icon="player-play"
            label={t('control.studio.stings.soundPlay')}
            onClick={() => {
              // Stops the previous playback before the next begins, so that repeated clicks do not
              // sound over each other.
              silence.current();
              silence.current = playStingSound(sound);
            }}
          />
          <Button
            kind="quiet"
            size="s"
            icon="trash"
            label={t('control.studio.stings.soundRemove')}
            onClick={() => onChange(undefined)}
          />
        </Line>
      ) : (
        <p className="ui-section-hint">{t('control.studio.stings.soundNone')}</p>
      )}
      {error && <Message>{error}</Message>}
    </>
  );
}
