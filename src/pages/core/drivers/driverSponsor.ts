/*
 * Picks what is shown as a driver's sponsor. The lists of partner ids are tried first, from the
 * running event through the championship to the driver's own; then comes the text of the driver's
 * profile, and last the images of the broadcast. The result names the rung it came from, and its
 * kind tells which field holds the content.
 */
import type { DriverProfile } from '#common/domain/live/payloads.ts';
import type { SponsorRung } from '#common/domain/scene/partners/driverSponsors.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { type PartnerMark, partnerMarks } from '../logos/partnerMarks.ts';

type PartnerRung = 'eventDriver' | 'eventDefault' | 'champDriver' | 'champDefault' | 'byDriver';

export type DriverSponsorPick =
  | { kind: 'partners'; rung: PartnerRung; partners: PartnerMark[] }
  | { kind: 'text'; rung: 'profileText'; text: string }
  | { kind: 'images'; rung: 'broadcast'; images: string[] };

export interface DriverSponsorContext {
  config: Pick<SceneConfig, 'driverSponsors' | 'partners' | 'sponsors'>;
  /** The running championship; blank or null without one. */
  championshipId: string | null;
  sessionKey: string;
  profile: DriverProfile | null;
}

/** Who is shown beside the driver: the first rung of the ladder that says something. An empty one says "nobody". */
export function driverSponsor(custId: number, context: DriverSponsorContext): DriverSponsorPick | null {
  // Without a real id there is nobody to look up, so not even the broadcast's images are returned.
  if (!Number.isInteger(custId) || custId <= 0) return null;
  const { config, profile } = context;
  for (const [rung, ids] of rungsOf(custId, context)) {
    // Null and undefined both mean that the rung has no opinion, and the next one is asked.
    if (!ids) continue;
    if (ids.length === 0) return null;
    // Ids that yield no mark don't count as "nobody": with ["gone"] the search goes on, with [] it
    // has ended above.
    const partners = partnerMarks(ids, config.partners);
    if (partners.length > 0) return { kind: 'partners', rung, partners };
  }
  const text = profile?.sponsor?.trim();
  if (text) return { kind: 'text', rung: 'profileText', text };
  // Blank entries are dropped first, so a list of nothing but blanks gives null.
  const images = config.sponsors.images.filter(Boolean);
  return images.length > 0 ? { kind: 'images', rung: 'broadcast', images } : null;
}

/**
 * The order of this list is the order of precedence: an event's default beats even the
 * championship's entry for the single driver.
 */
function rungsOf(
  custId: number,
  { config, championshipId, sessionKey }: DriverSponsorContext,
): [PartnerRung, SponsorRung | undefined][] {
  const { byDriver, byChampionship, event } = config.driverSponsors;
  // An event counts for its own session only; in another one both of its rungs are undefined and
  // get skipped.
  const running = event?.sessionKey === sessionKey ? event : null;
  const championship = championshipId ? byChampionship[championshipId] : undefined;
  return [
    ['eventDriver', running?.drivers[custId]],
    ['eventDefault', running?.default],
    ['champDriver', championship?.drivers[custId]],
    ['champDefault', championship?.default],
    ['byDriver', byDriver[custId]],
  ];
}
