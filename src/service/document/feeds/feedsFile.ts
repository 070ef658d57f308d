// The feeds on disk; their tokens never lie there in the clear.
import { isCustomDataId } from '#common/domain/data/customFields.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import type { JsonStorage } from '../../lib/jsonFileStorage.ts';
import { seal, unseal } from '../../settings/sealedText.ts';
import type { SecretBox } from '../../settings/secretBox.ts';
import { type DataFeed, normaliseFeed } from './feedConfig.ts';

export type Feeds = Readonly<Record<string, DataFeed>>;

const VERSION = 1;

/** Both reject when the file can't be used. */
export function feedsFile(storage: JsonStorage, box: SecretBox) {
  /** A newer version of this program may have written what this one doesn't know. */
  let isForeign = false;

  return {
    async read(): Promise<Feeds> {
      const document = await storage.read();
      if (document === undefined) return {};
      const stored =
        isRecord(document) && document.version === VERSION && isRecord(document.feeds)
          ? document.feeds
          : null;
      const feeds = Object.entries(stored ?? {}).flatMap(([id, feed]) => {
        const opened =
          isRecord(feed) && typeof feed.token === 'string'
            ? { ...feed, token: unseal(box, feed.token) }
            : feed;
        const known = isCustomDataId(id) ? normaliseFeed(opened) : null;
        return known ? [[id, known] as const] : [];
      });
      isForeign = !stored || feeds.length < Object.keys(stored).length;
      return Object.fromEntries(feeds);
    },
    async write(feeds: Feeds): Promise<void> {
      if (isForeign && !(await storage.setAside())) throw new Error('the old file can not be moved away');
      isForeign = false;
      const sealed = Object.entries(feeds).map(([id, feed]) => {
        if (feed.kind === 'json' || !feed.token) return [id, feed];
        const { token, ...open } = feed;
        const kept = seal(box, token);
        return [id, kept === null ? open : { ...open, token: kept }];
      });
      await storage.write({ version: VERSION, feeds: Object.fromEntries(sealed) });
    },
  };
}
