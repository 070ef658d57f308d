/*
 * Draws two sample tables with the shared Table. Timing takes the cars from the 'standings' topic
 * on each render and has no state of its own. Entries owns its rows: the search text narrows them
 * to the shown ones, and typed texts are written back into the full list, from which the shown
 * rows are worked out again. Both column lists stand outside the components, so Table is handed
 * the same array on every render.
 */
import { useMemo, useState } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { formatLapTime } from '#common/lib/timeText.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { Badge } from '../../core/ui/Badge.tsx';
import { Empty } from '../../core/ui/Empty.tsx';
import { Panel } from '../../core/ui/Panel.tsx';
import { PersonName } from '../../core/ui/PersonName.tsx';
import { SearchField } from '../../core/ui/SearchField.tsx';
import { type Column, Table, type TypedText } from '../../core/ui/Table.tsx';
import { useKeptState } from '../../core/ui/useKeptState.ts';
import { formatGap } from '../../logic/race/gapText.ts';

const columns: readonly Column<StandingsCar>[] = [
  { key: 'pos', head: 'Pos', cell: (car) => car.position, look: 'pos', align: 'r', minWidth: 38 },
  { key: 'num', head: '#', cell: (car) => <b>{car.carNumber}</b>, align: 'r', minWidth: 36 },
  {
    key: 'name',
    head: 'Driver',
    look: 'name',
    isName: true,
    minWidth: 112,
    cell: (car) => (
      <span className="ui-table-name">
        <PersonName name={car.driverName} />
        {car.onPitRoad && <Badge>Pit</Badge>}
      </span>
    ),
  },
  { key: 'team', head: 'Team', cell: (car) => car.team, look: 'soft', minWidth: 96, drop: 1 },
  {
    key: 'gap',
    head: 'Gap',
    cell: (car) => formatGap(car.gapToLeaderSec, car.position, 3, 'Leader'),
    align: 'r',
  },
  { key: 'last', head: 'Last', cell: (car) => formatLapTime(car.lastLapTimeSec), align: 'r', drop: 3 },
  {
    key: 'best',
    head: 'Best',
    cell: (car) => formatLapTime(car.bestLapTimeSec),
    align: 'r',
    drop: 2,
    look: (car) => (car.position === 1 ? 'best' : ''),
  },
];

/**
 * Fifth place is asked first: a fifth car on pit road gets 'air' and not 'pit', though its name
 * cell still carries the Pit badge.
 */
const lookOf = (car: StandingsCar) => (car.position === 5 ? 'air' : car.onPitRoad ? 'pit' : '');
/**
 * Does nothing, so that rows and the menu item can be pressed here without leading anywhere.
 */
const open = () => {};

export function Timing() {
  // A topic without a payload yet and a payload without cars both end as an empty list, and so in
  // the same message.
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
        nameOf={(car) => car.driverName}
        lookOf={lookOf}
        railOf={(car) => car.classColor ?? undefined}
        groupOf={(car) => ({ key: car.classId, label: car.className || 'All', colour: car.classColor })}
        onOpen={open}
        menuOf={(car) => [{ heading: car.driverName }, { label: 'Camera on this car', onSelect: open }]}
        arrange="qor.kit.timing"
      />
    </div>
  );
}

/**
 * The id is also the entry's index in the full list; typing in Entries relies on that.
 */
interface Entry {
  readonly id: number;
  readonly number: string;
  readonly name: string;
  readonly rating: number;
}

const surnames = ['van der Molen', 'Ostergaard', 'Hirschfeld-Baumgartner', 'Souza', 'Ng'];
/**
 * The rows are the same on every load. Names repeat every five ids: id 7 gives 7 % 5 = 2,
 * "Hirschfeld-Baumgartner". Ratings lie between 1000 and 6999 and jump about, so that sorting
 * visibly moves rows: id 1 gets 2919, id 2 gets 4838.
 */
const manyEntries: readonly Entry[] = Array.from({ length: 3000 }, (_, id) => ({
  id,
  number: String(id + 1),
  name: `Maximilian ${surnames[id % surnames.length]}`,
  rating: 1000 + ((id * 7919) % 6000),
}));

const entryColumns: readonly Column<Entry>[] = [
  { key: 'number', head: '#', align: 'r', text: (entry) => entry.number },
  { key: 'name', head: 'Driver', look: 'name', text: (entry) => entry.name, sort: (entry) => entry.name },
  { key: 'rating', head: 'Rating', align: 'r', cell: (entry) => entry.rating, sort: (entry) => entry.rating },
];

/** Thousands of rows to choose and to type in, in a panel that comes back as it was left. */
export function Entries() {
  const [search, setSearch] = useKeptState('kit.entries.search', '');
  // Typed texts and the choice are plain state and go when the component is unmounted; the search
  // text is held by useKeptState instead.
  const [entries, setEntries] = useState(manyEntries);
  const [chosen, choose] = useState<ReadonlySet<string | number>>(new Set());
  // Upper and lower case count: "Ng" finds "Maximilian Ng", "ng" doesn't.
  const found = useMemo(() => entries.filter(({ name }) => name.includes(search)), [entries, search]);
  const type = (typed: readonly TypedText<Entry>[]) => {
    const next = [...entries];
    // Written by id and not by place among the found rows, so typing in a searched list reaches
    // the right entry. Each step builds on what is already in the copy: two cells of one row typed
    // in one go are both kept.
    for (const { row, column, text } of typed) next[row.id] = { ...(next[row.id] ?? row), [column]: text };
    setEntries(next);
  };
  return (
    <div className="kit-panel">
      <Panel
        id="kit.entries"
        head={
          <div className="ui-bar">
            <SearchField value={search} onChange={setSearch} />
          </div>
        }
      >
        <Table
          label="Entries"
          columns={entryColumns}
          rows={found}
          keyOf={({ id }) => id}
          nameOf={({ name }) => name}
          chosen={chosen}
          onChoose={choose}
          onType={type}
        />
      </Panel>
    </div>
  );
}
