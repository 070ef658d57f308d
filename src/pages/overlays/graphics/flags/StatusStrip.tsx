import './statusStrip.css';
import './flagTexts.ts';
import equal from 'fast-deep-equal';
import { type CSSProperties, useState } from 'react';
import type { SimFlag } from '../../../../common/domain/enums.ts';
import { finishSeen } from '../../../../common/race/raceTests.ts';
import { lazyPage } from '../../../core/lib/lazyPage.ts';
import { useOverlayThemeId } from '../../../core/lib/useOverlayThemeId.ts';
import { useTimedFinalLap } from '../../../core/lib/useTimedFinalLap.ts';
import { useTranslate } from '../../../core/lib/useTranslate.ts';
import { useTopic, useTopicPayload } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneConfig.ts';
import { useRaceFlag } from '../kit/useRaceFlag.ts';
import { type DialMemory, type DialSession, stepDial } from './dialShare.ts';
import { metaOf, type StatusCells, statusCells, weatherLine } from './statusCells.ts';
import { statusLooks } from './statusLooks.ts';
import { statusStyles } from './statusStyles.tsx';

/** The flag, the clock and what else a viewer asks who has just switched on. */
export function StatusStrip() {
  const t = useTranslate();
  const themeId = useOverlayThemeId('status');
  const session = useTopicPayload('session');
  const flag = useTopic('liveData', (live) => live.flag) ?? 'none';
  const hasFinished = useTopic('standings', ({ cars }) => finishSeen(cars)) ?? false;
  const settings = useSceneValue(
    (config) => ({
      shows: config.statusStrip,
      imperial: config.units === 'imperial',
      mode: config.sessionCountdownMode,
      lapsToGoFrom: config.sessionLapsToGoFrom,
    }),
    equal,
  );
  const timedFinalLap = useTimedFinalLap(session);
  const dial = useDial(session);
  const raceFlag = useRaceFlag();

  const cells = statusCells(
    { ...settings, session, flag: shownFlag(flag, themeId), timedFinalLap, finishSeen: hasFinished },
    t,
  );
  const { style, sizePct } = settings.shows;
  const size = sizePct === 100 ? undefined : ({ '--size': sizePct / 100 } as CSSProperties);
  const look = statusLooks[themeId];
  if (look) {
    const Look = lazyPage(look);
    return <Look cells={cells} style={size} />;
  }
  const Drawing = statusStyles[style] ?? statusStyles.classic;
  return (
    <div
      className="status"
      style={{ ...size, '--flag': cells.color, '--len': lengthOf(cells), '--dial': dial } as CSSProperties}
      data-style={style}
      data-flag={cells.flag}
      data-race-flag={raceFlag}
    >
      <Drawing cells={cells} />
    </div>
  );
}

/** On this league's scoreboard a green track is the normal state, and no news. */
function shownFlag(flag: SimFlag, themeId: string): SimFlag {
  return themeId === 'zeb' && flag === 'green' ? 'none' : flag;
}

function useDial(session: DialSession | null): number {
  const [memory, setMemory] = useState<DialMemory | null>(null);
  const step = stepDial(memory, session);
  if (step.memory !== memory) setMemory(step.memory);
  return step.share;
}

/** Letters in all, by which a full strip gets narrower. */
function lengthOf(cells: StatusCells): number {
  const texts = [cells.label, cells.timeMain ?? '', cells.timeSub, weatherLine(cells), ...metaOf(cells)];
  return texts.join('  ').length;
}
