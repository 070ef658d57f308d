// What the search of the settings finds among the hotkeys: every command that has a name of its own.
import { BASE_COMMANDS } from '#common/domain/control/commands.ts';
import '../../core/texts/commandLabel.ts';
import type { SearchRow } from '../searchRow.ts';

export const hotkeyRows: readonly SearchRow[] = BASE_COMMANDS.filter(({ labelVars }) => !labelVars).map(
  ({ labelKey }) => ({ labelKey }),
);
