// Takes all championships of a league's workbook at once.
import { parseTopNPrefixes } from '#common/race/heats.ts';
import type { SheetClient } from '../../document/sheets/sheetClient.ts';
import type { Log } from '../../lib/log.ts';
import type { SettingsStore } from '../../settings/store.ts';
import { knownToken } from './knownToken.ts';
import { DEFAULT_POLL_SEC, sheetLinkOf } from './sheetBinding.ts';
import type { SheetSyncAnswer } from './sheetSync.ts';

export interface WorkbookImportOptions {
  client: Pick<SheetClient, 'listSheetChampionships'>;
  settings: SettingsStore;
  sync(championshipId: string): Promise<SheetSyncAnswer>;
  log: Pick<Log, 'info'>;
}

/**
 * Both numbers are counts from the sync or, when that failed, from what the settings hold.
 */
interface ImportedChampionship {
  name: string;
  drivers: number;
  rounds: number;
}
export type WorkbookAnswer =
  | { ok: true; created: number; updated: number; championships: ImportedChampionship[] }
  | { ok: false; error: string };

/** Who goes on to the next championship when the sheet names no number. */
const DEFAULT_TOP_N = 13;

/** Without a password the one that is known for the workbook serves, else the default one. */
export async function importWorkbook(
  { client, settings, sync, log }: WorkbookImportOptions,
  address: string,
  password: string,
): Promise<WorkbookAnswer> {
  const url = address.trim();
  const token = password.trim();
  if (!url) return { ok: false, error: 'no web-app URL set' };
  // Kept apart from the default password, which serves for the listing but is not stored with the
  // championships below.
  const known = token || knownToken(settings, url);
  const listed = await client.listSheetChampionships(url, known || settings.getDefaultSheetToken());
  if (!listed.ok) return listed;
  if (listed.championships.length === 0)
    return { ok: false, error: 'no championships found (need a Roster or Results tab)' };

  // By the prefix in the sheet, so that the second loop can turn the prefixes in qualifiesFrom
  // into ids.
  const idOf = new Map<string, string>();
  const championships: ImportedChampionship[] = [];
  let created = 0;
  for (const { name, prefix } of listed.championships) {
    // Address and prefix decide, not the name: a championship that was renamed here is still
    // found, and a second import updates it instead of creating another. The settings are read
    // anew on each pass because the loop itself adds to them.
    const existing = Object.entries(settings.getAllChampionships()).find(([, { config }]) => {
      const link = sheetLinkOf(config);
      return link?.url === url && link.sheet === prefix;
    });
    const id =
      existing?.[0] ?? settings.createChampionship(name || prefix || 'Championship', { isActive: false });
    idOf.set(prefix, id);
    if (!existing) {
      created += 1;
      // Only a new championship gets these values; an existing one keeps its own poll interval and
      // mode. The link and the password are saved first, since sync is given nothing but the id.
      change(id, { sheet: { url, sheet: prefix, pollSec: DEFAULT_POLL_SEC, mode: 'read' } });
    }
    if (known) settings.setChampionshipSheetToken(id, known);
    const synced = await sync(id);
    // Read after the sync, so that the name and the fallback counts are those it left behind. A
    // failed sync doesn't end the import.
    const { config, rounds } = settings.getAllChampionships()[id] ?? {};
    championships.push({
      name: config?.name || name,
      drivers: synced.ok ? synced.drivers : (config?.entries.length ?? 0),
      rounds: synced.ok ? synced.rounds : (rounds?.length ?? 0),
    });
  }

  // A pass of its own, because a championship may qualify from one that stands further down the
  // list and had no id yet in the first loop.
  for (const { prefix, qualifiesFrom } of listed.championships) {
    const id = idOf.get(prefix) ?? '';
    // Unknown prefixes and the championship's own are dropped. A source with no number, or with 0,
    // gets topN 13.
    const sources = parseTopNPrefixes(qualifiesFrom).flatMap(({ prefix: from, topN }) => {
      const championshipId = idOf.get(from);
      return championshipId && championshipId !== id ? [{ championshipId, topN: topN || DEFAULT_TOP_N }] : [];
    });
    // Without a usable source the stored qualifiesFrom stays as it is.
    if (sources.length > 0) change(id, { qualifiesFrom: sources });
  }
  // A Map keeps the order of insertion, so the workbook's first championship becomes the selected
  // one. The empty list has been turned away above.
  const [first = ''] = idOf.values();
  settings.selectChampionship(first);
  const updated = championships.length - created;
  log.info(
    `[runtime] gsheet: imported workbook — ${created} created, ${updated} updated (${championships.length} championships)`,
  );
  return { ok: true, created, updated, championships };

  function change(id: string, fields: object) {
    // Starts from what is stored at this moment, so the sync's changes survive. The given fields
    // replace whole entries of the config, and an id that is no longer stored is passed over.
    const store = settings.getAllChampionships()[id];
    if (store) settings.saveChampionshipById(id, { ...store, config: { ...store.config, ...fields } });
  }
}
