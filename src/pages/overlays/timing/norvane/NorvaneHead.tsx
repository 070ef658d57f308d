/*
 * Draws the head of the tower: the series, the round and a counter of laps or time. The session
 * and the leader come in from the parent, and isOn decides which of the three parts are drawn. The
 * counter leaves the choice between laps and clock to lapClock and words what it returns.
 */
import type { SessionPayload, StandingsCar } from '#common/domain/live/payloads.ts';
import type { NorvaneCardPart } from '#common/domain/scene/norvane/cards.ts';
import { finishSeen } from '#common/race/raceStates.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { lapClock } from '../../kit/norvane/lapClock.ts';
import { NvTopoRings } from '../../kit/norvane/NvTopoRings.tsx';
import { SeriesMark } from '../../kit/norvane/SeriesMark.tsx';
import { useRoundTitle } from '../../kit/norvane/useRoundTitle.ts';

interface Props {
  session: SessionPayload;
  /**
   * Undefined when there is no leading car; lapClock then gets null for the lap.
   */
  leader: StandingsCar | undefined;
  /** The last lap is on. */
  isFinal: boolean;
  isOn: (part: NorvaneCardPart<'tower'>) => boolean;
}

/** Room for the series, in letters at its full size. */
const SERIES_FIT = { chars: 11, px: 36 };

export function NorvaneHead({ session, leader, isFinal, isOn }: Props) {
  const series = useSceneValue((config) => config.norvaneSeries);
  const round = useRoundTitle(session.trackId, session.trackName);
  return (
    <header className="air-head twA-head" data-slot="header">
      <svg className="twA-land" viewBox="0 0 360 230" preserveAspectRatio="xMaxYMid slice" aria-hidden="true">
        <NvTopoRings cx={220} cy={120} n={12} step={13} seed={2.1} sx={1.45} w={1.5} opacity={0.95} />
      </svg>
      <i className="slash" />
      <div className="twA-event">
        {isOn('series') && <SeriesMark series={series} as="b" className="twA-series" fit={SERIES_FIT} />}
        {isOn('event') && (
          <span className="twA-sub" data-slot="headerTitle">
            {round}
          </span>
        )}
      </div>
      {isOn('lap') && <Lap session={session} leader={leader} isFinal={isFinal} />}
    </header>
  );
}

/**
 * A lap takes precedence over the clock, and the clock is shown when lap is null. Once over is
 * set, it becomes the small label above the word OVER. On the final lap the total replaces the
 * counted lap: with 20 laps it reads 20/20, whatever lap says.
 */
function Lap({ session, leader, isFinal }: Omit<Props, 'isOn'>) {
  const mode = useSceneValue((config) => config.sessionCountdownMode);
  // Looks at all the cars, not just the leader, for one that has finished.
  const someFinished = useTopic('standings', ({ cars }) => finishSeen(cars));
  const { lap, laps, clock, over } = lapClock(session, leader?.lap ?? null, mode, someFinished);
  // With no lap, no clock and no end to tell, the whole box is left out instead of standing empty.
  if (lap === null && clock === null && !over) return null;
  return (
    <div className="twA-lap" data-slot="progress">
      <small>{lap === null ? (over ?? 'TIME') : 'LAP'}</small>
      {lap === null ? (
        <b>{over ? 'OVER' : clock}</b>
      ) : (
        <>
          <b data-slot="lapValue">{isFinal && laps !== null ? laps : lap}</b>
          {laps !== null && <span data-slot="lapTotal">/{laps}</span>}
        </>
      )}
    </div>
  );
}
