// A league's set-up leaves for another machine as one file, and comes in from one.
import type { AddressInfo } from 'node:net';
import type { SetupBridge } from '#common/domain/bridge/setups.ts';
import { defaultDataScope, isAnyLeague, leagueSlug } from '#common/domain/dataScope.ts';
import type { SeriesProfile } from '#common/domain/settings.ts';
import { decodeText } from '#common/league/csv.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { messageOf } from '#common/lib/messageOf.ts';
import { fileSize } from '../../hub/server/files.ts';
import { readBytesWhenFree } from '../../lib/readWhenFree.ts';
import { type SetupAsset, setupLimits, validateSetupFile } from '../../settings/setupFile.ts';
import { asText } from '../../shell/bridge/arguments.ts';
import { settingsSaved } from '../../shell/bridge/handlers/setups.ts';
import type { Handlers } from '../../shell/bridge/server.ts';
import type { RoomDeps } from '../../shell/room.ts';
import type { LeaguePart } from '../leaguePart.ts';
import { buildSetupBundle } from './buildSetupBundle.ts';
import { importSetupBundle, refused } from './importSetupBundle.ts';
import { readMedia } from './mediaRefs.ts';

/**
 * Registers two bridge handlers that write a series profile to a JSON file and read one back in.
 * The export bundles the stored profile with its pictures, validates the bundle and only then asks
 * where to save it. The import checks the size, parses the file, has its pictures sent to this
 * machine's own HTTP server, fits the league to those known here and saves the profile last. A
 * closed file dialog is answered with `canceled`, not treated as an error.
 */
const UPLOAD_MS = 30_000;
const file = { extensions: ['json'], description: 'QOR league setup' };
/**
 * Keyed by the kind of asset, so a new kind doesn't compile until it has a path here.
 */
const uploadPaths: Readonly<Record<SetupAsset['kind'], string>> = {
  carnum: '/api/carnum/upload',
  bumper: '/api/bumper/upload/setup-asset?hash=1',
};

export function setupFilesPart({ settings, folders, links }: RoomDeps): LeaguePart {
  const media = { carnum: folders.carnum, bumper: folders.bumpers };
  return {
    register(bridge, { server }) {
      const handlers: Handlers<SetupBridge> = {
        async exportSeriesProfileBundle(caller, name, options) {
          const profile = settings.getSeriesProfile(asText(name));
          if (!profile) return refused('setup not found');
          // Only a literal `true` takes the camera ids along; any other value, or none, leaves
          // them out.
          const { bundle, skipped } = await buildSetupBundle(profile, {
            includeCameraIds: isRecord(options) && options.includeCameraIds === true,
            readAsset: (ref) => readMedia(ref, media, setupLimits.imageBytes),
          });
          // No machine would take it.
          const checked = validateSetupFile(bundle);
          // Comes before the dialog, so that nobody picks a file name for a bundle that is then
          // refused.
          if (!checked.ok) return checked;
          const window = await caller.window();
          try {
            // Each run of characters other than letters, digits, `_`, `.` and `-` becomes one `_`:
            // "GT3 / Winter" is offered as `GT3_Winter.qor-setup.json`. Letters of any script
            // stay, and an empty name gives `setup`.
            const suggestedName = `${profile.name.replace(/[^\p{L}\p{N}_.-]+/gu, '_') || 'setup'}.qor-setup.json`;
            const saved = await window.saveFile({ ...file, suggestedName, data: JSON.stringify(bundle) });
            if (!saved) return { ok: false, canceled: true };
          } catch (error) {
            return refused(`could not write the file (${messageOf(error)})`);
          }
          return { ok: true, name: profile.name, assets: bundle.assets.length, skipped: skipped.length };
        },
        async importSeriesProfileBundle(caller) {
          const window = await caller.window();
          const chosen = await window.openFile(file);
          if (!chosen) return { ok: false, canceled: true };
          // Looks at the size on disk first, so that a file over the limit isn't read into memory.
          // A size of null counts as 0 and leaves the decision to the read below.
          if (((await fileSize(chosen.path)) ?? 0) > setupLimits.fileBytes) {
            return refused('setup file too large');
          }
          // A file that can't be read and one that isn't JSON both become null, which goes on to
          // `importSetupBundle` instead of rejecting here.
          const parsed = await readBytesWhenFree(chosen.path)
            .then((bytes) => JSON.parse(decodeText(bytes)))
            .catch(() => null);
          // The cast holds only while the server listens on a port: `address()` is null before
          // that.
          const { port } = server.address() as AddressInfo;
          const { classNames: names, classColors: colors } = settings.get();
          const result = await importSetupBundle(parsed, {
            upload: (kind, bytes) => upload(`http://127.0.0.1:${port}${uploadPaths[kind]}`, bytes),
            existing: settings.listSeriesProfiles(),
            classes: { names, colors },
            looks: (id) =>
              [settings.themes.draft, settings.themes.published].flatMap((shelf) => {
                // An id can be on both shelves, so one id gives up to two looks, the draft first.
                // `id` is written last and wins over one inside the look.
                const look = shelf.get(id);
                return look ? [{ ...look, id }] : [];
              }),
            now: new Date(),
          });
          if (!result.ok) return result;
          const { assets, skipped } = result;
          const scopes = (await links.dataScopes?.list()) ?? [];
          // The profiles are listed again, not reused from `existing`, so a league saved while the
          // pictures went up is seen too.
          const profile = withLeagueHere(result.profile, settings.listSeriesProfiles(), scopes);
          settings.saveSeriesProfile(profile);
          await settingsSaved(settings);
          return { ok: true, name: profile.name, assets, skipped };
        },
      };
      bridge.register<SetupBridge>(handlers);
    },
  };
}

/**
 * One of a league that is known here joins it. Any other league gets data of its own: that of the first league has the same
 * name on each machine.
 */
function withLeagueHere(
  setup: SeriesProfile,
  here: readonly SeriesProfile[],
  scopes: readonly string[],
): SeriesProfile {
  if (!setup.league) return setup;
  const { league } = setup;
  const leagues = here.flatMap((one) => one.league ?? []);
  // An id that `isAnyLeague` accepts can't tell two leagues apart, so the name gives one. The set
  // of taken names is empty on purpose: a suffix against duplicates would keep a second setup of
  // the same league from finding the first.
  const id = isAnyLeague(league.id) ? leagueSlug(league.name, new Set()) : league.id;
  // The second test finds a league here that still has the shared id, which the slug from the name
  // wouldn't match. It needs the name as well, since that id alone proves nothing.
  const known = leagues.find((one) => one.id === id || (one.id === league.id && one.name === league.name));
  // The league as it is kept here replaces the imported one whole, with its data scope.
  if (known) return { ...setup, league: known };
  const taken = leagues.flatMap((league) => [league.id, league.dataScope]);
  // The scope from the file is dropped. The new one must differ from the default, the listed
  // scopes and each id and scope of the leagues here, or two leagues would share their data.
  const dataScope = leagueSlug(league.name, new Set([defaultDataScope, ...scopes, ...taken]));
  return { ...setup, league: { ...league, id, dataScope } };
}

/** Through the door that checks all pictures of this machine. */
async function upload(address: string, bytes: Buffer): Promise<string> {
  const response = await fetch(address, {
    method: 'POST',
    body: new Uint8Array(bytes),
    signal: AbortSignal.timeout(UPLOAD_MS),
  });
  const answer: unknown = await response.json().catch(() => null);
  // A good status isn't enough: the body must also say `ok: true` and give a url.
  if (response.ok && isRecord(answer) && answer.ok === true && typeof answer.url === 'string') {
    return answer.url;
  }
  // The server's own error text comes first; without one the status is left, such as `HTTP 413`.
  throw new Error((isRecord(answer) && asText(answer.error)) || `HTTP ${response.status}`);
}
