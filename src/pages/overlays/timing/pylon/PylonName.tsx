import type { CSSProperties } from 'react';
import type { PlaceChange } from '../tower/contracts.ts';
import { PositionChevron } from '../tower/glyphs.tsx';
import { PYLON_LONG_NAME } from '../tower/lookConstants.ts';

interface Props {
  name: string;
  chev?: PlaceChange | null;
  className?: string;
  slot?: string;
}

/** All names are equally high: long ones are set narrower, whatever the font. */
export function PylonName({ name, chev, className, slot = 'driverName' }: Props) {
  const classes = ['air-name pp-name', name.length > PYLON_LONG_NAME && 'long', className];
  return (
    <span
      className={classes.filter(Boolean).join(' ')}
      style={{ '--len': Math.max(1, name.length) } as CSSProperties}
      data-slot={slot}
    >
      <span className="pp-name-text">{name}</span>
      {chev && <PositionChevron dir={chev} />}
    </span>
  );
}
