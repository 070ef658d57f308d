// Whose turn it is with the replay. A new jump, or a replay command that the operator gives, ends what was under way.

import { REPLAY_MOVES } from '#common/domain/control/directorActions.ts';
import { listeners } from '#common/lib/listeners.ts';
import { randomUuid } from '../../core/page/randomUuid.ts';
import { askDirector, type DirectorAnswer } from '../../core/server/askDirector.ts';
import {
  type CommandParams,
  onReplayCommand,
  sendDirectorCommand,
} from '../../core/server/sendDirectorCommand.ts';

/** So the service knows what is part of what this page has under way. */
export const replayPage = randomUuid();

let turn = 0;
let isOwn = false;
const taken = listeners<void>();

// A replay that only runs on is where it was.
onReplayCommand((command) => {
  if (!isOwn && REPLAY_MOVES.has(command)) takeReplayTurn();
});

/** Changes with every jump, and with every replay command that isn't part of one. */
export function replayTurn(): number {
  return turn;
}

export function takeReplayTurn(): number {
  turn++;
  taken.emit();
  return turn;
}

/** Waits so long, or until somebody else has the replay. */
export function waitInTurn(ms: number): Promise<void> {
  return new Promise((resolve) => {
    const stop = taken.subscribe(end);
    const timer = setTimeout(end, ms);
    function end() {
      clearTimeout(timer);
      stop();
      resolve();
    }
  });
}

/** Part of what is under way. */
export function sendInTurn(command: string, params?: CommandParams): void {
  inTurn(() => sendDirectorCommand(command, { ...params, turn: replayPage }));
}

export function askInTurn(command: string, params?: CommandParams): Promise<DirectorAnswer> {
  return inTurn(() => askDirector(command, { ...params, turn: replayPage }));
}

/** The commands that `run` gives at once don't end the turn. */
function inTurn<T>(run: () => T): T {
  isOwn = true;
  try {
    return run();
  } finally {
    isOwn = false;
  }
}
