// What the sending machine last showed: after a restart pages look right before the link is up.
import { jsonFileStorage } from '../../lib/jsonFileStorage.ts';
import type { Log } from '../../lib/log.ts';
import type { SharedMeta } from './metaFrames.ts';
import { soundMeta } from './soundMeta.ts';

/** A slider changes the configuration many times a second. */
const SAVE_MS = 2000;

export async function openLinkMetaFile(path: string, log: Pick<Log, 'warn'>) {
  const storage = jsonFileStorage(path);
  let kept = soundMeta(await storage.read().catch(() => null));
  let timer: NodeJS.Timeout | undefined;
  let saving: Promise<void> = Promise.resolve();

  function write() {
    clearTimeout(timer);
    timer = undefined;
    saving = saving
      .then(() => storage.write(kept))
      .catch((error) => log.warn('[link] what the sender shows was not kept', { error: String(error) }));
  }

  return {
    startMeta: kept,
    save({ theme, sceneConfig }: SharedMeta) {
      if (!theme && !sceneConfig) return;
      kept = { ...kept, ...(theme && { theme }), ...(sceneConfig && { sceneConfig }) };
      timer ??= setTimeout(write, SAVE_MS);
    },
    async flush() {
      if (timer) write();
      await saving;
    },
  };
}
