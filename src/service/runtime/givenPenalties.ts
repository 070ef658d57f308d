import type { ChatLine } from '#common/domain/live/payloads.ts';
import { parseStewardCommand } from '../race/control/stewardCommand.ts';

/** Two people who press the same key for one offence do so within this time. */
const SAME_DECISION_MS = 5_000;

/**
 * Penalties that have just gone to the simulator. The same one from another window is the same decision: sent again, the
 * car would have to serve it twice. Whoever wants to give it twice can do so.
 */
export function givenPenalties(now: () => number, chatLines: () => readonly ChatLine[]) {
  let given: { line: string; driver: string; from: string | undefined; at: number }[] = [];
  // The simulator never got it: whoever presses next gives the car its penalty.
  const hasFailed = (line: string) => chatLines().findLast((one) => one.line === line)?.status === 'failed';
  return {
    note(line: string, from: string | undefined): void {
      const command = parseStewardCommand(line);
      const isTakenBack = (driver: string) =>
        command?.kind === 'clear' && (command.driver === null || command.driver === driver);
      given = given.filter(({ driver, at }) => now() - at < SAME_DECISION_MS && !isTakenBack(driver));
      if (command?.kind === 'penalty') given.push({ line, driver: command.driver, from, at: now() });
    },
    /** `from`: the window that asks. */
    isGivenByAnother: (line: string, from: string | undefined): boolean =>
      from !== undefined &&
      given.some((one) => one.line === line && one.from !== from && now() - one.at < SAME_DECISION_MS) &&
      !hasFailed(line),
  };
}
