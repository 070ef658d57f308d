// What became of the rulings of automatic race control, by the names that pages gave them. Two pages may come to the
// same one, and a page that got no answer asks again, also after a restart of the service.
import { join } from 'node:path';
import * as v from 'valibot';
import { createFileQueue } from '../../lib/fileQueue.ts';
import { readChecked } from '../../lib/folderFiles.ts';
import type { Log } from '../../lib/log.ts';
import { writeFileAtomic } from '../../lib/writeFileAtomic.ts';

export type RulingOutcome = 'sent' | 'stopped';

export interface Rulings {
  outcomeOf(name: string): RulingOutcome | undefined;
  note(name: string, outcome: RulingOutcome): void;
  /** It came to nothing: whoever asks again may send it. */
  forget(name: string): void;
}

const KEPT_RULINGS = 1000;
/** Longer than a restart takes. Later the same name may mean another race: those away from the service have no number. */
const EXPIRE_MS = 15 * 60_000;

const fileSchema = v.array(
  v.object({ name: v.string(), outcome: v.picklist(['sent', 'stopped']), at: v.number() }),
);
type RulingsFile = v.InferOutput<typeof fileSchema>;
const isRulingsFile = (value: unknown): value is RulingsFile => v.is(fileSchema, value);

export async function openRulings(
  folder: string,
  log: Pick<Log, 'warn'>,
  now: () => number = Date.now,
): Promise<Rulings> {
  const path = join(folder, 'rulings.json');
  const queue = createFileQueue(log, 'rulings');
  const found = (await queue(() => readChecked(path, isRulingsFile), null)) ?? [];
  let rulings = found.filter(({ at }) => now() - at < EXPIRE_MS);
  const keep = (next: RulingsFile) => {
    rulings = next;
    const text = JSON.stringify(rulings);
    void queue(() => writeFileAtomic(path, text, `${path}.tmp`), undefined);
  };
  return {
    outcomeOf: (name) => rulings.find((ruling) => ruling.name === name)?.outcome,
    note: (name, outcome) => keep([...rulings, { name, outcome, at: now() }].slice(-KEPT_RULINGS)),
    forget: (name) => keep(rulings.filter((ruling) => ruling.name !== name)),
  };
}
