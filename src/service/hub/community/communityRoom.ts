// The library of designs that users share, as windows ask for it. Its code is loaded with the first question.
import type { CommunityBridge } from '#common/domain/bridge/community.ts';
import { communityLimits } from '#common/domain/community.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { isWholeWithin } from '#common/lib/isWholeWithin.ts';
import { jsonFileStorage } from '../../lib/jsonFileStorage.ts';
import { asName, asText } from '../../shell/bridge/arguments.ts';
import type { Room, RoomDeps } from '../../shell/room.ts';
import { checkProfile, checkReport, readQuery } from './checkInput.ts';

/**
 * Handlers turn what a window sends into checked values before the client sees them, and pass the
 * client's answers back. Usage events are counted here, not in the client.
 */
export function communityRoom(deps: RoomDeps): Room {
  const { usage } = deps;
  // Holds the promise rather than its result, so calls that arrive during loading wait for the
  // same library instead of opening a second one.
  let library: ReturnType<typeof openLibrary> | undefined;
  const open = () => {
    library ??= openLibrary(deps);
    return library;
  };

  return {
    register(bridge) {
      bridge.register<CommunityBridge>({
        async communityBrowse(_caller, asked) {
          const query = readQuery(asked);
          // Only the first page counts as a visit; asking for more of the same list has an offset
          // above 0.
          if (query.offset === 0) usage.trackEvent('community_browse', { view: 'list' });
          return (await open()).client.browse(query);
        },
        async communityDetail(_caller, id) {
          usage.trackEvent('community_browse', { view: 'package' });
          return (await open()).client.detail(asText(id));
        },
        communityUse: async (_caller, id) => (await open()).client.use(asText(id)),
        async communityRecordUse(_caller, use) {
          const { packageId, version, name } = isRecord(use) ? use : {};
          const id = asName(packageId);
          // A record without a usable id or with a version below 1 is ignored without an error,
          // and before the event is counted.
          if (!id || !isWholeWithin(version, 1)) return;
          usage.trackEvent('community_install', {});
          await (await open()).used.record({ packageId: id, version, name: asText(name) });
        },
        async communityUsed() {
          const { client, used } = await open();
          const all = await used.list();
          // With nothing remembered there is nothing to compare, so the library isn't asked.
          if (all.length === 0) return { ok: true, used: [] };
          // Those used last are most likely still in use.
          const ids = all.slice(-communityLimits.updateCheckIds).map(({ packageId }) => packageId);
          const answer = await client.latest(ids);
          // A failed lookup fails the whole call, so the window can't mistake it for a list
          // without updates.
          if (!answer.ok) return answer;
          const newer = ({ packageId, version }: (typeof all)[number]) => {
            // A package missing from the answer counts as version 0, which can't be newer, so it
            // gets null. With version 2 in use, an answer of 3 gives 3 and an answer of 2 gives
            // null.
            const latest = answer.versions[packageId] ?? 0;
            return latest > version ? latest : null;
          };
          // The full list is returned, although only its last entries were asked about; older ones
          // normally show no update.
          return { ok: true, used: all.map((entry) => ({ ...entry, latest: newer(entry) })) };
        },
        communityCreator: async () => (await open()).client.creator(),
        async communitySaveCreator(_caller, profile) {
          const checked = checkProfile(profile);
          // Refused input is answered straight away, without opening the library or making a
          // request.
          return checked.ok ? (await open()).client.saveCreator(checked.value) : checked;
        },
        communityAcceptTerms: async (_caller, version) => (await open()).client.acceptTerms(asText(version)),
        async communitySubmit(_caller, meta, bundle) {
          // Loaded on the first share, so browsing doesn't pay for it.
          const { prepareSubmission } = await import('./prepareSubmission.ts');
          const prepared = prepareSubmission(meta, bundle);
          if (!prepared.ok) return prepared;
          // Counted once the design has passed the checks but before it is sent, so a failed
          // upload counts too.
          usage.trackEvent('community_submit', {});
          return (await open()).client.submit(prepared.value);
        },
        async communityReport(_caller, report) {
          const checked = checkReport(report);
          return checked.ok ? (await open()).client.report(checked.value) : checked;
        },
      });
    },
  };
}

/**
 * Loads the real client or the made-up one, so the code of the other stays unloaded. Both keep the
 * same contract, and the handlers needn't know which they have.
 */
async function openLibrary({ hosted, folders, log }: RoomDeps) {
  const { openUsedPackages } = await import('./usedPackages.ts');
  return {
    used: openUsedPackages(jsonFileStorage(folders.communityUsed), log),
    client: hosted.mock
      ? (await import('./createMockCommunityClient.ts')).createMockCommunityClient()
      : (await import('./createCommunityClient.ts')).createCommunityClient(hosted),
  };
}
