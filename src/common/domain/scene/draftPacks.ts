import { bool, decimal, int, section, type ValueOf } from './section.ts';

export const draftPacks = section({
  closenessSec: decimal(1, 0.2, 5, 1),
  minPackSize: int(3, 1, 10),
  /** Also where the track is no oval. */
  showOnAllTracks: bool(false),
});
export type DraftPacks = ValueOf<typeof draftPacks>;
