// What a line of the simulator's race-administration chat decides.
import type { PenaltyType } from '#common/domain/enums.ts';

export type StewardCommand =
  | {
      kind: 'penalty';
      /** A car number such as "#12", or a name with its blanks written as dots. */
      driver: string;
      type: PenaltyType;
      seconds: number | null;
      laps: number | null;
      message: string | null;
    }
  /** Without a driver every penalty goes. */
  | { kind: 'clear'; driver: string | null };

const black = /^!black\s+(\S+)(?:\s+(?:(D)|(L?)(\d+)))?$/;
const withMessage = /^!(dq|eol)\s+(\S+)(?:\s+(.+))?$/;
const clear = /^!clear\s+(\S+)(?:\s.*)?$/;

/** Null for a line that decides nothing. */
export function parseStewardCommand(line: string): StewardCommand | null {
  if (line === '!clearall') return { kind: 'clear', driver: null };
  const cleared = clear.exec(line)?.[1];
  if (cleared) return { kind: 'clear', driver: cleared };

  const penalty = { kind: 'penalty', seconds: null, laps: null, message: null } as const;
  const [, driver, driveThrough, isLaps, count] = black.exec(line) ?? [];
  if (driver) {
    if (driveThrough) return { ...penalty, driver, type: 'driveThrough' };
    if (isLaps) return { ...penalty, driver, type: 'lapPenalty', laps: Number(count) };
    return { ...penalty, driver, type: 'stopGo', seconds: count ? Number(count) : null };
  }
  const [, word, other, message = null] = withMessage.exec(line) ?? [];
  if (!other) return null;
  return { ...penalty, driver: other, type: word === 'dq' ? 'disqualified' : 'endOfLine', message };
}
