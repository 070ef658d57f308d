/*
 * Gives the page its maintenance steps together with one message and one busy flag. Each step
 * clears the message first, calls a bridge method that may be absent, and turns the answer or the
 * error into the next message. Resetting and wiping share clear, which also sets the flag.
 */
import { useState } from 'react';
import { messageOf } from '#common/lib/messageOf.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import '../settingsTexts.ts';

interface Outcome {
  readonly ok: boolean;
  readonly text: string;
}

/** The steps of the page "Backup and reset", with what became of the last one. */
export function useMaintenance() {
  const t = useTranslate();
  const [message, setMessage] = useState<Outcome | null>(null);
  const [isClearing, setClearing] = useState(false);

  const say = (ok: boolean, key: string, vars: Record<string, string>) =>
    setMessage({ ok, text: t(`control.settings.reset.msg.${key}`, vars) });
  const fail = (key: string) => (error: unknown) => say(false, key, { error: messageOf(error) });

  /** The service starts again when it is done, and these pages with it. */
  async function clear(run: (() => Promise<void>) | undefined, failed: string) {
    setMessage(null);
    setClearing(true);
    await run?.().catch((error: unknown) => {
      fail(failed)(error);
      // Only a failure takes the flag back; after success it stays set until the pages load anew.
      setClearing(false);
    });
  }

  return {
    message,
    isClearing,
    async exportBackup() {
      setMessage(null);
      await getBridge()
        .exportConfig?.()
        .then(({ saved: path, missing }) => {
          // Without a path nothing was saved, and no message appears.
          if (!path) return;
          if (!missing) return say(true, 'backupExported', { path });
          const text = t('control.settings.savedWithout', {
            path,
            leagues: missing.join(', '),
          });
          // The file exists, yet the outcome is not ok because some leagues are not in it.
          setMessage({ ok: false, text });
        }, fail('backupFailed'));
    },
    // A failure comes either as an answer without "saved" or as a rejection; both end in the same
    // text.
    async saveDiagnostics() {
      setMessage(null);
      await getBridge()
        .saveDiagnostics?.()
        .then(
          (answer) =>
            'saved' in answer
              ? say(true, 'diagSaved', { path: answer.saved })
              : say(false, 'diagFailed', { error: answer.error }),
          fail('diagFailed'),
        );
    },
    // The method is handed over detached from its bridge, so it must not rely on "this".
    reset: () => clear(getBridge().resetToFactory, 'resetFailed'),
    wipe: () => clear(getBridge().wipeAllData, 'wipeFailed'),
  };
}
