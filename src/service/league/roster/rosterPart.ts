/*
 * Connects the operator's roster file with the bridge, the championships and the hub. Editing and
 * importing both go through one function, which replaces the file, renames the drivers in the
 * championships, refreshes the runtime and waits for the settings to be saved. The handlers are
 * made before there is a runtime; register brings it later. The hub is told after each change
 * whether any driver is listed.
 */
import type { RosterBridge } from '#common/domain/bridge/roster.ts';
import { csvColumns, rosterHeaders, unknownHeads } from '#common/domain/columns/csv.ts';
import { decodeText, readCsv, writeCsv } from '#common/league/csv.ts';
import { parseRosterCsv } from '#common/league/roster/parseRosterCsv.ts';
import { renameEntries } from '#common/league/roster/renameEntries.ts';
import { withWholeNames } from '#common/league/wholeNames.ts';
import { readBytesWhenFree } from '../../lib/readWhenFree.ts';
import type { AppRuntime } from '../../runtime/contracts.ts';
import { asText } from '../../shell/bridge/arguments.ts';
import { settingsSaved } from '../../shell/bridge/handlers/setups.ts';
import type { Handlers } from '../../shell/bridge/server.ts';
import type { RoomDeps } from '../../shell/room.ts';
import { sheetLinkOf } from '../championships/sheetBinding.ts';
import type { LeaguePart } from '../leaguePart.ts';
import { openRosterFile } from './rosterFile.ts';

const TEMPLATE = `custId,displayName,team,country,carClass,division,hometown,iRating
123456,Alex Example,Example Racing,DE,GT3,Pro,Hamburg,2500
`;

export async function rosterPart({ folders, settings, usage, links, log }: RoomDeps): Promise<LeaguePart> {
  const roster = await openRosterFile({ path: folders.roster, log });
  links.roster = roster;
  // Null until register is called; up to then no simulator name can be looked up.
  let runtime: AppRuntime | null = null;

  /** Championships would go on with the names of before, beside the new ones on the tower. */
  async function replaceAndRename(text: string, { isByHand = false } = {}): Promise<number> {
    // Must be taken before the replacement. The file makes another map for the new text, so this
    // one keeps the old names to compare with.
    const before = roster.rows();
    // When this rejects, no championship has been touched yet.
    const count = await roster.replace(text);
    const rows = roster.rows();
    // Whom the new list leaves out the simulator names again.
    const nameNow = (custId: number) =>
      rows.get(custId)?.displayName || (before.get(custId)?.displayName && runtime?.simNameOf(custId));
    // From "Kim" to "Kimi" is relisted, from "Kim" to "Kim" is not. From no name to "Kim" counts
    // only in an edit by hand.
    const isRelisted = (custId: number) => {
      const [old, now] = [before.get(custId)?.displayName, rows.get(custId)?.displayName];
      // A whole list that is the first one doesn't mean anybody who was corrected in a championship.
      return Boolean((old || isByHand) && now && old !== now);
    };
    for (const [id, championship] of Object.entries(settings.getAllChampionships())) {
      // Their sources name the drivers.
      if (championship.config.cloudSeason || sheetLinkOf(championship.config)) continue;
      const named = renameEntries(
        championship,
        nameNow,
        (custId) => before.get(custId)?.displayName ?? runtime?.simNameOf(custId),
        isRelisted,
      );
      // The same object back means that no entry changed, and nothing is saved.
      if (named !== championship) settings.saveChampionshipById(id, named);
    }
    runtime?.refreshChampionship();
    // Whoever reads that the list was taken has the new names everywhere, also after a crash in the next moment.
    await settingsSaved(settings);
    return count;
  }

  const handlers: Handlers<RosterBridge> = {
    getRosterCsv: () => roster.readText(),
    // Replaces the file only: unlike an edit or an import, it leaves the names in the
    // championships as they are.
    async setRosterCsv(_caller, text) {
      const count = await roster.replace(asText(text));
      log.info(`[runtime] roster set from a league setup: ${count} drivers`);
      return count;
    },
    async editRoster(_caller, text) {
      const count = await replaceAndRename(asText(text), { isByHand: true });
      log.info(`[runtime] roster edited: ${count} drivers`);
      return count;
    },
    async importRoster(caller) {
      const window = await caller.window();
      const file = await window.openFile({ extensions: ['csv'], description: 'CSV' });
      if (!file) return null;
      try {
        const given = decodeText(await readBytesWhenFree(file.path));
        const cells = readCsv(given);
        const [header = [], ...lines] = withWholeNames(cells);
        // The header is still the same array when no names had to be put together; then the text
        // is kept just as it was given. Otherwise it is written anew from the cells.
        const text = header === cells[0] ? given : writeCsv([header, ...lines]);
        // A file without drivers is the wrong one: the roster stays.
        const count = parseRosterCsv(text).size && (await replaceAndRename(text));
        // The count is 0 when no line gave a driver, and then nothing was replaced.
        usage.noteOutcome('roster_import', count > 0 ? 'ok' : 'schema');
        if (count > 0) usage.feature('roster_import');
        log.info(`[runtime] roster imported: ${count} drivers (${file.path})`);
        // Without this an empty file would be reported as one that lacks its id column.
        const hasHeads = header.some((head) => head.trim() !== '');
        const lacksIdColumn = hasHeads && csvColumns(header, rosterHeaders).custId === undefined;
        // Lines without a valid id and repeated ids both count as left out: three lines that give
        // one driver make 2.
        return {
          count,
          leftOut: Math.max(0, lines.length - count),
          lacksIdColumn,
          passedOver: unknownHeads(header, rosterHeaders),
        };
      } catch (error) {
        usage.noteOutcome('roster_import', 'other');
        throw error;
      }
    },
    async exportRosterTemplate(caller) {
      const window = await caller.window();
      const file = { suggestedName: 'roster.csv', extensions: ['csv'], description: 'CSV' };
      return window.saveFile({ ...file, data: TEMPLATE });
    },
  };

  return {
    services: {
      start({ hub }) {
        // Runs after the rows were swapped, as the file emits last, so the size is that of the new
        // list.
        roster.onChange(() => hub.setRuntimeMeta({ rosterLoaded: roster.rows().size > 0 }));
      },
    },
    register(bridge, started) {
      runtime = started;
      bridge.register<RosterBridge>(handlers);
    },
  };
}
