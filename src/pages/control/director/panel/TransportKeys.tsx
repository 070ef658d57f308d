/*
 * Draws the row of keys that winds, plays and pauses the replay and goes back to live. What the
 * simulator is doing comes in through useReplay, and each render works out from it which keys are
 * lit and which speed the next press asks for. Most keys hand a command and its params to Key; the
 * live key has a click handler of its own instead, because goLive must also be told whether the
 * sting for the way back is armed.
 */
import { clockText } from '#common/lib/timeText.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Group } from '../../../core/ui/Group.tsx';
import { goLive } from '../goLive.ts';
import { shuttleSpeed } from '../replaySpeed.ts';
import { Key } from './Key.tsx';
import { useReplay } from './useReplay.ts';

export function TransportKeys() {
  const t = useTranslate();
  const { state, speed, behindSec } = useReplay();
  const hasWipe = useSceneValue((config) => config.media.liveSting.armed);
  // Live counts as playing here, so in live neither play nor pause is lit: play needs the state
  // 'playing' itself.
  const isPlaying = state !== 'paused';
  // False in live, which React draws as nothing and which also picks the plain class and title of
  // the live key.
  const behind = state !== 'live' && clockText(behindSec);
  const times = (factor: number) => <span>{Math.round(factor)}×</span>;
  // Rewinding is a negative speed, so the sign is turned before shuttleSpeed and back after it:
  // from 1 the rewind key sends -2, from -4 it sends -8, and at -16 it stays there. A change of
  // direction starts again at 2.
  return (
    <Group joined label={t('control.director.tile.transport')}>
      <Key
        command="jump"
        hotkey="director.sessionStart"
        params={{ time: 0 }}
        icon="player-skip-back"
        className="dir-start"
        title={t('control.director.start')}
        aria-label={t('control.director.start')}
      >
        <span className="ui-cut">{t('control.director.start')}</span>
      </Key>
      <Key
        command="speed"
        params={{ v: -shuttleSpeed(-speed) }}
        hotkey="director.rewind"
        icon="player-track-prev"
        on={speed < 0}
        title={t('control.director.rewind.title')}
        aria-label={t('control.director.rewind.title')}
      >
        {speed < 0 && times(-speed)}
      </Key>
      <Key
        command="play"
        hotkey="director.playPause"
        icon="player-play"
        on={state === 'playing'}
        title={t('control.director.play.title')}
        aria-label={t('control.director.play.title')}
      />
      <Key
        command="pause"
        hotkey="director.playPause"
        icon="player-pause"
        on={!isPlaying}
        title={t('control.director.pause.title')}
        aria-label={t('control.director.pause.title')}
      />
      <Key
        command="speed"
        params={{ v: shuttleSpeed(speed) }}
        hotkey="director.fastForward"
        icon="player-track-next"
        on={speed > 1}
        title={t('control.director.fastForward.title')}
        aria-label={t('control.director.fastForward.title')}
      >
        {speed > 1 && times(speed)}
      </Key>
      <Key
        iconEnd="player-skip-forward"
        className={behind ? 'dir-live behind' : 'dir-live'}
        hotkey="director.goLive"
        title={
          behind ? t('control.director.live.behind', { time: behind }) : t('control.director.live.title')
        }
        onClick={() => goLive(hasWipe)}
      >
        <span className="ui-cut">
          {t('control.director.live')}
          {behind && <b> −{behind}</b>}
        </span>
      </Key>
    </Group>
  );
}
