// What each command does. Keys of the window, system-wide keys and sequences all come here: a command has one effect.
import { type CommandDef, directorCallOf } from '#common/domain/control/commands.ts';
import type { CommandContext } from './commandContext.ts';
import { generatedRun } from './generatedRuns.ts';
import { showRuns } from './showRuns.ts';
import { simulatorRuns } from './simulatorRuns.ts';

/** False when this window can't run it. */
export function runCommand(command: CommandDef, context: CommandContext): boolean {
  const run = simulatorRuns[command.id] ?? showRuns[command.id] ?? generatedRun(command);
  if (run) return run(context) !== false;
  const call = directorCallOf(command, context.config);
  if (call) context.send(call.action, call.params);
  return call !== undefined;
}

/** Sequences neither fire each other by this road nor open windows. */
export function canRunInSequence({ group }: Pick<CommandDef, 'group'>): boolean {
  return group !== 'sequences' && group !== 'app';
}
