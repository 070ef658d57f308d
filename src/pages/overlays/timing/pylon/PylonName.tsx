import type { CSSProperties } from 'react';
import type { PlaceChange } from '../tower/contracts.ts';
import { PositionChevron } from '../tower/glyphs.tsx';
import { PYLON_LONG_NAME } from '../tower/lookConstants.ts';

/** All names are equally high: long ones are set narrower, whatever the font. */
export function PylonName({ name, chev }: { name: string; chev?: PlaceChange | null }) {
  return (
    <span
      className={name.length > PYLON_LONG_NAME ? 'air-name pp-name long' : 'air-name pp-name'}
      style={{ '--len': Math.max(1, name.length) } as CSSProperties}
      data-slot="driverName"
    >
      <span className="pp-name-text">{name}</span>
      {chev && <PositionChevron dir={chev} />}
    </span>
  );
}
