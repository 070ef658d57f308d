// The feeds on disk; their tokens never lie there in the clear.

import { isCustomDataId } from '#common/domain/data/customFields.ts';
import { isDataScopeId } from '#common/domain/dataScope.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import type { JsonStorage } from '../../lib/jsonFileStorage.ts';
import { seal, unseal } from '../../settings/sealedText.ts';
import type { SecretBox } from '../../settings/secretBox.ts';
import { type DataFeed, normaliseFeed } from './feedConfig.ts';

/** Of one league, by table. */
export type Feeds = Readonly<Record<string, DataFeed>>;
/** By data scope: a league that was copied has tables with the same ids, and they are not the same tables. */
export type LeagueFeeds = Readonly<Record<string, Feeds>>;

const VERSION = 2;

/** Both reject when the file can't be used. */
export function feedsFile(storage: JsonStorage, box: SecretBox) {
  /** A newer version of this program may have written what this one doesn't know. */
  let isForeign = false;

  function readFeeds(stored: Readonly<Record<string, unknown>>): Feeds {
    const feeds = Object.entries(stored).flatMap(([id, feed]) => {
      const opened =
        isRecord(feed) && typeof feed.token === 'string' ? { ...feed, token: unseal(box, feed.token) } : feed;
      const known = isCustomDataId(id) ? normaliseFeed(opened) : null;
      return known ? [[id, known] as const] : [];
    });
    isForeign ||= feeds.length < Object.keys(stored).length;
    return Object.fromEntries(feeds);
  }

  return {
    /** Older files don't say whose feeds they hold: `league` gets them, and `isOld` tells to write that down. */
    async read(league: string): Promise<{ leagues: LeagueFeeds; isOld: boolean }> {
      const document = await storage.read();
      if (document === undefined) return { leagues: {}, isOld: false };
      if (isRecord(document) && document.version === 1 && isRecord(document.feeds))
        return { leagues: { [league]: readFeeds(document.feeds) }, isOld: true };
      const stored =
        isRecord(document) && document.version === VERSION && isRecord(document.leagues)
          ? document.leagues
          : null;
      isForeign = !stored;
      const leagues = Object.entries(stored ?? {}).flatMap(([scope, feeds]) => {
        if (isDataScopeId(scope) && isRecord(feeds)) return [[scope, readFeeds(feeds)] as const];
        isForeign = true;
        return [];
      });
      return { leagues: Object.fromEntries(leagues), isOld: false };
    },
    async write(leagues: LeagueFeeds): Promise<void> {
      if (isForeign && !(await storage.setAside())) throw new Error('the old file can not be moved away');
      isForeign = false;
      const sealed = Object.entries(leagues).map(([scope, feeds]) => [
        scope,
        Object.fromEntries(Object.entries(feeds).map(([id, feed]) => [id, sealedFeed(feed, box)])),
      ]);
      await storage.write({ version: VERSION, leagues: Object.fromEntries(sealed) });
    },
  };
}

function sealedFeed(feed: DataFeed, box: SecretBox): DataFeed {
  if (feed.kind === 'json' || !feed.token) return feed;
  const { token, ...open } = feed;
  const kept = seal(box, token);
  return kept === null ? open : { ...open, token: kept };
}
