/*
 * Shows the time of one card, its position and gap, and a cell for each sector. The phase decides
 * where the time comes from: a result has its lap time, a halted lap the time it had come to, a
 * running lap the session clock less its start. The same clock fills the bar of the live sector.
 */
import type { CSSProperties } from 'react';
import { lapTimeDecimals } from '#common/domain/scene/features.ts';
import { formatLapTime } from '#common/lib/timeText.ts';
import { useSessionClock } from '../../../core/live/sessionHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { LapFigure } from '../../kit/LastLap.tsx';
import type { HotLapCard } from './callHotLaps.ts';
import { hotLapDeltaText, runClockText, sectorFill } from './hotLapTimes.ts';

interface Props {
  card: Omit<HotLapCard, 'car'>;
  /** Of a sample; null = the clock runs. */
  sampleTime: number | null;
}

/** The running clock or the lap's time, what it is worth, and how each sector went. */
export function HotLapReadout({ card, sampleTime }: Props) {
  const { phase, lapStart, lapTime, pos, delta, sectors } = card;
  const decimals = useSceneValue(lapTimeDecimals);
  const liveTime = useSessionClock(phase === 'running' && sampleTime === null);
  // A sample's time stands in for the clock, so its figures don't move.
  const now = sampleTime ?? liveTime;
  // With the sample time 1048.3 and a start at 1000 this is 48.3. It is held at 0 if the start
  // lies ahead of the clock.
  const clock = now === null || lapStart === null ? null : Math.max(0, now - lapStart);
  const time = phase === 'result' ? formatLapTime(lapTime, decimals) : null;
  // callHotLaps gives halted laps no start, so their clock is null and the stored time is needed.
  const driven = phase === 'halted' ? lapTime : clock;
  return (
    <>
      <div className="air-solid hlc-lap">
        <b className="air-big hlc-time" data-slot="lapTime">
          <LapFigure isDeleted={card.label === 'struck'}>
            {time ?? (driven === null ? '—' : runClockText(driven))}
          </LapFigure>
        </b>
        {pos !== null && (
          <b className="air-big hlc-pos" data-slot="position">
            <small>P</small>
            {pos}
          </b>
        )}
        {delta !== null && (
          <span className="air-num hlc-delta" data-slot="gap">
            {hotLapDeltaText(delta, decimals)}
          </span>
        )}
      </div>
      {sectors.length > 0 && (
        <div className="air-solid hlc-sectors">
          {sectors.map(({ sector, state, classSec }) => {
            // 48.3 s on the clock, 23.98 before this sector and a class best of 31.6 give 24.32 /
            // 31.6, about 0.77.
            const fill =
              state === 'live' && clock !== null ? sectorFill(clock, card.earlierSec, classSec) : null;
            return (
              <span key={sector} data-state={state} data-slot="sectorCell">
                S{sector + 1}
                <i style={fill === null ? undefined : ({ '--v': fill } as CSSProperties)} />
              </span>
            );
          })}
        </div>
      )}
    </>
  );
}
