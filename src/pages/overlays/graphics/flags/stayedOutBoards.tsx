import type { StayedOut } from '#common/domain/scene/stayedOut.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useOverlayThemeId } from '../../../core/theme/useOverlayThemeId.ts';
import { NO_CLASS, useClassStyle } from '../../kit/classStyle.ts';
import { DriverName } from '../../kit/DriverName.tsx';
import { cutAfter, lettersWide } from '../../kit/lettersWide.ts';
import { NumberPlate } from '../../kit/NumberPlate.tsx';
import { shortened } from '../../kit/nameForms.ts';
import { useOwnLetters } from '../../kit/useNameInRoom.ts';
import type { PitStopsView, StayedOutCar } from './usePitStops.ts';

/** Up to so many cars are named; more have only their numbers. */
export const STAYED_OUT_NAME_CHIPS_MAX = 4;
/** What has room on two lines; more get smaller plates. */
const LARGE_CHIPS_MAX = 22;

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
            {isNamed && <DriverName name={car.surname} room={130} size={25} />}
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

/** So many more letters have room in the narrow font, a little smaller. */
const NARROW_GAIN = 1.4;

/** How long the stops took, or what they cost against the fastest one. */
export function PitStopsBoard({ view: { rows, green }, settings, docked = false }: StopsProps) {
  const t = useTranslate();
  const classStyle = useClassStyle();
  // What is more than three columns gets lower rows.
  const isFull = !docked && rows.length > 12;
  const room = isFull ? 96 : 150;
  const size = isFull ? 19 : 21;
  const ownMax = useOwnLetters(useOverlayThemeId(), size)(room);
  if (rows.length === 0) return null;
  // One long name, and all are set in the narrow letters. What is longer still would be half as high as the others.
  const isNarrow = rows.some(({ name }) => lettersWide(name) > ownMax);
  const most = Math.round(ownMax * NARROW_GAIN);
  const nameOf = (name: string) => (lettersWide(name) > most ? cutAfter(most, shortened(name)) : name);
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
            <DriverName
              name={nameOf(row.name)}
              room={room}
              size={size}
              className={isNarrow ? 'is-narrow' : undefined}
            />
            <b className="air-num">{row.value}</b>
          </li>
        ))}
      </ol>
    </>
  );
}
