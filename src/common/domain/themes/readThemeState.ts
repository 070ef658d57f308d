import { validateSlotStateCondition } from '../../document/theme/slotStateCondition.ts';
import { read } from '../scene/section.ts';
import { validateSlotStates } from './slotStates.ts';
import { type ThemeState, themeState } from './state.ts';

/** Any value made a valid theme state: a field of the wrong kind takes its default. */
export function readThemeState(value: unknown): ThemeState {
  const theme = read(themeState, value);
  if (validateSlotStates(theme.slotStates, validateSlotStateCondition) === null) return theme;
  const { slotStates: _invalid, ...others } = theme;
  return others;
}
