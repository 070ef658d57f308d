import { jsonFileStorage } from '../../lib/jsonFileStorage.ts';
import type { Room, RoomDeps } from '../../shell/room.ts';
import { openDataFeeds } from './openDataFeeds.ts';

/** Tables of the show that fill themselves from a spreadsheet or an address on the web. */
export async function feedsRoom({ folders, secretBox, settings, links, log }: RoomDeps): Promise<Room> {
  const leagues = links.dataScopes;
  if (!leagues) return {};
  const feeds = await openDataFeeds({
    storage: jsonFileStorage(folders.dataFeeds),
    secretBox,
    leagues,
    log,
    defaultToken: settings.getDefaultSheetToken,
  });
  links.feeds = feeds;
  return { runtime: { league: { sync: () => void feeds.poll() } } };
}
