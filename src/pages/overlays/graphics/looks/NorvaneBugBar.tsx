/*
 * Shows the state of the broadcast in one strip: logo, series, round, lap or clock, and whether
 * the picture is live or a replay. The session, the director and the standings are read from live
 * topics, the series and the countdown mode from the scene, and useCardParts decides which pieces
 * appear. StatusPlace positions the strip, while the frame for replays stands outside it. BugLap
 * picks between a lap count, a clock and a closing word from what lapClock returns.
 */
import './norvaneBugBar.css';
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import { finishSeen } from '#common/race/raceStates.ts';
import { isTimedFinalLap } from '#common/race/timedFinalLap.ts';
import { EMPTY_ATTRIBUTE } from '../../../core/frame/overlayContent.ts';
import { useTopic, useTopicPayload } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { lapClock } from '../../kit/norvane/lapClock.ts';
import { nvLogoUrl } from '../../kit/norvane/nvPictures.ts';
import { SeriesMark } from '../../kit/norvane/SeriesMark.tsx';
import { useCardParts } from '../../kit/norvane/useCardParts.ts';
import { useRoundTitle } from '../../kit/norvane/useRoundTitle.ts';
import { StatusPlace } from './StatusPlace.tsx';

/** The series, its round and the lap; a red frame round the picture marks replays. The words of this league are fixed. */
export function NorvaneBugBar() {
  const session = useTopicPayload('session');
  const series = useSceneValue((config) => config.norvaneSeries);
  const replay = useTopic('director', (director) => director.replay.state);
  // Being a hook, it can't wait for the session; 0 and '' stand in until there is one.
  const round = useRoundTitle(session?.trackId ?? 0, session?.trackName ?? '');
  const has = useCardParts('bugBar');
  // Without data from the director the state is undefined, which counts neither as a replay nor as
  // live, so no badge shows. Switching the replay part off clears the frame, the badge and
  // data-replay together.
  const inReplay = replay !== undefined && replay !== 'live' && has('replay');
  return (
    <>
      {/* As large as the picture, and no part of the bar where its place or its size is asked. */}
      {has('replay') && (
        <div className="nv-frame" data-lit={inReplay ? '' : undefined} {...{ [EMPTY_ATTRIBUTE]: '' }} />
      )}
      <StatusPlace themeId="norvane">
        <div className="air-card air-solid nv-bug" data-replay={inReplay ? '' : undefined} data-slot="strip">
          {has('logo') && <img src={nvLogoUrl()} alt="Norvane" draggable={false} />}
          {has('series') && <SeriesMark series={series} as="b" className="nv-bug-series" />}
          {has('event') && round && <span data-slot="sessionName">{round}</span>}
          <i />
          {inReplay && (
            <b className="nv-bug-replay">
              <svg viewBox="0 0 20 12" width="20" height="12" aria-hidden="true">
                <path fill="currentColor" d="M10 0v12L0 6zM20 0v12L10 6z" />
              </svg>
              NORVANE REPLAY
            </b>
          )}
          {has('lap') && session && <BugLap session={session} />}
          {has('live') && replay === 'live' && <b className="nv-bug-live">LIVE</b>}
        </div>
      </StatusPlace>
    </>
  );
}

/**
 * Mounted only once there is a session, so lapClock needs no case for a missing one.
 */
function BugLap({ session }: { session: SessionPayload }) {
  // Looks for place 1 in the whole field, not in a class. It is undefined while nobody holds that
  // place, and goes to lapClock as null.
  const leadersLap = useTopic('standings', ({ cars }) => cars.find(({ position }) => position === 1)?.lap);
  const mode = useSceneValue((config) => config.sessionCountdownMode);
  const someFinished = useTopic('standings', ({ cars }) => finishSeen(cars));
  const { lap, laps, clock, over } = lapClock(session, leadersLap ?? null, mode, someFinished);
  // Compared with null so that a lap 0 would still be shown. Lap 9 with laps 16 reads "LAP 9/16";
  // with laps null it reads "LAP 9".
  if (lap !== null) {
    return (
      <span className="nv-bug-lap">
        LAP <b data-slot="lapValue">{lap}</b>
        {laps !== null && <span data-slot="lapTotal">/{laps}</span>}
      </span>
    );
  }
  // Neither a lap, a clock nor an ending to tell: the strip goes without this piece. An ending
  // alone is enough to carry on.
  if (clock === null && !over) return null;
  // The clock would stand at 0:00 for a whole lap.
  const [label, text] = isTimedFinalLap(session) ? ['FINAL', 'LAP'] : ['TIME', clock];
  // An ending wins over the clock and the final lap: its word takes the place of the label, and
  // OVER that of the time.
  return (
    <span className="nv-bug-lap">
      {over ?? label} <b data-slot="clock">{over ? 'OVER' : text}</b>
    </span>
  );
}
