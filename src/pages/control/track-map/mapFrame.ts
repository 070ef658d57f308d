import type { Size } from '../monitor/monitorLayout.ts';

export interface Box {
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
}

export interface MapFrame {
  readonly viewBox: string;
  /** Units of the drawing in one px of the screen. */
  readonly px: number;
}

/** Shows the whole track in the middle of its room, with so many px around it. Null while there is no room. */
export function mapFrame(track: Box, { width, height }: Size, margin: number): MapFrame | null {
  const [w, h] = [width - 2 * margin, height - 2 * margin];
  if (!(w > 0 && h > 0)) return null;
  const px = Math.max(track.width / w, track.height / h);
  const [vw, vh] = [width * px, height * px];
  const x = track.x + (track.width - vw) / 2;
  const y = track.y + (track.height - vh) / 2;
  return { viewBox: [x, y, vw, vh].map((value) => value.toFixed(1)).join(' '), px };
}
