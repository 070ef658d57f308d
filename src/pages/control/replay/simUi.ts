// The simulator's own display, hidden while a clip is recorded. A window that is closed or reloaded in the middle leaves
// a note behind, and the next one shows the display again.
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
  await askDirector('sim-ui', { hidden: 1 });
}

/** Asks again while the service is away. */
export async function showSimUi(): Promise<void> {
  for (let tries = 0; tries < TRIES; tries++) {
    const answer = await askDirector('sim-ui', { hidden: 0 });
    if (answer.ok) return localStorage.removeItem(NOTE);
    await new Promise((resolve) => setTimeout(resolve, RETRY_MS));
  }
}

/** For the start of the control window. */
export function showLeftOverSimUi(): void {
  if (localStorage.getItem(NOTE)) void showSimUi();
}
