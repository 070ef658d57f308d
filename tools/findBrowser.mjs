// Finds the Chromium-like browser that tests and screenshots drive.
import { accessSync, constants } from 'node:fs';
import { delimiter, join } from 'node:path';

const names = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable', 'microsoft-edge'];

/** The path in QOR_BROWSER, else the first browser on PATH, else null. */
export function findBrowser(env = process.env) {
  if (env.QOR_BROWSER) return env.QOR_BROWSER;
  for (const name of names) {
    for (const folder of (env.PATH ?? '').split(delimiter)) {
      const path = join(folder, name);
      if (canRun(path)) return path;
    }
  }
  return null;
}

function canRun(path) {
  try {
    accessSync(path, constants.X_OK);
    return true;
  } catch {
    return false;
  }
}
