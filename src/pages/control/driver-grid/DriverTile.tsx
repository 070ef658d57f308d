/*
 * Draws one car of the grid as a button: its picture or number, a caption and the badges that
 * apply. What it shows comes ready made in `tile`; the one thing it remembers itself is the
 * address of a picture that failed to load. A click hands the tile to `onFocus`, a right click or
 * the menu key hands it to `onMenu` with a place for the menu. `memo` skips the drawing only while
 * all four props stay the same objects, so the callbacks have to be stable as well as the tiles.
 */
import { type CSSProperties, memo, useState } from 'react';
import type { CarFlag } from '#common/domain/enums.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Icon } from '../../core/ui/Icon.tsx';
import { gainText } from '../../logic/race/positionText.ts';
import type { GridFace } from './driverGridPrefs.ts';

export interface TileFacts {
  readonly carIdx: number;
  readonly carNumber: string;
  readonly driverName: string;
  /** As the operator wants names. */
  readonly name: string;
  /** Null: none is shown. */
  readonly place: number | null;
  readonly classColour: string | null;
  /** Its livery or its number; null without one. */
  readonly picture: string | null;
  readonly flag: CarFlag;
  readonly isFastest: boolean;
  /** Places won since the start. */
  readonly gained: number;
  readonly isOnAir: boolean;
  readonly isDropping: boolean;
}

interface Props {
  tile: TileFacts;
  face: GridFace;
  onFocus: (tile: TileFacts) => void;
  onMenu: (tile: TileFacts, at: { x: number; y: number }) => void;
}

export const DriverTile = memo(function DriverTile({ tile, face, onFocus, onMenu }: Props) {
  const t = useTranslate();
  const { carNumber, driverName, name, place, picture, flag, isFastest, gained } = tile;
  // Holds the address that failed, not a yes or no, so another picture gets its try without a
  // reset.
  const [failed, setFailed] = useState<string | null>(null);
  // After 'a.png' has failed the number stands in for it; once `picture` is 'b.png' the two differ
  // and the image is tried again.
  const shown = picture !== failed ? picture : null;
  // The cast is needed as `CSSProperties` knows no custom properties. Without a colour the
  // property isn't set at all, which leaves the choice to the stylesheet.
  const style = tile.classColour ? ({ '--cls': tile.classColour } as CSSProperties) : undefined;
  return (
    <button
      type="button"
      className={`dg-tile ${face} ${tile.isOnAir ? 'air' : ''} ${tile.isDropping ? 'drop' : ''}`}
      style={style}
      aria-pressed={tile.isOnAir}
      title={t('control.driverGrid.tile.title', { n: carNumber, driver: driverName })}
      onClick={() => onFocus(tile)}
      onContextMenu={(event) => {
        // Keeps the browser's own menu from opening as well.
        event.preventDefault();
        // `currentTarget` is the button even where the press was on the image or a badge inside
        // it.
        const { left, top } = event.currentTarget.getBoundingClientRect();
        // The menu key has no pointer.
        const isKey = event.clientX === 0 && event.clientY === 0;
        // By key, a tile at left 200 and top 80 opens its menu at 212, 92, just inside its corner.
        // Both kinds of coordinates count from the window's edge.
        onMenu(tile, isKey ? { x: left + 12, y: top + 12 } : { x: event.clientX, y: event.clientY });
      }}
    >
      <span className="dg-face">
        {shown ? (
          <img src={shown} alt="" loading="lazy" draggable={false} onError={() => setFailed(shown)} />
        ) : (
          <b>{carNumber}</b>
        )}
      </span>
      <span className="dg-caption">
        {place !== null && <span className="dg-pos">{t('control.driverGrid.pos', { n: place })}</span>}
        {face === 'livery' && <b>{carNumber}</b>}
        <span className="ui-cut">{name}</span>
      </span>
      <span className="dg-badges">
        {flag !== 'none' && (
          <i className={`dg-flag ${flag}`} role="img" title={t(`control.lt.flag.${flag}`)} />
        )}
        {isFastest && (
          <i className="dg-fastest" title={t('control.driverGrid.badge.fastest')}>
            <Icon name="stopwatch" size={12} />
          </i>
        )}
        {gained !== 0 && (
          <i
            className={gained > 0 ? 'up' : 'down'}
            title={t(gained > 0 ? 'control.driverGrid.delta.up' : 'control.driverGrid.delta.down', {
              n: Math.abs(gained),
            })}
          >
            {gainText(gained)}
          </i>
        )}
      </span>
    </button>
  );
});
