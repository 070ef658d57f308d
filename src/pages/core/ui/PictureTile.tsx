import './ui.css';
import type { ReactNode } from 'react';

interface Props {
  name: string;
  /** What the tile offers, 16 : 9. */
  picture: ReactNode;
  chosen?: boolean;
  badge?: ReactNode;
  /** In a line or two. */
  note?: ReactNode;
  /** Buttons. */
  children?: ReactNode;
  className?: string;
}

/** Something that is chosen by its looks. Tiles stand in a list of the class "ui-tiles". */
export function PictureTile({ name, picture, chosen = false, badge, note, children, className = '' }: Props) {
  return (
    <li className={`ui-tile ${chosen ? 'on' : ''} ${className}`}>
      <div className="ui-tile-picture">{picture}</div>
      <div className="ui-tile-head">
        <b className="ui-cut">{name}</b>
        {badge}
      </div>
      {note && <p className="ui-tile-note">{note}</p>}
      {children && <div className="ui-tile-keys">{children}</div>}
    </li>
  );
}
