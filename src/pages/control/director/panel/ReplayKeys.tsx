/*
 * Starts an instant replay and sets how many seconds it goes back. The key and the number field
 * share rewindSec from the scene configuration: a committed number is stored there and comes back
 * into the title and the next click, and the hotkey reads the same value. The live shot is taken
 * at the click, because the replay must start from the picture of that moment.
 */
import { getOverlayHubClient } from '../../../core/live/pageClient.ts';
import { useSceneControls } from '../../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { sendDirectorCommand } from '../../../core/server/sendDirectorCommand.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { NumberField } from '../../../core/ui/NumberField.tsx';
import { mediaStingFor } from '../../../logic/stings/stingItems.ts';
import { liveShot } from '../liveShot.ts';
import { playInstantReplay } from '../playInstantReplay.ts';
import { replayWipes } from '../replayWipes.ts';
import { Key } from './Key.tsx';

/**
 * Bounds only what is typed in the field; playInstantReplay gets the number as the configuration
 * holds it.
 */
const MAX_REWIND_SEC = 30;

export function ReplayKeys() {
  const t = useTranslate();
  const { setters } = useSceneControls();
  const { rewindSec } = useSceneValue((config) => config.media.replaySting);
  // Armed alone is not enough: without a media sting for the replay the key stays unlit and keeps
  // the plain title.
  const hasSting = useSceneValue(
    (config) => config.media.replaySting.armed && mediaStingFor(config, 'replay') !== undefined,
  );
  const title = hasSting ? 'control.director.replay.titleArmed' : 'control.director.replay.title';
  return (
    <div className="ui-group joined">
      <Key
        icon="rotate-clockwise"
        className="dir-replay"
        hotkey="director.instantReplay"
        on={hasSting}
        title={t(title, { sec: rewindSec })}
        onClick={() =>
          playInstantReplay(liveShot(getOverlayHubClient()), rewindSec, replayWipes, sendDirectorCommand)
        }
      >
        <span className="ui-cut">{t('control.director.replay')}</span>
      </Key>
      <NumberField
        label={t('control.director.replayRewind.title')}
        className="dir-rewind"
        value={rewindSec}
        min={0}
        max={MAX_REWIND_SEC}
        unit="s"
        onCommit={(seconds) => setters.setMedia({ replaySting: { rewindSec: seconds } })}
      />
    </div>
  );
}
