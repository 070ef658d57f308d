// What the search of the settings finds among the hotkeys: every command that has a name of its own, and what switches a
// graphic.
import { BASE_COMMANDS } from '#common/domain/control/commands.ts';
import { commandLabel } from '../../core/texts/commandLabel.ts';
import type { SearchRow } from '../searchRow.ts';

export const hotkeyRows: readonly SearchRow[] = BASE_COMMANDS.flatMap((command): SearchRow[] => {
  const { labelKey, labelVars, overlay, toggle } = command;
  if (!labelVars) return [{ labelKey }];
  return overlay && toggle ? [{ labelKey, labelOf: (t) => commandLabel(command, t) }] : [];
});
