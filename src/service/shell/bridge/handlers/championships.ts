/*
 * Lets pages list, read, edit and choose championships kept in the settings. Changes to the
 * championships themselves are followed by `changed`, so the race gets them without waiting for
 * the disk. Saving is the strict path: it checks the shape, then the id, then the revision, and
 * answers only once the settings are stored.
 */
import type { ChampionshipBridge, ChampionshipSaved } from '#common/domain/bridge/championships.ts';
import { readChampionship } from '#common/league/points/readChampionship.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import type { ChampionshipSettings } from '../../../settings/championships.ts';
import { asText } from '../arguments.ts';
import type { BridgeServer } from '../server.ts';
import { type SavedSettings, settingsSaved } from './setups.ts';

export function registerChampionships(
  bridge: BridgeServer,
  deps: {
    settings: ChampionshipSettings & SavedSettings;
    /** Hands the championships to the race at once. */
    changed(): void;
  },
): void {
  const { settings, changed } = deps;

  // Throws for what is no championship, but answers with an error for a missing id or a conflict,
  // which a page can meet in normal use.
  async function save(edited: unknown): Promise<ChampionshipSaved> {
    const championship = readChampionship(edited);
    if (!championship || !isRecord(edited)) throw new Error('this is no championship');
    const id = asText(edited.id);
    const stored = settings.getAllChampionships()[id];
    if (!stored) return { ok: false, error: 'NOT_FOUND' };
    // Keeps a stale page from overwriting newer work: one that still holds revision 3 is refused
    // once the stored one is 4.
    if (stored.revision !== edited.revision) return { ok: false, error: 'conflict' };
    settings.saveChampionshipById(id, championship);
    changed();
    await settingsSaved(settings);
    // Read again for the page's next save; the old number serves if the championship was deleted
    // during the wait.
    return { ok: true, revision: settings.getAllChampionships()[id]?.revision ?? stored.revision };
  }

  bridge.register<ChampionshipBridge>({
    listChampionships: () =>
      Object.entries(settings.getAllChampionships()).map(([id, { config }]) => ({ id, name: config.name })),
    getAllChampionships: () => settings.getAllChampionships(),
    getActiveChampionshipId: () => settings.getActiveChampionshipId(),
    getChampionship() {
      const championship = settings.getChampionship();
      return championship && { ...championship, id: settings.getActiveChampionshipId() };
    },
    saveChampionship: (_caller, edited) => save(edited),
    createChampionship(_caller, name, how) {
      const id = settings.createChampionship(asText(name), { waits: isRecord(how) && how.waits === true });
      changed();
      return id;
    },
    selectChampionship(_caller, id) {
      settings.selectChampionship(asText(id));
      changed();
    },
    deleteChampionship(_caller, id) {
      settings.deleteChampionship(asText(id));
      changed();
    },
    // Tells only whether there is a token; the token itself is not handed back.
    hasChampionshipSheetToken: (_caller, id) => settings.getChampionshipSheetToken(asText(id)) !== '',
    setChampionshipSheetToken: (_caller, id, token) =>
      settings.setChampionshipSheetToken(asText(id), asText(token)),
  });
}
