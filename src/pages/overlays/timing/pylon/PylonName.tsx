import type { CSSProperties } from 'react';
import { useCommonMost } from '../../../core/frame/CommonMost.tsx';
import { useOverlayThemeId } from '../../../core/theme/useOverlayThemeId.ts';
import { inOwnDirection } from '../../kit/inOwnDirection.tsx';
import { longestLine } from '../../kit/lettersWide.ts';
import { useCapitals, useIsCommonTiny, useNameRuler, useReadableName } from '../../kit/useNameInRoom.ts';
import type { PlaceChange } from '../tower/contracts.ts';
import { PositionChevron } from '../tower/glyphs.tsx';
import { PYLON_LONG_NAME } from '../tower/lookConstants.ts';
import { nameLines } from './nameLines.ts';

interface Props {
  name: string;
  chev?: PlaceChange | null;
  className?: string;
  slot?: string;
  /** Letters that can be read on one line. */
  oneLine?: number;
  /** In px of the picture. */
  room?: number;
}

/** Of a name, px: two lines of it fill the row. */
const SIZE = 17;
/** What results leave a name, about. */
const ROOM_PX = 105;
/** Of its usual width: names are pressed together as far as "pylon.css" does. */
const PRESSED = 0.54;

/** Long names are set narrower, whatever the font, and the longest on two lines. */
export function PylonName({
  name,
  chev,
  className,
  slot = 'driverName',
  oneLine = 16,
  room = ROOM_PX,
}: Props) {
  const themeId = useOverlayThemeId('leaderboard');
  const readable = useReadableName(themeId);
  const lines = nameLines(name, oneLine).map((line) => readable(line, room / PRESSED, SIZE));
  const longest = longestLine(lines);
  const wide = useNameRuler(themeId);
  const capitals = useCapitals(themeId);
  const isTiny = useIsCommonTiny(themeId, 'name', wide(longest) * capitals * PRESSED, room);
  const length = wide(longest, isTiny ? 'is-tiny' : '');
  const all = useCommonMost(`${className} letters`, length);
  const classes = [
    'air-name pp-name',
    isTiny && 'is-tiny',
    name.length > PYLON_LONG_NAME && 'long',
    lines.length > 1 && 'two-lines',
    chev && 'has-chevron',
    className,
  ];
  return (
    <span
      className={classes.filter(Boolean).join(' ')}
      style={{ '--len': length, '--all': all } as CSSProperties}
      data-slot={slot}
    >
      <span className="pp-name-text">{inOwnDirection(lines.join('\n'))}</span>
      {chev && <PositionChevron dir={chev} />}
    </span>
  );
}
