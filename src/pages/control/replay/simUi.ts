// The simulator's own display, hidden while a clip is recorded. A window that closes in the middle shows it again; where
// that fails, it leaves a note behind for the next one.
import { askDirector } from '../../core/server/askDirector.ts';

/** The simulator's bit for it in its camera state. */
const HIDDEN = 0x0008;
const NOTE = 'qor.simUiHidden';
const RETRY_MS = 1000;
const TRIES = 10;

/** Unknown counts as not shown: then it stays as it is. */
export function isSimUiShown(cameraState: number | null): boolean {
  return cameraState !== null && (cameraState & HIDDEN) === 0;
}

export async function hideSimUi(): Promise<void> {
  localStorage.setItem(NOTE, '1');
  addEventListener('pagehide', askForSimUi, { once: true });
  await askDirector('sim-ui', { hidden: 1 });
}

/** Asks again while the service is away. */
export async function showSimUi(): Promise<void> {
  removeEventListener('pagehide', askForSimUi);
  for (let tries = 0; tries < TRIES; tries++) {
    const answer = await askForSimUi();
    if (answer.ok) return localStorage.removeItem(NOTE);
    await new Promise((resolve) => setTimeout(resolve, RETRY_MS));
  }
}

function askForSimUi() {
  return askDirector('sim-ui', { hidden: 0 });
}

/** For the start of the control window. */
export function showLeftOverSimUi(): void {
  if (localStorage.getItem(NOTE)) void showSimUi();
}
