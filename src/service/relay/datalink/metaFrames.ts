// The operator state of the sending machine, as changes since what a receiver has: a theme brings megabytes of pictures,
// and most of the time a single switch has changed.
import { encodeFrame } from '#common/domain/live/codec.ts';
import { changesBetween } from '#common/lib/changes.ts';
import type { HubMeta } from '../../race/hubMeta.ts';

export type SharedMeta = Partial<HubMeta>;

/** What stands on a receiver before the first message. */
export const nothingYet: SharedMeta = {};

/** Characters of one message; up to four bytes each, and all of it far below the largest message. */
const piece = /.{1,500000}/gsu;

/** Without what belongs to the sending machine's own pages, or comes in messages of its own. */
export function sharedMeta(meta: HubMeta): SharedMeta {
  const { obsSources: _sources, health: _health, liveryCacheWarm: _warm, dataLink: _link, ...shared } = meta;
  return shared;
}

/** Encoded messages in their order, which count together; none when nothing has changed. */
export function metaFrames(known: SharedMeta, next: SharedMeta): Uint8Array[] {
  const changes = changesBetween(known, next);
  if (Object.keys(changes).length === 0) return [];
  const pieces = JSON.stringify(changes).match(piece) ?? [];
  return pieces.map((json, i) => encodeFrame({ t: 'meta', json, more: i < pieces.length - 1 }));
}
