import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { formatLapTime } from '#common/lib/timeText.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { Badge } from '../../core/ui/Badge.tsx';
import { Empty } from '../../core/ui/Empty.tsx';
import { type Column, Table } from '../../core/ui/Table.tsx';
import { formatGap } from '../../logic/race/gapText.ts';

const columns: readonly Column<StandingsCar>[] = [
  { key: 'pos', head: 'Pos', cell: (car) => car.position, look: 'pos', align: 'r' },
  { key: 'num', head: '#', cell: (car) => <b>{car.carNumber}</b>, align: 'r' },
  {
    key: 'name',
    head: 'Driver',
    look: 'name',
    cell: (car) => (
      <>
        {car.driverName} {car.onPitRoad && <Badge>Pit</Badge>}
      </>
    ),
  },
  { key: 'team', head: 'Team', cell: (car) => car.team, look: 'soft', from: 620 },
  {
    key: 'gap',
    head: 'Gap',
    cell: (car) => formatGap(car.gapToLeaderSec, car.position, 3, 'Leader'),
    align: 'r',
  },
  { key: 'last', head: 'Last', cell: (car) => formatLapTime(car.lastLapTimeSec), align: 'r', from: 400 },
  {
    key: 'best',
    head: 'Best',
    cell: (car) => formatLapTime(car.bestLapTimeSec),
    align: 'r',
    from: 480,
    look: (car) => (car.position === 1 ? 'best' : ''),
  },
];

const lookOf = (car: StandingsCar) => (car.position === 5 ? 'air' : car.onPitRoad ? 'pit' : '');
const open = () => {};

export function Timing() {
  const cars = useTopic('standings', (payload) => payload.cars) ?? [];
  if (cars.length === 0) {
    return (
      <Empty icon="list-numbers" fact="No cars yet">
        They appear here when the simulator runs.
      </Empty>
    );
  }
  return (
    <div className="kit-table">
      <Table
        label="Live timing"
        columns={columns}
        rows={cars}
        keyOf={(car) => car.carIdx}
        lookOf={lookOf}
        railOf={(car) => car.classColor ?? undefined}
        onOpen={open}
      />
    </div>
  );
}
