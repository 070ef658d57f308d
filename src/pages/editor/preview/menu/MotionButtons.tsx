/*
 * Two buttons write to the settings that the previews share: one raises the replay count and ends
 * the exit, the other switches the exit on or off.
 */
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { changePreview, previewSettings, usePreviewSettings } from '../settings.ts';
import './menuTexts.ts';

/** Plays how the graphics of all previews come in, or leave. */
export function MotionButtons() {
  const t = useTranslate();
  // Only this value is subscribed to; the count is read at the press, so quick presses each add
  // one.
  const showsExit = usePreviewSettings((settings) => settings.showsExit);
  return (
    <div className="pv-menu-row">
      <Button
        size="s"
        icon="reload"
        title={t('control.builder.motion.replayTitle')}
        onClick={() => changePreview({ replays: previewSettings.get().replays + 1, showsExit: false })}
      >
        {t('control.builder.motion.replay')}
      </Button>
      <Button
        size="s"
        on={showsExit}
        title={t('control.te.preview.exitTitle')}
        onClick={() => changePreview({ showsExit: !showsExit })}
      >
        {t('control.te.preview.exit')}
      </Button>
    </div>
  );
}
