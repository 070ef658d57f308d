import type { CSSProperties, ReactNode } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { useCommonMost } from '../../core/frame/CommonMost.tsx';
import { useOverlayThemeId } from '../../core/theme/useOverlayThemeId.ts';
import { inOwnDirection } from './inOwnDirection.tsx';
import {
  useCapitals,
  useCommonLettering,
  useNameInRoom,
  useNameRuler,
  useReadableName,
} from './useNameInRoom.ts';
import { useRoom } from './useRoom.ts';

interface Props {
  /** As the overlay names the car: see `useOverlayName`. */
  name: string;
  /** First names that stand before it, quieter. */
  lead?: string;
  /** Width of its place in px. */
  room: number;
  /** Type size in px: 21 in rows, 29 in small cards, 47 in a driver's own card. */
  size?: number;
  className?: string;
  slot?: string;
  /** All names of one list stand in one font, and those of one size get smaller together. */
  list?: string;
  /** A sign takes room from this one alone: the others of its list keep their size. */
  hasSign?: boolean;
  /** Much too long to look like the others: they keep their size, too. */
  isAlone?: boolean;
  /** Signs that follow the name. */
  children?: ReactNode;
}

/** A long name gets narrower, then smaller; it is cut only where nobody could read it. */
export function DriverName({
  lead,
  room,
  size = 21,
  className,
  slot = 'driverName',
  list,
  hasSign = false,
  isAlone = false,
  children,
  ...of
}: Props) {
  const themeId = useOverlayThemeId();
  const name = useReadableName(themeId)(of.name, room, size);
  const line = lead ? `${lead} ${name}` : name;
  const wide = useNameRuler(themeId);
  const lettering = useCommonLettering(themeId, size, wide(line), room, list);
  const letters = wide(line, lettering);
  const capitals = useCapitals(themeId);
  // For each px: rooms of one list can differ a little.
  const own = list ? (letters * capitals) / room : 0;
  const isApart = isAlone || hasSign;
  const ofOthers = useCommonMost(`${list} ${size}`, isApart ? 0 : own);
  const ofApart = useCommonMost(`${list} ${size} ${isAlone ? name : hasSign}`, own);
  const longest = list ? Math.max(ofOthers, ofApart) : 0;
  const style = {
    ...{ '--len': letters, '--room': room, '--size': size },
    ...(longest > 0 && { '--longest': longest * room }),
  } as CSSProperties;
  const classes = ['air-name', lettering, className].filter(Boolean).join(' ');
  return (
    <span className={classes} style={style} data-slot={slot}>
      {inOwnDirection(
        line,
        lead ? (
          <>
            <span className="air-lead">{lead} </span>
            {name}
          </>
        ) : (
          name
        ),
      )}
      {children}
    </span>
  );
}

/** In all that the others leave it. */
export function NameCell(name: Omit<Props, 'room'>) {
  // Letters that have got narrower for a guessed room would stay so.
  const [place, room] = useRoom(0);
  return (
    <span ref={place} className="air-rest">
      {room > 0 && <DriverName {...name} room={room} />}
    </span>
  );
}

interface CellProps {
  car: Pick<StandingsCar, 'driverName'>;
  /** As the operator wants it: see `useOverlayName`. */
  chosen: string;
  size: number;
}

/** The name of somebody who stands alone, in all that the others leave it. */
export function DriverCell({ car, chosen, size }: CellProps) {
  const [place, room] = useRoom(0);
  const nameOf = useNameInRoom(useOverlayThemeId(), () => chosen, room, size);
  return (
    <span ref={place} className="air-rest">
      {room > 0 && <DriverName name={nameOf(car)} room={room} size={size} />}
    </span>
  );
}
