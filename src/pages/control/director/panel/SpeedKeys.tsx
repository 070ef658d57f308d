/*
 * Draws one key for each replay speed and lights the one in use. While the picture is live, the
 * key for speed 1 gives way to one that calls goLive; the others send their speed through Key.
 * Each speed key also names its hotkey, with the point replaced: a step of 0.5 gives
 * director.speedPreset.0_5.
 */
import { replaySpeedArgs, replaySpeedSteps } from '#common/domain/control/directorActions.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Group } from '../../../core/ui/Group.tsx';
import { goLive } from '../goLive.ts';
import { replaySpeedSegment } from '../replaySpeed.ts';
import { Key } from './Key.tsx';
import { useReplay } from './useReplay.ts';

export function SpeedKeys() {
  const t = useTranslate();
  const { state, speed } = useReplay();
  // Passed on to goLive, which the hotkey calls with the same setting.
  const hasWipe = useSceneValue((config) => config.media.liveSting.armed);
  // Compared with the index in replaySpeedSteps, not with the speed itself; a value that matches
  // no index lights no key.
  const segment = replaySpeedSegment(state === 'playing', speed);
  return (
    <Group joined label={t('control.director.tile.speed')}>
      {replaySpeedSteps.map((step, index) =>
        step === 1 && state === 'live' ? (
          <Key key={step} on title={t('control.director.liveSlot.title')} onClick={() => goLive(hasWipe)}>
            {t('control.director.liveSlot')}
          </Key>
        ) : (
          <Key
            key={step}
            command="speed"
            hotkey={`director.speedPreset.${String(step).replace('.', '_')}`}
            params={replaySpeedArgs(step)}
            on={segment === index}
            title={t('control.director.playAtSpeed.title', { s: step })}
          >
            ×{step}
          </Key>
        ),
      )}
    </Group>
  );
}
