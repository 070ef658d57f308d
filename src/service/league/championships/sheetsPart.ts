// Championships that a league keeps in a spreadsheet of its own.
import type { ChampionshipBridge } from '#common/domain/bridge/championships.ts';
import type { SheetSource } from '#common/domain/live/championshipSources.ts';
import { championshipFromSheet } from '../../document/sheets/championshipFromSheet.ts';
import { createSheetClient } from '../../document/sheets/sheetClient.ts';
import { isLoopbackUrl } from '../../lib/isLoopbackUrl.ts';
import type { AppRuntime } from '../../runtime/contracts.ts';
import { asText } from '../../shell/bridge/arguments.ts';
import type { RoomDeps } from '../../shell/room.ts';
import type { LeaguePart } from '../leaguePart.ts';
import type { RaceFinish } from './contracts.ts';
import { importWorkbook } from './importWorkbook.ts';
import { knownToken } from './knownToken.ts';
import { createMockSheetRoster } from './mockSheetRoster.ts';
import { readSeasonEntries } from './readSeasonEntries.ts';
import { createRosterExport } from './rosterExport.ts';
import { ownSheetOf, type SheetBinding, sheetBindingKey, sheetLinkOf } from './sheetBinding.ts';
import { createSheetFinishPusher } from './sheetFinishPusher.ts';
import { createSheetSchedule } from './sheetSchedule.ts';
import { createSheetSync } from './sheetSync.ts';

/**
 * Three ways lead in: `links.sheets` takes finished races, `services` is called by the runtime as
 * it runs, and `register` answers the operator's requests. They share one client, one sync and one
 * pusher.
 */
export function sheetsPart({ settings, simulator, hosted, usage, links, log }: RoomDeps): LeaguePart {
  // Null until `start`. Syncs and bridge calls may come earlier, hence the `?.` where it is used.
  let runtime: AppRuntime | null = null;
  let shown: { inputs: readonly unknown[]; source: SheetSource } | null = null;
  const client = createSheetClient();
  const configOf = (id: string) => {
    const all = settings.getAllChampionships();
    // Ids come in over the bridge as any text. Without this check one like 'constructor' would
    // find a member that every object inherits.
    return Object.hasOwn(all, id) ? all[id]?.config : undefined;
  };
  // An empty token falls through to the default one as well, which `??` would not do.
  const tokenOf = (id: string) => settings.getChampionshipSheetToken(id) || settings.getDefaultSheetToken();

  const sheets = createSheetSync({
    client,
    settings,
    tokenOf,
    usage,
    changed: () => runtime?.refreshChampionship(),
  });
  const pusher = createSheetFinishPusher(client);
  const roster = createRosterExport({
    client: hosted.mock ? createMockSheetRoster() : client,
    configOf,
    tokenOf,
    log,
    readSeason: (link) => readSeasonEntries(hosted, link),
  });
  const schedule = createSheetSchedule({ client, source: scheduleSource, log });

  /** The active championship's sheet, else the first that there is. */
  function scheduleSource() {
    // A schedule from the outside scoring service goes before any sheet's.
    if (links.scoring?.schedule()) return null;
    // The active id comes up twice here. That does no harm, as it gives the same link or none both
    // times.
    const ids = [settings.getActiveChampionshipId(), ...Object.keys(settings.getAllChampionships())];
    for (const id of ids) {
      const link = ownSheetOf(configOf(id));
      if (link) return { link, key: sheetBindingKey(id, link), token: tokenOf(id) };
    }
    return null;
  }

  async function push(
    id: string,
    link: SheetBinding,
    { finish, roundKey }: RaceFinish,
    trigger: 'auto' | 'manual',
  ) {
    // A made-up race is no league's, unless its sheet is made up too.
    if (simulator.mockField && !isLoopbackUrl(link.url))
      return { ok: false, error: 'a simulated race is not sent to a league', isSkipped: true } as const;
    const request = { championshipId: id, link, token: tokenOf(id), finish, roundKey, trigger };
    const answer = await pusher.push(request);
    // Reads the sheet back, so that the pushed rows become a round of the championship. Not
    // awaited: the answer about the push doesn't depend on it.
    if (answer.ok) void sheets.sync(id);
    return answer;
  }
  const nameOf = (id: string) => configOf(id)?.name || id;

  function sheetToWrite() {
    const link = ownSheetOf(configOf(settings.getActiveChampionshipId()));
    // Only the automatic push asks this. A machine with a `forwardDirector` leaves the writing
    // alone, so that one race isn't sent from two places.
    return link?.mode === 'readwrite' && !runtime?.forwardDirector ? link : null;
  }

  links.sheets = {
    wantsRaces: () => sheetToWrite() !== null,
    async raceOver(race) {
      // Both are read before the push is awaited, so the race stays with the championship that was
      // active when it ended, whichever is chosen meanwhile.
      const id = settings.getActiveChampionshipId();
      const link = sheetToWrite();
      if (!link || race.finish.rows.length === 0) return false;
      const { finish, roundKey } = race;
      const answer = await push(id, link, race, 'auto');
      if (answer.ok)
        log.info(
          `[runtime] gsheet: pushed ${finish.rows.length}-row finish "${finish.label}" to "${nameOf(id)}" (${answer.appended} rows, round ${roundKey})`,
        );
      else if (answer.isSkipped)
        log.warn(
          `[runtime] gsheet: finish auto-push skipped for "${nameOf(id)}" (round ${roundKey}): ${answer.error}; use "Push last finish now" if this finish belongs there`,
        );
      else log.warn(`[runtime] gsheet: finish push failed (${answer.error})`);
      // False tells the caller that the sheet doesn't have the race, as it does above when there
      // is no sheet to write to or no row to send.
      return answer.ok;
    },
    // Takes the championship that is named, active or not, and needs only a sheet of its own, in
    // whatever mode.
    async pushNow(id, race) {
      const link = ownSheetOf(configOf(id));
      if (!link) return { ok: false, error: 'not sheet-backed' };
      if (!race?.finish.rows.length)
        return { ok: false, error: 'no classified field yet — join a session with cars, then try again' };
      const answer = await push(id, link, race, 'manual');
      if (!answer.ok) {
        log.warn(`[runtime] gsheet: manual finish push failed (${answer.error})`);
        return { ok: false, error: answer.error };
      }
      log.info(
        `[runtime] gsheet: manual push of "${race.finish.label}" to "${nameOf(id)}" (${answer.appended} rows, round ${race.roundKey})`,
      );
      return answer;
    },
  };

  /** The same record until something in it changes: it is asked for with every state of the race. */
  function sourceOf(id: string, link: SheetBinding): SheetSource {
    const lastPush = pusher.lastOutcome(id, link);
    const lastRosterExport = roster.lastOutcome(id, link);
    const status = sheets.status(id, link);
    const inputs = [status, lastPush, lastRosterExport];
    // Compared by identity: as long as all three are the same objects, the record made from them
    // is handed out again.
    if (shown?.inputs.every((input, index) => input === inputs[index])) return shown.source;
    const source = {
      ...(status ?? { state: 'syncing' as const }),
      ...(lastPush && { lastPush }),
      ...(lastRosterExport && { lastRosterExport }),
    };
    shown = { inputs, source };
    return source;
  }

  return {
    services: {
      start(started) {
        runtime = started;
      },
      sync() {
        if (!runtime) return;
        // While the outside service provides the championship the sheet isn't polled for
        // standings. The calendar is polled regardless, and `scheduleSource` decides for itself.
        if (!links.scoring?.championship()) sheets.poll(settings.getActiveChampionshipId());
        void schedule.poll(runtime);
      },
      refreshSources() {
        // A machine that shows another one's race shows its championship too.
        if (!runtime || runtime.forwardDirector) return;
        const id = settings.getActiveChampionshipId();
        const link = links.scoring?.championship() ? null : sheetLinkOf(configOf(id));
        const source = link && sourceOf(id, link);
        // This works because `sourceOf` returns the same record while nothing has changed. A fresh
        // one each time would publish the meta at every call.
        if (source !== runtime.hub.meta.championshipSheetSource)
          runtime.hub.setRuntimeMeta({ championshipSheetSource: source });
      },
    },
    register(bridge) {
      bridge.register<ChampionshipBridge>({
        // A trial that saves nothing. The typed token goes first, then the one known for this
        // address, then the default.
        async testChampionshipSheet(_caller, url, token, tabPrefix) {
          const address = { url: asText(url).trim(), sheet: asText(tabPrefix).trim() };
          const own =
            asText(token).trim() || knownToken(settings, address.url) || settings.getDefaultSheetToken();
          const answer = await client.fetchSheetSnapshot(address, own);
          if (!answer.ok) return answer;
          // Built without a stored championship, so the name and rounds are what the sheet alone
          // gives.
          const { config, rounds } = championshipFromSheet(answer.snapshot);
          return {
            ok: true,
            name: config.name,
            drivers: answer.snapshot.roster.length,
            rounds: rounds.length,
          };
        },
        syncChampionshipSheet: (_caller, id) => sheets.sync(asText(id)),
        async importChampionshipWorkbook(_caller, url, token) {
          // `sync` is passed on without its object, which works because it doesn't use `this`.
          const tools = { client, settings, sync: sheets.sync, log };
          const answer = await importWorkbook(tools, asText(url), asText(token));
          // Another one is active now, also while no simulator runs.
          runtime?.refreshChampionship();
          return answer;
        },
        previewRosterExport: (_caller, id) => roster.preview(asText(id)),
        writeRosterExport: (_caller, id, fingerprint) => roster.write(asText(id), asText(fingerprint)),
      });
    },
  };
}
