/*
 * Shows the graphic as the operator sees it on the board, with its name and whether it is on, and
 * leads to the places that switch it. The draft gives id and name, the scene gives the state and
 * the bound key, and the `designs` store tells whether a version is published. The buttons open
 * pages of the control window, and all of them report through `isLost` when that fails.
 */
import { useState } from 'react';
import { CUSTOM_COMMANDS, customCommandId } from '#common/domain/control/commands.ts';
import { graphicKey } from '#common/domain/overlays/lookup.ts';
import { bindingLabelFor } from '../../../control/director/hotkeys/bindings.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { focusOverlayOnOpen, openControlPage } from '../../../core/windows/controlNavigation.ts';
import { requestHotkeyFocus } from '../../../settings/hotkeys/hotkeyFocus.ts';
import { useGraphic } from '../../graphic/builder.ts';
import { designs, versionOnAir } from '../../graphic/designs.ts';
import { useStore } from '../../state/store.ts';
import '../raceDayTexts.ts';

/** How the graphic looks on the board of the show, and what else switches it. */
export function RaceDayTile() {
  const t = useTranslate();
  const id = useGraphic((draft) => draft.id);
  const name = useGraphic((draft) => draft.raceDay?.boardName ?? draft.name);
  // Compared with `true`, so a graphic the scene has no entry for counts as off.
  const isOn = useSceneValue(({ features }) => features[graphicKey(id)] === true);
  const isPublished = useStore(designs, (all) => versionOnAir(id)(all) !== undefined);
  // Finds the first command of the graphic that has a key, with `toggle` tried before the others.
  // Command and label travel in one string, so equal results are equal by value, which two fresh
  // objects would not be.
  const bound = useSceneValue((config) => {
    const command = commandsOf(id).find((one) => bindingLabelFor(config, one) !== null);
    return command ? `${command} ${bindingLabelFor(config, command)}` : null;
  });
  // Undoes the joining above. The command ends at the first space, so its id must not hold one,
  // while the label may: `cmd Ctrl K` gives `cmd` and the rest, joined again to `Ctrl K`. With no
  // key bound the command is empty.
  const [command = '', ...key] = bound?.split(' ') ?? [];
  // Set anew by each button, so a page that opens takes away the warning of an earlier try.
  const [isLost, setLost] = useState(false);
  const state = t(`control.raceDay.tile.${isOn ? 'on' : 'off'}`);
  return (
    <>
      <div
        className={`opt-tile ${isOn ? 'on' : ''}`}
        role="img"
        aria-label={`${t('control.raceDay.tile.aria', { name })}: ${state}`}
      >
        <i />
        <b className="ui-cut">{name}</b>
        <span>{state}</span>
      </div>
      <p className="ui-section-hint">
        {t(`control.raceDay.tile.${isPublished ? 'alsoRuns' : 'unpublished'}`)}
      </p>
      <div className="opt-keys">
        <Button
          size="s"
          icon="keyboard"
          // Only then has it commands.
          disabled={!isPublished}
          onClick={() => {
            // An empty command falls back to `toggle`, the one offered for a first key. The focus
            // is requested before the page is opened, so the wish is already there when the page
            // comes up.
            requestHotkeyFocus(command || customCommandId('toggle', id));
            setLost(!openControlPage('settings', 'hotkeys'));
          }}
        >
          {bound
            ? t('control.raceDay.tile.hotkey', { key: key.join(' ') })
            : t('control.raceDay.tile.hotkeyUnset')}
        </Button>
        <Button size="s" icon="layout-grid" onClick={() => setLost(!openControlPage('help', 'controller'))}>
          {t('control.raceDay.tile.streamDeck')}
        </Button>
        {isPublished && (
          <Button
            size="s"
            icon="arrow-right"
            onClick={() => {
              // Same order as for the hotkeys: first what to focus, then the page.
              focusOverlayOnOpen(graphicKey(id));
              setLost(!openControlPage('overlays'));
            }}
          >
            {t('control.raceDay.tile.openBoard')}
          </Button>
        )}
      </div>
      {isLost && (
        <p className="opt-warn" role="alert">
          {t('control.raceDay.tile.lost')}
        </p>
      )}
    </>
  );
}

/** Most people bind the one that does both. */
const commandsOf = (id: string) =>
  ['toggle' as const, ...CUSTOM_COMMANDS.filter((kind) => kind !== 'toggle')].map((kind) =>
    customCommandId(kind, id),
  );
