import { bool, decimal, int, section } from './section.ts';

export const draftPacks = section({
  closenessSec: decimal(1, 0.2, 5, 1),
  minPackSize: int(3, 1, 10),
  /** Also where the track is no oval. */
  showOnAllTracks: bool(false),
});
