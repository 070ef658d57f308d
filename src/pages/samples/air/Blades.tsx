/*
 * Draws two driver cards from the standings: the second car with team, picture and stats, the
 * first with little more than its class colour. Both also get the whole field through fieldCars.
 */
import { formatLapTime } from '#common/lib/timeText.ts';
import { carImageUrl } from '../../core/cars/carImage.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { BladeCard, type BladeStat } from '../../overlays/timing/grid/blade/BladeCard.tsx';

/** With everything that a driver card can say, and with nothing but the driver. */
export function Blades() {
  const cars = useTopic('standings', (payload) => payload.cars) ?? [];
  const [first, second] = cars;
  // Both cards need a car of their own, so with fewer than two cars in the standings nothing is
  // drawn. This also covers standings that are not there, which become an empty list above.
  if (!first || !second) return null;
  // 'best' has a null node, so the card is also tried with a stat that has a key but no content.
  const stats: BladeStat[] = [
    { key: 'best', node: null },
    { key: 'last', node: <Stat label="Last" value={formatLapTime(second.lastLapTimeSec, 1)} /> },
    { key: 'stops', node: <Stat label="Stops" value={String(second.pitStopCount)} /> },
  ];
  return (
    <div className="kit-cards">
      <BladeCard
        car={second}
        name=""
        team={second.team}
        classColor={second.classColor}
        carImage={carImageUrl(second)}
        stats={stats}
        fieldCars={cars}
      />
      <BladeCard car={first} name="" classColor={first.classColor} stats={[]} fieldCars={cars} />
    </div>
  );
}

function Stat({ label, value }: { label: string; value: string }) {
  return (
    <>
      <small className="air-note">{label}</small>
      <b className="air-big">{value}</b>
    </>
  );
}
