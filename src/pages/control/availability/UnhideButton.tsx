import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import './reasons.ts';

interface Props {
  overlayKey: string;
  label: string;
  className?: string;
}

/** Lets viewers see an overlay that its layout hides. */
export function UnhideButton({ overlayKey, label, className }: Props) {
  const t = useTranslate();
  const { setters } = useSceneControls();
  return (
    <Button
      size="s"
      icon="eye"
      className={className}
      aria-label={t('control.layoutHidden.unhideAria', { label })}
      title={t('control.layoutHidden.title', { label })}
      onClick={(event) => {
        // The row under it has a press of its own.
        event.stopPropagation();
        setters.setLayout(overlayKey, { hidden: undefined });
      }}
    >
      {t('control.layoutHidden.unhide')}
    </Button>
  );
}
