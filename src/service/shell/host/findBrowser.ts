/*
 * Builds the candidate paths for the platform and returns the first that can be run, so the order
 * of the name tables is the order of preference.
 */
import { accessSync, constants } from 'node:fs';
import { delimiter, join } from 'node:path';

const NAMES = [
  'google-chrome',
  'google-chrome-stable',
  'microsoft-edge',
  'microsoft-edge-stable',
  'chromium',
  'chromium-browser',
];
const MAC_APPS = ['Google Chrome', 'Microsoft Edge', 'Chromium'];
const WINDOWS_PROGRAMS = [
  ['Google', 'Chrome', 'Application', 'chrome.exe'],
  ['Microsoft', 'Edge', 'Application', 'msedge.exe'],
  ['Chromium', 'Application', 'chrome.exe'],
];

/** The browser that shows the windows: the chosen one, else Chrome, Edge or Chromium in its usual places. */
export function findBrowser(
  chosen: string,
  env: NodeJS.ProcessEnv = process.env,
  platform: NodeJS.Platform = process.platform,
  canRun: (path: string) => boolean = isProgram,
): string | null {
  // A chosen path that can't be run gives null; the usual places aren't tried instead.
  if (chosen) return canRun(chosen) ? chosen : null;
  return placesOf(env, platform).find(canRun) ?? null;
}

function placesOf(env: NodeJS.ProcessEnv, platform: NodeJS.Platform): string[] {
  if (platform === 'win32') {
    // Unset variables must go, since join throws on undefined.
    const roots = [env.PROGRAMFILES, env['PROGRAMFILES(X86)'], env.LOCALAPPDATA].filter(
      (root) => root != null,
    );
    return WINDOWS_PROGRAMS.flatMap((parts) => roots.map((root) => join(root, ...parts)));
  }
  if (platform === 'darwin') {
    const roots = ['/Applications', join(env.HOME ?? '', 'Applications')];
    return MAC_APPS.flatMap((name) =>
      roots.map((root) => join(root, `${name}.app`, 'Contents', 'MacOS', name)),
    );
  }
  // An empty entry would join to a bare name, looked up in the working directory.
  const folders = (env.PATH ?? '').split(delimiter).filter((folder) => folder !== '');
  // Name outranks folder: PATH /a:/b gives /a/google-chrome, /b/google-chrome, then
  // /a/google-chrome-stable.
  return NAMES.flatMap((name) => folders.map((folder) => join(folder, name)));
}

function isProgram(path: string): boolean {
  try {
    // On Windows X_OK checks no more than that the path exists.
    accessSync(path, constants.X_OK);
    return true;
  } catch {
    return false;
  }
}
