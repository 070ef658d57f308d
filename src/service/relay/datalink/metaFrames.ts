// The operator state of the sending machine, as changes since what a receiver has: a theme brings megabytes of pictures,
// and most of the time a single switch has changed.
import type { LiveCustomData } from '#common/document/data/types.ts';
import type { LeagueHistory } from '#common/domain/live/payloads.ts';
import { changesBetween } from '#common/lib/changes.ts';
import type { HubMeta } from '../../race/hubMeta.ts';
import type { SharedDesigns } from '../contracts.ts';
import { textFrames } from './linkCodec.ts';

/** What comes with the operator state: the tables and graphics of the show, and the past of its league. */
export type LinkMeta = HubMeta & {
  customData?: LiveCustomData;
  designs?: SharedDesigns;
  leagueHistory?: LeagueHistory;
};
export type SharedMeta = Partial<LinkMeta>;

/** What stands on a receiver before the first message. */
export const nothingYet: SharedMeta = {};

/** Without what belongs to the sending machine's own pages, or comes in messages of its own. */
export function sharedMeta(meta: LinkMeta): SharedMeta {
  const { health: _health, liveryCacheWarm: _warm, dataLink: _link, actingDesk: _desk, ...others } = meta;
  // Each machine asks the simulator's website with its own account.
  const { withoutAccount: _account, ...shared } = others;
  return shared;
}

/** Encoded messages in their order, which count together; none when nothing has changed. */
export function metaFrames(known: SharedMeta, next: SharedMeta): Uint8Array[] {
  const changes = changesBetween(known, next);
  if (Object.keys(changes).length === 0) return [];
  return textFrames('meta', JSON.stringify(changes));
}
