/*
 * Shows or hides the race info card with one key. The hook combines the card's own flag, the
 * overlay's switch and the card's content into one state; the component only draws it, and other
 * places can use the same hook.
 */
import { isOverlayOn } from '#common/domain/scene/features.ts';
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { trackUsage } from '../../core/windows/trackUsage.ts';
import { useRaceInfoContent } from '../../overlays/graphics/info/useRaceInfoContent.ts';
import './raceCardTexts.ts';

/** Shows the card, or takes it off. One without content can only be taken off. */
export function RaceInfoKey() {
  const t = useTranslate();
  const { active, isEmpty, press } = useRaceInfoSwitch();
  return (
    <>
      <div className="form-keys">
        <Button on={active} disabled={isEmpty && !active} onClick={press}>
          {t(active ? 'control.ovf.raceInfo.hideNow' : 'control.ovf.raceInfo.show')}
        </Button>
      </div>
      <p className="form-note">
        {t(isEmpty ? 'control.ovf.raceInfo.emptyNote' : 'control.ovf.raceInfo.showNote')}
      </p>
    </>
  );
}

/** Calls the card up, and switches it on where it is off. */
export function useRaceInfoSwitch() {
  const settings = useSceneValue((config) => config.raceInfo);
  const isOn = useSceneValue((config) => isOverlayOn(config, 'race-info'));
  const { actions } = useSceneControls();
  // Null content means there is nothing to show.
  const isEmpty = useRaceInfoContent(settings, true) === null;
  // Both must hold: a card called up while its overlay is off counts as hidden, so the next press
  // shows it.
  const active = settings.active && isOn;
  const press = () => {
    // Usage is recorded only if the action reports success.
    if (actions.setRaceInfoUp(!active)) trackUsage('scene_armed', { scene: 'race-info', armed: !active });
  };
  return { active, isEmpty, press };
}
