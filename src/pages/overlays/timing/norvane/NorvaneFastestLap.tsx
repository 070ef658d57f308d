/*
 * Draws the foot of the tower with the fastest lap and who drove it. The time comes from the live
 * data, while the name comes from the holder's car after the session's driver bests have been
 * applied to it, so the two can change apart from each other.
 */
import equal from 'fast-deep-equal';
import type { CSSProperties } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { DriverBest } from '#common/domain/live/simState.ts';
import { withBestLapDriver } from '#common/race/bestLapDriver.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { fastestLapSec } from '../../../logic/tower/popoutFire.ts';
import { NvStopwatchIcon } from '../../kit/norvane/NvIcons.tsx';
import { nvLapText, splitNvName } from '../../kit/norvane/nvText.ts';
import { useNameRuler } from '../../kit/useNameInRoom.ts';

/**
 * One constant list, so that a session without bests doesn't bring a new array with every render.
 */
const noBests: readonly DriverBest[] = [];

/** The fastest lap of the session, under the rows. */
export function NorvaneFastestLap({ car: holder }: { car: StandingsCar }) {
  // 0 stands for no lap yet and hides the time.
  const sec = useTopic('liveData', fastestLapSec) ?? 0;
  const driverBests = useTopic('session', (session) => session.driverBests, equal) ?? noBests;
  const car = withBestLapDriver(holder, driverBests);
  const { first, last } = splitNvName(car.driverName);
  const wide = useNameRuler('norvane');
  return (
    <footer className="air-head twA-foot">
      <NvStopwatchIcon />
      <div>
        <small>FASTEST LAP</small>
        <span
          className="air-name twA-holder"
          style={{ '--len': wide(`${first} ${last}`.trim()) } as CSSProperties}
        >
          {first && <i>{first} </i>}
          <b>{last}</b>
        </span>
      </div>
      {sec > 0 && <b className="nv-tm">{nvLapText(sec)}</b>}
    </footer>
  );
}
