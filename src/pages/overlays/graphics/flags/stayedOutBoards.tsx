import type { StayedOut } from '#common/domain/scene/stayedOut.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { ColumnFigure } from '../../kit/ColumnFigure.tsx';
import { NO_CLASS, useClassStyle } from '../../kit/classStyle.ts';
import { ListName, NameAmongOthers } from '../../kit/ListName.tsx';
import { NumberPlate } from '../../kit/NumberPlate.tsx';
import type { PitStopsView, StayedOutCar } from './usePitStops.ts';

/** Up to so many cars are named; more have only their numbers. */
export const STAYED_OUT_NAME_CHIPS_MAX = 4;
/** What has room on two lines; more get smaller plates. */
const LARGE_CHIPS_MAX = 22;

/** Px that each of so many names has on one line. */
const chipRoom = (count: number) => Math.min(330, 860 / count - 100);

interface ChipsProps {
  cars: readonly StayedOutCar[];
  stopped: number;
  eligible: number;
}

/** Who stayed out, and how many did not. */
export function StayedOutChips({ cars, stopped, eligible }: ChipsProps) {
  const t = useTranslate();
  const classStyle = useClassStyle();
  const isNamed = cars.length <= STAYED_OUT_NAME_CHIPS_MAX;
  return (
    <>
      <header className="air-head air-say stops-head" data-slot="title">
        {t('overlay.stayedOut.title')}
        <small className="air-note" data-slot="footer">
          {t('overlay.stayedOut.footer', { n: stopped, m: eligible })}
        </small>
      </header>
      <div
        className="air-solid stayed-out-chips"
        data-many={cars.length > LARGE_CHIPS_MAX ? '' : undefined}
        data-slot="panel"
      >
        {cars.map((car) => (
          <span key={car.carIdx} style={classStyle(car.classColor || NO_CLASS)} data-slot="chip">
            <NumberPlate carNumber={car.carNumber} />
            {isNamed && (
              <NameAmongOthers name={car.surname} isSurname room={chipRoom(cars.length)} size={25} />
            )}
          </span>
        ))}
      </div>
    </>
  );
}

interface StopsProps {
  view: PitStopsView;
  settings: Pick<StayedOut, 'title' | 'stopsMetric'>;
  /** In the dock of a tower, one below the other. */
  docked?: boolean;
}

/** Px for names, by the cars that the card has to hold: it grows before they give way. */
const NAME_ROOM = [
  { most: 8, room: 230, size: 21 },
  { most: 12, room: 150, size: 21 },
  { most: Number.POSITIVE_INFINITY, room: 96, size: 19 },
] as const;

/** How long the stops took, or what they cost against the fastest one. */
export function PitStopsBoard({ view: { rows, green }, settings, docked = false }: StopsProps) {
  const t = useTranslate();
  const classStyle = useClassStyle();
  // What is more than three columns gets lower rows.
  const isFull = !docked && rows.length > 12;
  const place = NAME_ROOM.find(({ most }) => docked || rows.length <= most) ?? NAME_ROOM[0];
  if (rows.length === 0) return null;
  const title =
    settings.title.trim() || t(green ? 'overlay.stayedOut.stopsGreen' : 'overlay.stayedOut.stops');
  return (
    <>
      <header className="air-head air-say stops-head" data-slot="title">
        {title}
      </header>
      <ol
        className="air-solid pit-stops"
        data-green={green ? '' : undefined}
        data-metric={settings.stopsMetric}
        data-docked={docked ? '' : undefined}
        data-full={isFull ? '' : undefined}
        data-slot="panel"
      >
        {rows.map((row) => (
          <li
            key={row.key}
            style={classStyle(row.classColor || NO_CLASS)}
            data-best={row.best ? '' : undefined}
            data-green={row.green ? '' : undefined}
          >
            <NumberPlate carNumber={row.carNumber} />
            {docked ? (
              <ListName name={row.name} isSurname />
            ) : (
              <NameAmongOthers name={row.name} isSurname room={place.room} size={place.size} />
            )}
            <ColumnFigure of="stops">{row.value}</ColumnFigure>
          </li>
        ))}
      </ol>
    </>
  );
}
