/*
 * Draws one driver's half of the head to head card, with the width for the name worked out from
 * the layout and from which pictures are absent. The wide layout draws no pictures here and
 * compact has a fixed width.
 */
import type { NorvaneHistorySettings } from '#common/domain/scene/norvane/history.ts';
import { CarBay, CarNumber, DriverPhoto, NameLine, StackedName, TeamLine } from './pieces.tsx';
import type { RecordedDriver } from './useRecordedDriver.ts';

export interface SideDriver extends RecordedDriver {
  /** Meetings that the driver finished ahead. */
  readonly ahead: number;
}

/** For the surname in px: beside all else, and what each absent picture adds. */
const rooms = {
  standard: { name: 232, photo: 112, car: 236 },
  wide: { name: 296, photo: 0, car: 0 },
} as const;
const COMPACT_PX = 288;

interface Props {
  driver: SideDriver;
  /** The right side is the mirror of the left one. */
  side: 'l' | 'r';
  layout: NorvaneHistorySettings['headToHead']['layout'];
  hasCount: boolean;
}

export function HeadToHeadSide({ driver, side, layout, hasCount }: Props) {
  const { name, carNumber, art, team, country, ahead, pictures } = driver;
  const isCompact = layout === 'compact';
  // The table has no compact entry, so wide stands in for the lookup, and the branch below leaves
  // its value unread.
  const place = rooms[isCompact ? 'wide' : layout];
  // In standard, a driver with a car but no photo gets 232 + 112 = 344 px, and one without either
  // gets 580. The team line below takes 34 px less.
  const room = isCompact
    ? COMPACT_PX
    : place.name + (pictures.photo ? 0 : place.photo) + (pictures.car ? 0 : place.car);
  return (
    <div className="nv-hh-side" data-side={side} data-slot="row">
      {hasCount && <b className="nv-hh-ahead">{ahead}</b>}
      <CarNumber carNumber={carNumber} art={art} />
      {layout !== 'wide' && <DriverPhoto pictures={pictures} />}
      <div className="nv-hh-who">
        {isCompact ? (
          <NameLine name={name} room={room} size={25} />
        ) : (
          <StackedName name={name} room={room} size={34} />
        )}
        <TeamLine team={team} country={country} room={room - 34} size={18} />
      </div>
      {layout !== 'wide' && <CarBay pictures={pictures} />}
    </div>
  );
}
