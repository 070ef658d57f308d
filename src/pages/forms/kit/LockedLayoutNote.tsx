/*
 * Shows a note with an unlock button for as long as the scene config says that the layout is
 * locked. The button only sets the flag to false; the note then goes away because it reads that
 * same flag from the config.
 */
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Banner } from '../../core/ui/Banner.tsx';
import { Button } from '../../core/ui/Button.tsx';
import './kitTexts.ts';

/** Why nothing can be changed here; nothing while the layout isn't locked. */
export function LockedLayoutNote() {
  const t = useTranslate();
  const { setLayoutLocked } = useSceneControls().setters;
  const isLocked = useSceneValue((config) => config.layoutLocked);
  if (!isLocked) return null;
  return (
    <Banner
      level="note"
      fact={t('control.ovf.locked')}
      actions={
        <Button size="s" onClick={() => setLayoutLocked(false)}>
          {t('control.ovf.unlock')}
        </Button>
      }
    />
  );
}
