/*
 * Narrows the shared hotkeys editor to a fixed set of command ids, and adds a second card with a
 * note on the deck. To offer another command here, its id has to be added to the set.
 */
import type { CommandDef } from '#common/domain/control/commands.ts';
import { useTranslate } from '../../../../core/texts/useTranslate.ts';
import { HotkeysEditor } from '../../../../settings/hotkeys/HotkeysEditor.tsx';
import { StudioCard } from '../../StudioCard.tsx';
import '../sectionTexts.ts';

/** What the race deck does, from the keyboard. */
const deckCommands: ReadonlySet<string> = new Set([
  ...['overlays.boardTakeoverFire', 'overlays.driverCardVideoFire'],
  ...['pylon.dockNext', 'pylon.dockClear', 'pylon.stageResults'],
  ...['pylon.classAll', 'pylon.classTop3', 'pylon.classFollowed', 'pylon.classNext'],
  'strategy.fireStayedOut',
  ...['overlay.toggle.leaderboard', 'overlay.toggle.booth-cams'],
  ...['overlay.toggle.driver-cam-card', 'overlay.toggle.driver-cam-card-2', 'overlay.toggle.driver-cam-wall'],
]);
/**
 * Compares whole ids, not beginnings: `overlay.toggle.driver-cam-card-2` passes because it is
 * listed itself, not because `overlay.toggle.driver-cam-card` is. It stands outside the component,
 * so the editor gets the same function at each render.
 */
const isOfDeck = ({ id }: CommandDef) => deckCommands.has(id);

export function Hotkeys() {
  const t = useTranslate();
  return (
    <>
      <StudioCard textKey="control.jask.controls.hotkeys" settings="hotkeys" wide>
        <HotkeysEditor filter={isOfDeck} />
        <p className="jask-small">{t('control.jask.controls.wipesNote')}</p>
      </StudioCard>
      <StudioCard textKey="control.jask.controls.deck" guide="controller">
        <p className="jask-small">{t('control.jask.controls.deckNote')}</p>
      </StudioCard>
    </>
  );
}
