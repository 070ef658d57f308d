import { filledText, int, list, oneOf, optional, record, required, type ValueOf } from '../section.ts';

const placement = record({
  partnerId: required(filledText(64)),
  slot: oneOf(['corner', 'plate', 'inline', 'bookend']),
  /** Absent = the partner's own. */
  caption: optional(filledText(60)),
  /** Plates and bookends only; absent = 800. */
  holdMs: optional(int(800, 200, 3000)),
});
export type PartnerPlacement = ValueOf<typeof placement>;

/** Where a full-screen sting shows which partner. */
export const placements = list(placement);
