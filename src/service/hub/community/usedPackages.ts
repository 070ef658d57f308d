// Which shared designs were taken on this machine, and in which version.
import * as v from 'valibot';
import { createFileQueue } from '../../lib/fileQueue.ts';
import type { JsonStorage } from '../../lib/jsonFileStorage.ts';
import type { Log } from '../../lib/log.ts';

const usedPackage = v.object({ packageId: v.string(), version: v.number(), name: v.string() });
export type UsedPackage = v.InferOutput<typeof usedPackage>;
const file = v.object({ used: v.array(usedPackage) });

export function openUsedPackages(storage: JsonStorage, log: Pick<Log, 'warn'>) {
  const inTurn = createFileQueue(log, 'community');

  async function read(): Promise<UsedPackage[]> {
    const document = await storage.read().catch((error: unknown) => {
      // A file that only can't be read now stays.
      if (!(error instanceof SyntaxError)) throw error;
      return null;
    });
    if (document === undefined) return [];
    if (v.is(file, document)) return document.used;
    log.warn('[community] the damaged list of used designs was set aside');
    await storage.setAside();
    return [];
  }

  return {
    /** The one used last stands last. */
    list: () => inTurn<UsedPackage[]>(read, []),
    record: (used: UsedPackage) =>
      inTurn(async () => {
        const others = (await read()).filter(({ packageId }) => packageId !== used.packageId);
        await storage.write({ used: [...others, used] });
      }, undefined),
  };
}
