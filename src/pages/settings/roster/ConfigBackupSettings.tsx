/*
 * Writes the settings to a file and brings them back from one. An import has two steps: `read`
 * parses the file and remembers it, and `apply` runs after the operator has confirmed. Where the
 * bridge can restore, it gets the settings, roster, leagues and tables; otherwise the overlay
 * client is fed and the page reloads. In both cases the page's own layout goes into local storage
 * first. `useSteps` runs the steps and supplies the note shown below the buttons.
 */
import { useState } from 'react';
import { decodeText } from '#common/league/csv.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { useDataLink } from '../../core/bridge/useDataLink.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { ConfirmDialog } from '../../core/ui/Dialog.tsx';
import { FileButton } from '../../core/ui/FileButton.tsx';
import { Line } from '../../core/ui/Line.tsx';
import { applyConfigFile, type ConfigFile, readConfigFile } from './readConfigFile.ts';
import { StepNoteLine } from './StepNoteLine.tsx';
import { type StepNote, useSteps } from './useSteps.ts';
import './rosterTexts.ts';
import '../settingsTexts.ts';

/** Lets the operator read what happened. */
const RELOAD_AFTER_MS = 900;
const wait = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

/** All settings as a file, and back. */
export function ConfigBackupSettings() {
  const t = useTranslate();
  // Either may be missing: without `exportConfig` there is no export button, without
  // `restoreConfig` an import takes the browser's way.
  const { exportConfig, restoreConfig } = getBridge();
  const { note, running, run } = useSteps();
  const [chosen, choose] = useState<ConfigFile | null>(null);
  // What this machine shows then is another one's; its own settings rest, unseen.
  const link = useDataLink();
  const rests = running !== null || link !== null;
  const say = (key: string, vars?: Record<string, string>) => t(`control.settings.roster.cfg.${key}`, vars);

  const save = async (): Promise<StepNote | null> => {
    const { saved: path, missing } = (await exportConfig?.()) ?? {};
    if (!path) return null;
    // A file was written, yet it counts as not ok when leagues are missing from it, and the note
    // names them.
    return missing
      ? { ok: false, text: t('control.settings.savedWithout', { path, leagues: missing.join(', ') }) }
      : { ok: true, text: say('exported', { path }) };
  };
  const read = async (file: File): Promise<StepNote | null> => {
    const config = readConfigFile(decodeText(new Uint8Array(await file.arrayBuffer())));
    // A string from the reader is the reason for refusal and doubles as the text key. It also
    // clears an earlier choice, so a bad file can't leave the previous one waiting for
    // confirmation.
    const isRead = typeof config !== 'string';
    choose(isRead ? config : null);
    return isRead ? null : { ok: false, text: say(config) };
  };
  const apply = async (config: ConfigFile): Promise<StepNote> => {
    // Null marks a key that wasn't stored before, so that undoing removes it instead of leaving
    // the imported text.
    const before = config.layout.map(([key]) => [key, localStorage.getItem(key)] as const);
    for (const [key, text] of config.layout) storeText(key, text);
    if (restoreConfig) {
      // The service starts again a moment after its answer: what the page keeps must be stored by then.
      const { settings, roster, leagues, tables } = config;
      await restoreConfig(settings, roster, leagues, tables).catch((error) => {
        // The layout goes back to what it was when the service refuses, and the error is thrown on
        // so that `importFailed` can word it.
        for (const [key, text] of before) text === null ? localStorage.removeItem(key) : storeText(key, text);
        throw error;
      });
      return { ok: true, text: say('restored') };
    }
    // A page in a plain browser can change only what is on air.
    await applyConfigFile(config, getOverlayHubClient(), wait);
    // The timer is set only after the config has been applied; a failure above leaves the page as
    // it is, with its note.
    setTimeout(() => location.reload(), RELOAD_AFTER_MS);
    return { ok: true, text: say('imported') };
  };
  // Matched as a part of the message, so text around the code doesn't matter.
  const exportFailed = (error: string) =>
    error.includes('disk_full') ? say('exportFull') : say('exportFailed', { error });
  const importFailed = (error: string) => say('importFailed', { error });

  return (
    <Line size="l" label={say('label')} hint={say('hint')}>
      {exportConfig && (
        <Button icon="download" disabled={rests} onClick={() => run('export', save, exportFailed)}>
          {say('export')}
        </Button>
      )}
      <FileButton
        icon="file-import"
        accept=".json,application/json"
        disabled={rests}
        onPick={([file]) => void run('read', () => read(file), importFailed)}
      >
        {say('import')}
      </FileButton>
      {link && <p className="set-note">{say('linked', { name: link.senderName })}</p>}
      <StepNoteLine note={note} />
      {chosen && (
        <ConfirmDialog
          title={say('importConfirm')}
          text={say(restoreConfig ? 'restoreNow' : 'importNow')}
          confirmWords={say('importYes')}
          onCancel={() => choose(null)}
          onConfirm={() => {
            // Closes the dialog before the work starts. `chosen` in this closure still holds the
            // file, so `apply` gets it although the state is already null.
            choose(null);
            void run('import', () => apply(chosen), importFailed);
          }}
        />
      )}
    </Line>
  );
}

function storeText(key: string, text: string): void {
  // `setItem` throws when the quota is used up; caught here, so the remaining keys and the rest of
  // the import still go ahead.
  try {
    localStorage.setItem(key, text);
  } catch {
    // A full storage: the window keeps the arrangement that it has.
  }
}
