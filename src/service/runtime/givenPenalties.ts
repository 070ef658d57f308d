import type { ChatLine } from '#common/domain/live/payloads.ts';
import { parseStewardCommand } from '../race/control/stewardCommand.ts';

/** Two people who press the same key for one offence do so within this time. */
const SAME_DECISION_MS = 5_000;

export interface Ruling {
  line: string;
  /** What the car did. */
  reason?: string | undefined;
  /** The window that gives it, or "auto". */
  from?: string | undefined;
}

interface Given extends Ruling {
  driver: string;
  chatId: number | undefined;
  at: number;
}

/**
 * Penalties that have just gone to the simulator. The same one from another window is the same decision: sent again, the
 * car would have to serve it twice. Whoever wants to give it twice can do so.
 */
export function givenPenalties(now: () => number, takeBack: (seq: number) => void) {
  let given: Given[] = [];
  /** Penalties on record whose lines still wait to be typed, by the number of the line. */
  const waiting = new Map<number, number>();
  return {
    /** `chatId`: of the line in the simulator's chat. `seq`: of the penalty that it has put on record. */
    note(ruling: Ruling, { chatId, seq }: { chatId?: number | undefined; seq?: number | undefined }): void {
      const command = parseStewardCommand(ruling.line);
      const isTakenBack = (driver: string) =>
        command?.kind === 'clear' && (command.driver === null || command.driver === driver);
      given = given.filter(({ driver, at }) => now() - at < SAME_DECISION_MS && !isTakenBack(driver));
      if (command?.kind === 'penalty') given.push({ ...ruling, driver: command.driver, chatId, at: now() });
      if (chatId !== undefined && seq !== undefined) waiting.set(chatId, seq);
    },
    /** What the simulator never got, no car has to serve: whoever presses next gives it anew. */
    hearChat(lines: readonly ChatLine[]): void {
      for (const { id, status } of lines) {
        if (status === 'queued') continue;
        const seq = waiting.get(id);
        waiting.delete(id);
        if (status !== 'failed') continue;
        given = given.filter(({ chatId }) => chatId !== id);
        if (seq !== undefined) takeBack(seq);
      }
    },
    isGivenByAnother: (ruling: Ruling): boolean =>
      ruling.from !== undefined &&
      given.some(
        (one) =>
          one.line === ruling.line &&
          one.from !== ruling.from &&
          !areTwoOffences(one, ruling) &&
          now() - one.at < SAME_DECISION_MS,
      ),
  };
}

/** People name an offence by what race control found; automatic race control has words of its own for the same one. */
function areTwoOffences(one: Ruling, other: Ruling): boolean {
  return (
    Boolean(one.reason && other.reason) &&
    one.reason !== other.reason &&
    one.from !== 'auto' &&
    other.from !== 'auto'
  );
}
