// The races that the operator has yet to make rounds of, or to say that he wants none of them: an evening can have several.
import type { Log } from '../../lib/log.ts';
import type { RaceFinish } from '../championships/contracts.ts';
import { type WaitingFinish, waitingFinishFile } from './waitingFinishFile.ts';

/** Nobody has counted those before for weeks. */
const MOST = 12;

/** `isMadeUp`: such a race is forgotten with the run. */
export function createWaitingFinishes(
  folder: string,
  log: Pick<Log, 'warn'>,
  isMadeUp: () => boolean,
  onChange: (waiting: readonly WaitingFinish[]) => void = () => {},
) {
  const file = waitingFinishFile(folder, log);
  let waiting: readonly WaitingFinish[] = [];
  const madeUp = new WeakSet<WaitingFinish>();

  function change(next: readonly WaitingFinish[]) {
    const stored = (all: readonly WaitingFinish[]) => all.filter((one) => !madeUp.has(one));
    const [before, after] = [stored(waiting), stored(next)];
    waiting = next;
    onChange(waiting);
    if (before.length !== after.length || before.some((one, index) => one !== after[index]))
      void file.save(after);
  }

  return {
    /** The oldest first. */
    all: () => waiting,
    add(finish: WaitingFinish) {
      if (isMadeUp()) madeUp.add(finish);
      // A race that is run again takes its own place.
      const others = waiting.filter(({ race }) => race.roundKey !== finish.race.roundKey);
      const next = [...others, finish];
      // An evening of made-up races pushes no real one out.
      const ofItsKind = next.filter((one) => madeUp.has(one) === madeUp.has(finish));
      const tooMany = new Set(ofItsKind.slice(0, -MOST));
      change(next.filter((one) => !tooMany.has(one)));
    },
    /** It has been counted, or isn't wanted. */
    dismiss(race: RaceFinish | null | undefined) {
      if (race) change(waiting.filter((one) => one.race.roundKey !== race.roundKey));
    },
    async restore(): Promise<RaceFinish | null> {
      const known = await file.load();
      // A race may have ended meanwhile.
      waiting = [...known, ...waiting];
      onChange(waiting);
      return known.at(-1)?.race ?? null;
    },
  };
}
