import type { ReactNode } from 'react';
import { FittedText } from '../../../overlays/kit/FittedText.tsx';
import type { Pictures } from './pieces.tsx';

interface Props {
  tile: string;
  kicker: string | false;
  title: string;
  /** For the title, px. */
  room: number;
  children?: ReactNode;
}

/** Longer titles take two lines. */
const LONG_TITLE = 24;

export function BoardHead({ tile, kicker, title, room, children }: Props) {
  const isLong = title.length > LONG_TITLE && room < 500;
  return (
    <header className="air-head nv-bd-head" data-slot="header">
      <span className="nv-hc-red nv-bd-tile">{tile}</span>
      <div className="nv-bd-title">
        {kicker && <small data-slot="subtitle">{kicker}</small>}
        <FittedText
          text={title}
          room={room}
          lines={isLong ? 2 : 1}
          size={isLong ? 25 : 34}
          className="nv-bd-name"
          slot="headerTitle"
        />
      </div>
      {children}
    </header>
  );
}

interface Space {
  /** Of the head, px. */
  width: number;
  layout: 'standard' | 'wide' | 'compact';
  pictures: Pictures;
  /** Taken by what else stands there, px. */
  taken?: number;
}

const TILE_PX = 128;
const PADDING_PX = 36;
const media = {
  standard: { photo: 88, car: 176 },
  compact: { photo: 70, car: 140 },
} as const;
/** For the name beside the pictures, and in the panel of a wide board. */
export const CAPTION_PX = 180;
export const PANEL_CAPTION_PX = 190;
const CAPTION_EDGES_PX = 32;

/** What pictures and their caption leave of the head for its title. */
export function boardRoom({ width, layout, pictures: { photo, car }, taken = 0 }: Space): number {
  const free = width - TILE_PX - PADDING_PX - taken;
  if (layout === 'wide' || !(photo || car)) return free;
  const sizes = media[layout];
  const caption = layout === 'standard' ? CAPTION_PX + CAPTION_EDGES_PX : 0;
  return free - caption - (photo ? sizes.photo : 0) - (car ? sizes.car : 0);
}
