import {
  filledText,
  int,
  isCustIdKey,
  list,
  map,
  oneOf,
  orNull,
  record,
  required,
  same,
  section,
  whole,
} from '../section.ts';

export const MAX_DRIVER_SPONSORS = 6;

/** null (or no entry) = not set, the next rung decides. [] = no sponsor here, and none from the rungs below. */
const partnerIds = list(filledText(64), { max: MAX_DRIVER_SPONSORS, by: same });
export type SponsorRung = readonly string[] | null;

const byDriver = map(partnerIds, { keys: isCustIdKey });
const rungs = { default: orNull(partnerIds), drivers: byDriver };

/** The partners that driver graphics show. The running event's come first, then the championship's, then the driver's own. */
export const driverSponsors = section({
  byDriver: whole(byDriver),
  byChampionship: whole(map(record(rungs), { keys: (id) => id.trim() !== '' })),
  /** For one session only. */
  event: orNull(record({ sessionKey: required(filledText(200)), ...rungs })),
  rotation: record({ intervalMs: int(8000, 2000, 60_000), mode: oneOf(['single', 'rotate']) }),
});
