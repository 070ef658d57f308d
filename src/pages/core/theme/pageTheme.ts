// The theme on air as this page knows it. While anybody reads it here, it follows the service and is written onto the
// page.
import { defaultThemeState } from '#common/domain/themes/defaultThemeState.ts';
import type { ThemeState } from '#common/domain/themes/state.ts';
import type { ThemeChange } from '#common/domain/themes/themeChanges.ts';
import { listeners } from '#common/lib/listeners.ts';
import { getOverlayHubClient, onServiceBack } from '../live/pageClient.ts';
import { applyTheme } from './applyTheme.ts';

let state = defaultThemeState;
let arrived = false;
let users = 0;
let leave: (() => void) | null = null;
const changes = listeners<ThemeState>();

export function currentThemeState(): ThemeState {
  return state;
}

/** Whether a theme has come from the service; before that the defaults stand in. */
export function themeStateReady(): boolean {
  return arrived;
}

export function followTheme(onChange: () => void): () => void {
  const stop = changes.subscribe(onChange);
  if (users++ === 0) {
    applyTheme(state);
    const leaveSession = getOverlayHubClient().on('session', ({ theme }) => {
      if (!theme) return;
      arrived = true;
      show(theme);
    });
    // Fonts and sheets that could not be loaded are asked for again.
    const leaveReturns = onServiceBack(() => arrived && applyTheme(state));
    leave = () => {
      leaveSession();
      leaveReturns();
    };
  }
  return () => {
    stop();
    if (--users > 0) return;
    leave?.();
    leave = null;
  };
}

/** Shows the change on this page at once, before the service confirms it. */
export function showThemeChange(change: ThemeChange): void {
  show({ ...state, ...change });
}

function show(next: ThemeState): void {
  if (next === state) return;
  state = next;
  applyTheme(next);
  changes.emit(next);
}
