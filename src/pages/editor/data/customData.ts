// What views do with the operator's own tables. What is typed is stored by itself soon after, in the tables of the league to
// which it belongs.
import { useEffect } from 'react';
import { getOverlayHubClient, onServiceBack } from '../../core/live/pageClient.ts';
import { registerOpenWork } from '../state/openWork.ts';
import { useStore } from '../state/store.ts';
import { changeLive, inTurn, leaveLeague, readStored, stage } from './customDataRequests.ts';
import { type CustomDataEditState, customData, type Tables, updateCustomData } from './customDataStore.ts';

/** Read from the service when nobody has yet. */
export function useCustomData<V>(select: (state: CustomDataEditState) => V): V {
  useEffect(() => {
    followOthers();
    const { stored, busy, fault } = customData.get();
    if (!stored && !busy && !fault) void loadCustomData();
  }, []);
  return useStore(customData, select);
}

const noTables: Tables = [];

/** For pickers of fields, lists and previews: the tables as they are edited. */
export function useTables(): Tables {
  return useCustomData(({ working }) => working ?? noTables);
}

/** What is edited stays. */
export async function loadCustomData(): Promise<void> {
  await inTurn(readStored);
}

/** After the last letter, so that a word isn't stored letter by letter. */
const SAVE_DELAY_MS = 1500;
let saving: ReturnType<typeof setTimeout> | undefined;

export function editCustomData(working: Tables): void {
  updateCustomData({ working, dirty: true, fault: null });
  clearTimeout(saving);
  saving = setTimeout(() => void saveCustomData(), SAVE_DELAY_MS);
}

/** Now instead of soon. False: `fault` says why. Cells that can't be read stay in the page. */
export async function saveCustomData(): Promise<boolean> {
  clearTimeout(saving);
  return !customData.get().dirty || inTurn(stage);
}

/** After a failure: also when nothing was typed, and only the latest tables could not be read. */
export function retryCustomData(): Promise<unknown> {
  return customData.get().dirty ? saveCustomData() : loadCustomData();
}

/** "commit" stores what was edited, then puts it on air. False: `fault` says why. */
export function runCustomDataAction(type: 'commit' | 'restore'): Promise<boolean> {
  return inTurn(() => changeLive(type));
}

/** Once they are known; none when they can't be had. */
export async function readTables(): Promise<Tables> {
  if (!customData.get().working) await loadCustomData();
  return customData.get().working ?? noTables;
}

const SWITCH_WAIT_MS = 5000;
let switches = 0;

/** Shows the tables of a league that isn't live; null: those of the live one. */
export async function switchCustomDataScope(scope: string | null): Promise<void> {
  // Also when these are shown: whoever comes back while the save still runs calls off the way to the other league.
  switches += 1;
  const mine = switches;
  if (scope === customData.get().scope) return;
  // A slow service must not hold up the next league: what isn't stored by then is parked.
  await Promise.race([saveCustomData(), new Promise((resolve) => setTimeout(resolve, SWITCH_WAIT_MS))]);
  if (mine !== switches) return;
  leaveLeague(scope);
  await loadCustomData();
}

let isFollowing = false;

/** What changes the stored tables: another window, another league on air, a service that is there again. */
function followOthers(): void {
  if (isFollowing) return;
  isFollowing = true;
  getOverlayHubClient().on('tableDrafts', ({ revisions }) => {
    if (!customData.get().stored) return;
    // In turn: the news of what this window stores comes before the answer to it.
    void inTurn(async () => {
      const { stored, league } = customData.get();
      return !stored || (revisions[league ?? ''] ?? 0) <= stored.revision || readStored();
    });
  });
  getOverlayHubClient().on('customData', ({ revision }) => {
    if (!customData.get().stored) return;
    void inTurn(async () => {
      const { stored, scope } = customData.get();
      return scope !== null || stored?.live.revision === revision || readStored();
    });
  });
  onServiceBack(() => {
    const { stored, dirty, busy, fault } = customData.get();
    const isOld = !stored || fault?.error === 'network';
    if (dirty || (isOld && !busy)) void retryCustomData();
  });
}

// Whoever goes to another page of the editors takes the tables along: only a window that closes loses them.
registerOpenWork({
  save: () => saveCustomData().then(() => true),
  isAtRisk: () => customData.get().dirty || customData.get().parked.length > 0,
});
