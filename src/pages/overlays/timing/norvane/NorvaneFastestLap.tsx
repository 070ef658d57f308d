import equal from 'fast-deep-equal';
import type { CSSProperties } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { DriverBest } from '#common/domain/live/simState.ts';
import { withBestLapDriver } from '#common/race/bestLapDriver.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { fastestLapSec } from '../../../logic/tower/popoutFire.ts';
import { NvStopwatchIcon } from '../../kit/norvane/NvIcons.tsx';
import { nvLapText, nvNameLength, splitNvName } from '../../kit/norvane/nvText.ts';

const noBests: readonly DriverBest[] = [];

/** The fastest lap of the session, under the rows. */
export function NorvaneFastestLap({ car: holder }: { car: StandingsCar }) {
  const sec = useTopic('liveData', fastestLapSec) ?? 0;
  const driverBests = useTopic('session', (session) => session.driverBests, equal) ?? noBests;
  const car = withBestLapDriver(holder, driverBests);
  const name = splitNvName(car.driverName);
  return (
    <footer className="air-head twA-foot">
      <NvStopwatchIcon />
      <div>
        <small>FASTEST LAP</small>
        <span
          className="air-name twA-holder"
          style={{ '--len': nvNameLength(car.driverName) } as CSSProperties}
        >
          {name.first && <i>{name.first} </i>}
          <b>{name.last}</b>
        </span>
      </div>
      {sec > 0 && <b className="nv-tm">{nvLapText(sec)}</b>}
    </footer>
  );
}
