// What the operator's rules do, in the words of the simulator's chat.
import type { ChatCommand } from '#common/domain/chat.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { RaceControlAction } from '#common/domain/scene/autoRaceControl.ts';

export type ActionKind =
  | 'yellow'
  | 'rcMsg'
  | 'warn'
  | 'driveThrough'
  | 'stopGo'
  | 'timePenalty'
  | 'eol'
  | 'dq'
  | 'pacelaps'
  | 'restart'
  | 'pitclose'
  | 'pitopen'
  | 'waveby';

export interface RuleCommand {
  readonly kind: ActionKind;
  readonly command: ChatCommand;
  /** For the operator to read. */
  readonly reason: string;
}

type NumberedCar = Pick<StandingsCar, 'carNumber' | 'simCarNumber'>;

/** How the simulator's chat names a car: by its own number, whatever the league has painted on it. */
export function driverToken({ carNumber, simCarNumber }: NumberedCar): string {
  // Falls back to carNumber only when simCarNumber is null or undefined: with simCarNumber 7 and
  // carNumber 07 the token is #7.
  return `#${simCarNumber ?? carNumber}`;
}

/** Null for what needs a car and has none. */
export function ruleActionCommand(
  action: RaceControlAction,
  car: NumberedCar | null,
  name: string,
): RuleCommand | null {
  // Stays empty without a car, so the texts below may end up with a stray space, which say()
  // trims.
  const driver = car ? driverToken(car) : '';
  // Gives null when there is no car, so a penalty is never built without a driver. The driver is
  // spread in last and so wins over one already in the command.
  const forCar = (kind: ActionKind, command: ChatCommand, words: string): RuleCommand | null =>
    car && { kind, command: { ...command, driver }, reason: `${name}: ${words} ${driver}` };

  switch (action.type) {
    case 'fcy': {
      const { message } = action;
      // A missing or empty message leaves the key out altogether rather than sending it empty.
      const command = { kind: 'yellow', ...(message && { message }) } as const;
      return { kind: 'yellow', command, reason: `${name}: full-course yellow` };
    }
    case 'rcMessage':
      return say('rcMsg', action.text, `${name}: ${action.text}`);
    case 'warning':
      // An empty text falls back as well. Without a car, " warning" is trimmed to "warning". With
      // a text of its own, the car shows only in the reason.
      return say('warn', action.text || `${driver} warning`, `${name}: warning ${driver}`);
    case 'incDrop': {
      const { points } = action;
      return say(
        'rcMsg',
        `${driver} incident credit ${points}`,
        `${name}: incident credit ${points} ${driver}`,
      );
    }
    case 'driveThrough':
      return forCar('driveThrough', { kind: 'blackDriveThrough' }, 'drive-through');
    case 'stopGo': {
      const { holdSec = 0 } = action;
      // A hold that is missing, zero or negative becomes the plain stop-go. A hold of 10 becomes
      // blackTimed with 10 seconds, the same command as a time penalty; only the outer kind still
      // tells the two apart.
      if (holdSec <= 0) return forCar('stopGo', { kind: 'blackStopGo' }, 'stop-go');
      return forCar('stopGo', { kind: 'blackTimed', seconds: holdSec }, `stop-go ${holdSec}s`);
    }
    case 'timePenalty':
      return forCar('timePenalty', { kind: 'blackTimed', seconds: action.sec }, `${action.sec}s penalty`);
    case 'eol':
      return forCar('eol', { kind: 'eol' }, 'end of line');
    case 'dsq':
      return forCar('dq', { kind: 'dq' }, 'DSQ');
  }
}

/**
 * Never null, unlike forCar: a chat message can go out without a car.
 */
function say(kind: ActionKind, message: string, reason: string): RuleCommand {
  return { kind, command: { kind: 'raceControlMsg', message: message.trim() }, reason: reason.trim() };
}
