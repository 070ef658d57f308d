import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';

interface Props {
  /** Null where the replay doesn't have it. */
  onShow: (() => void) | null;
  /** Null while no clip can be saved. */
  onClip: (() => void) | null;
}

/** Shows a moment again, or makes a clip of it. */
export function ClipKeys({ onShow, onClip }: Props) {
  const t = useTranslate();
  return (
    <>
      <Button
        kind="quiet"
        size="s"
        icon="rotate-clockwise"
        label={t('control.clips.jumpTitle')}
        disabled={!onShow}
        onClick={() => onShow?.()}
      />
      <Button
        kind="quiet"
        size="s"
        icon="movie"
        label={t('control.clips.clipTitle')}
        disabled={!onClip}
        onClick={() => onClip?.()}
      />
    </>
  );
}
