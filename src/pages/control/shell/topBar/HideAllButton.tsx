/*
 * Draws one toggle whose state lives in the scene config and not in the component. A click writes
 * the opposite of overlaysHidden through the scene actions, and the config then brings the new
 * value back to change the label, the tip and the look of the button.
 */
import { useSceneControls } from '../../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { tipWithKey } from '../../director/hotkeys/bindings.ts';
import '../shellTexts.ts';

/** Keeps all graphics from the viewers at once, and brings them back as they were. */
export function HideAllButton() {
  const t = useTranslate();
  const { actions } = useSceneControls();
  const isHidden = useSceneValue((config) => config.overlaysHidden);
  const label = t(isHidden ? 'control.top.showAll' : 'control.top.hideAll');
  // The tip is built inside the selector because tipWithKey needs the config besides the label.
  const tip = useSceneValue((config) => tipWithKey(label, config, 'overlays.blackout'));
  return (
    <Button
      size="l"
      icon="octagon"
      className="cp-hide-all"
      on={isHidden}
      aria-label={label}
      title={tip}
      onClick={() => actions.setOverlaysHidden(!isHidden)}
    >
      {t(isHidden ? 'control.top.showAllShort' : 'control.top.hideAllShort')}
    </Button>
  );
}
