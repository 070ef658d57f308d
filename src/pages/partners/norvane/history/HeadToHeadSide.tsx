import type { LeagueHistory } from '#common/domain/live/payloads.ts';
import type { NorvaneHistorySettings } from '#common/domain/scene/norvane/history.ts';
import { lastEntryOf } from '#common/race/leagueHistoryCards.ts';
import type { CareerRecord } from '#common/race/leagueHistoryStats.ts';
import { FittedText } from '../../../overlays/kit/FittedText.tsx';
import { Flag } from '../../../overlays/kit/Flag.tsx';
import type { HasPart } from '../../../overlays/kit/norvane/useCardParts.ts';
import { useNumberArt } from '../../../overlays/kit/useNumberArt.ts';
import {
  CarBay,
  CarNumber,
  DriverPhoto,
  NameLine,
  type Pictures,
  StackedName,
  usePictures,
} from './pieces.tsx';
import { type FindEntry, useCountries } from './useEntries.ts';

export interface SideDriver {
  readonly name: string;
  readonly carNumber: string;
  readonly art: readonly string[];
  readonly team: string;
  readonly country: string | null;
  /** Meetings that the driver finished ahead. */
  readonly ahead: number;
  readonly pictures: Pictures;
}

interface Context {
  history: LeagueHistory | null;
  findEntry: FindEntry;
  has: HasPart<'headToHead'>;
}

export function useSideDriver(
  { custId, name }: Pick<CareerRecord, 'custId' | 'name'>,
  ahead: number,
  { history, findEntry, has }: Context,
): SideDriver {
  const entry = findEntry(custId);
  const last = lastEntryOf(history, custId);
  const countryOf = useCountries(findEntry);
  const numberArt = useNumberArt({ enabled: has('numberArt') });
  const pictures = usePictures(custId, entry, { photo: has('photo'), car: has('car') });
  const carNumber = (has('numbers') && (entry?.carNumber || last?.carNumber)) || '';
  return {
    name: name || entry?.driverName || '',
    carNumber,
    art: numberArt({ custId, carNumber }),
    team: entry?.team?.trim() || last?.team || '',
    country: has('flag') ? countryOf(custId) : null,
    ahead,
    pictures,
  };
}

/** For the surname in px: beside all else, and what each absent picture adds. */
const rooms = {
  standard: { name: 232, photo: 112, car: 236 },
  wide: { name: 216, photo: 0, car: 0 },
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
  const place = rooms[isCompact ? 'wide' : layout];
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
        {(team || country) && (
          <span className="nv-hc-line">
            <Flag country={country} />
            {team && <FittedText text={team} room={room - 34} size={18} slot="teamName" />}
          </span>
        )}
      </div>
      {layout !== 'wide' && <CarBay pictures={pictures} />}
    </div>
  );
}
