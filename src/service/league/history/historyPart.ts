/*
 * Connects the manager that follows a league's past with the room: it chooses the league, the
 * source and the storage, and passes the result on to the hub. The manager's latest history is
 * kept as it came, and names are put in each time it is published, so a changed name needs no new
 * pull. Nothing reaches the hub before `start` has handed over the runtime.
 */
import { emptyLeagueHistory } from '#common/domain/live/payloads.ts';
import { jsonFileStorage } from '../../lib/jsonFileStorage.ts';
import { removeFile } from '../../lib/removeFile.ts';
import type { AppRuntime } from '../../runtime/contracts.ts';
import type { RoomDeps } from '../../shell/room.ts';
import type { LeaguePart } from '../leaguePart.ts';
import { createLeagueHistoryManager, type HistoryStorage } from './leagueHistoryManager.ts';
import { type HistoryPull, pullLeagueHistory } from './pullLeagueHistory.ts';
import { withNamesOnAir } from './withNamesOnAir.ts';

const MAX_FILE_BYTES = 16 * 1024 * 1024;

/** Made-up races are shown and never kept. */
const noStorage: HistoryStorage = { read: async () => undefined, async write() {}, async clear() {} };

export function historyPart({ account, hosted, settings, folders, links, log }: RoomDeps): LeaguePart {
  let runtime: AppRuntime | null = null;
  let history = emptyLeagueHistory();
  function publish() {
    if (!runtime) return;
    const { hub, driverOnAir } = runtime;
    const nameOf = (custId: number) => driverOnAir(custId).driverName;
    hub.setLeagueHistory(withNamesOnAir(history, { nameOf, isCleaned: settings.get().cleanNames }));
  }
  const manager = createLeagueHistoryManager({
    leagueId() {
      const isGranted = hosted.mock || account.session().loggedIn;
      // A linked machine shows what the other one's operator has chosen: its own league may be another.
      const { norvaneHistory } = runtime?.hub.meta.sceneConfig ?? settings.get().sceneConfig;
      // Empty on a linked machine, so that without a choice from the other one no league is
      // followed.
      const ownLeague = runtime?.forwardDirector ? '' : settings.getProfiles().leagueId;
      return (isGranted && (norvaneHistory?.leagueId || ownLeague)) || null;
    },
    pull: hosted.mock ? makeUp : (leagueId, version) => pullLeagueHistory(hosted, leagueId, version),
    publish(latest) {
      history = latest;
      publish();
    },
    storage: hosted.mock
      ? noStorage
      : {
          ...jsonFileStorage(folders.leagueHistory, { maxBytes: MAX_FILE_BYTES }),
          // Deletes the file instead of writing an empty one.
          clear: () => removeFile(folders.leagueHistory),
        },
    log,
  });
  const askAgain = () => {
    manager.askAgain();
    // Before the start only the waiting time is reset; the first `refreshHistory` then does the
    // asking.
    if (runtime) manager.tick();
  };
  account.onChange(askAgain);
  links.refreshHistory = askAgain;
  return {
    services: {
      start(started) {
        runtime = started;
        // A changed roster can change names but not the past, so publishing again is enough.
        links.roster?.onChange(publish);
      },
      refreshHistory() {
        manager.tick();
        // The operator or the league may call somebody by another name now.
        publish();
      },
    },
  };
}

async function makeUp(leagueId: string): Promise<HistoryPull> {
  // Loaded only when a made-up past is wanted.
  const { mockLeagueHistory } = await import('./mockLeagueHistory.ts');
  return { ok: true, unchanged: false, version: 'mock', history: mockLeagueHistory(leagueId) };
}
