import equal from 'fast-deep-equal';
import { use, useMemo } from 'react';
import type { BoundValue } from '#common/domain/data/binding.ts';
import type { LiveDataPayload, StandingsCar } from '#common/domain/live/payloads.ts';
import { lapTimeDecimals } from '#common/domain/scene/features.ts';
import { formatLapTime } from '#common/lib/timeText.ts';
import { fastestLapHolder } from '#common/race/cardContent.ts';
import { carByIdx } from '#common/race/carTables.ts';
import type { FastestLapEvent } from '#common/race/stepFastestLap.ts';
import { useOverlayName } from '../../../../core/drivers/useOverlayName.ts';
import { demoDataOn } from '../../../../core/live/demoSwitch.ts';
import { LiveDataOverrideContext } from '../../../../core/live/LiveDataOverrideContext.ts';
import { useTopic } from '../../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../../core/scene/useSceneValue.ts';
import { useFastestLapEvents } from '../../../../logic/race/fastestLapTracker.ts';
import {
  type FastestSectorEvent,
  useFastestSectorEvents,
} from '../../../../logic/race/fastestSectorTracker.ts';
import { AlwaysShowContext, DerivedValuesContext, EventBurstsContext } from '../../contexts.ts';
import { ManualFiresContext } from '../../ManualFiresContext.ts';
import type { SurroundingProps } from '../../surroundings.ts';
import { useDerived } from './useDerived.ts';

/** More than come within one reading of a trigger. */
const MAX_BURST = 8;

type AnyEvent = Pick<
  FastestLapEvent,
  'id' | 'timeSec' | 'className' | 'classColor' | 'carNumber' | 'driverName' | 'team'
>;
type Values = Readonly<Record<string, BoundValue>>;

/** The newest fastest lap and sector, and for triggers the last few: several may come at once. */
export function FastestEvents({ def, children }: SurroundingProps) {
  const laps = useFastestLapEvents();
  const sectors = useFastestSectorEvents();
  const { lap: heldLap, sector: sampleSector } = useSampleEvents(laps);
  const decimals = useSceneValue(lapTimeDecimals);
  const lapName = useOverlayName('fastest-lap');
  const sectorName = useOverlayName('fastest-sector');

  const { newest, bursts } = useMemo(() => {
    // The prefix makes the names: "fastestLapEvent" gives `fastestLapEventId`,
    // `fastestLapEventTime` and so on. All names are there even without an event, with 0 as the id
    // and null for the rest.
    const common = (prefix: string, event: AnyEvent | undefined, nameOf: typeof lapName): Values => ({
      [`${prefix}Id`]: event?.id ?? 0,
      [`${prefix}Time`]: event ? formatLapTime(event.timeSec, decimals) : null,
      [`${prefix}ClassName`]: event?.className ?? null,
      [`${prefix}ClassColor`]: event?.classColor ?? null,
      [`${prefix}CarNumber`]: event?.carNumber ?? null,
      [`${prefix}Driver`]: event ? nameOf(event) : null,
    });
    const ofLap = (event?: AnyEvent) => common('fastestLapEvent', event, lapName);
    // Sectors are counted from 0 in events and from 1 on screen: `sectorNum` 0 is shown as 1.
    const ofSector = (event?: FastestSectorEvent) => ({
      ...common('fastestSectorEvent', event, sectorName),
      fastestSectorEventNum: event ? event.sectorNum + 1 : null,
    });
    // The order of preference differs. A held lap goes before the newest event, but a sample
    // sector is used only while there is no real one. Bursts take neither, so they hold nothing
    // but tracked events.
    return {
      newest: { ...ofLap(heldLap ?? laps[0]), ...ofSector(sectors[0] ?? sampleSector) },
      bursts: {
        fastestLapEventId: burstOf(laps, ofLap),
        fastestSectorEventId: burstOf(sectors, ofSector),
      },
    };
  }, [laps, sectors, heldLap, sampleSector, decimals, lapName, sectorName]);
  return (
    <DerivedValuesContext value={useDerived(def, newest)}>
      <EventBurstsContext value={bursts}>{children}</EventBurstsContext>
    </DerivedValuesContext>
  );
}

/** The oldest first. */
function burstOf<Event extends { id: number }>(events: readonly Event[], valuesOf: (event: Event) => Values) {
  // Events come newest first, so the cut has to precede the reversal. Of the ids 10 down to 1, the
  // slice keeps 10 to 3 and the result runs from 3 to 10; the other way round, the newest two
  // would be lost.
  return events
    .slice(0, MAX_BURST)
    .reverse()
    .map((event) => ({ id: event.id, values: valuesOf(event) }));
}

/**
 * The best that there is, for a card that is up though nobody drives a faster lap: in a preview, or because the operator
 * holds it up.
 */
function useSampleEvents(laps: readonly FastestLapEvent[]): {
  readonly lap?: AnyEvent;
  readonly sector?: FastestSectorEvent;
} {
  // A context that isn't null is enough here, even if nothing has been fired in it yet.
  const isHeldUp = use(AlwaysShowContext) || use(ManualFiresContext) !== null;
  const isSample = isHeldUp || use(LiveDataOverrideContext) !== null || demoDataOn();
  const best = useTopic('liveData', ({ fastestSector }) => fastestSector, Object.is, isSample);
  const cars = useTopic('standings', (standings) => standings.cars, Object.is, isSample);
  const focusedIdx = useTopic('director', (director) => director.focusedCarIdx, Object.is, isSample);
  // Compared by content, so that a new object with the same bests doesn't make the sample be
  // worked out again.
  const driverBests = useTopic('session', (session) => session.driverBests, equal, isSample);
  return useMemo(() => {
    // As on the built-in card: the newest one may count no longer.
    const lap = cars && fastestLapHolder(laps, cars, focusedIdx, driverBests);
    const sector = sampleFastestSectorEvent(best, cars);
    // The held lap takes the id of the newest event, or 0 without any. `fastestLapEventId` is thus
    // the same whether the held or the newest lap is shown, and holding up a card doesn't look
    // like a new event.
    return { ...(lap && { lap: { ...lap, id: laps[0]?.id ?? 0 } }), ...(sector && { sector }) };
  }, [laps, best, cars, focusedIdx, driverBests]);
}

export function sampleFastestSectorEvent(
  best: LiveDataPayload['fastestSector'] | undefined,
  cars: readonly StandingsCar[] = [],
): FastestSectorEvent | undefined {
  // Without a best sector, or when its car isn't in the standings, there is no sample: the event
  // needs the driver and class details of that car.
  const car = best && carByIdx(cars, best.carIdx);
  if (!car) return undefined;
  const { sectorNum, timeSec } = best;
  return { ...sampleOf(car), sectorNum, timeSec };
}

/** With the id 0 it fires nothing. */
function sampleOf(car: StandingsCar): Omit<FastestLapEvent, 'timeSec' | 'prevSec'> {
  // Picked one by one, so that the other fields of the standings car don't end up in the event.
  const { classId, carIdx, carNumber, driverName, className, classColor, team, lap } = car;
  const who = { classId, carIdx, carNumber, driverName, className, classColor, team, lap };
  return { id: 0, ...who, sessionTime: 0, wallTime: 0 };
}
