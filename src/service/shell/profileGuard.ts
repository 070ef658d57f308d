// Decides which profile a run may touch, before anything else of the system loads.

import { existsSync, realpathSync, writeSync } from 'node:fs';
import { basename, dirname, isAbsolute, join, relative, resolve } from 'node:path';
import { messageOf } from '#common/lib/messageOf.ts';
import { isLoopbackUrl } from '../lib/isLoopbackUrl.ts';

export interface ProfileQuestion {
  packaged: boolean;
  env: NodeJS.ProcessEnv;
  temporaryFolder: string;
  /** The operator's own profile. */
  profileFolder: string;
  appDataFolder: string;
}

export type ProfileDecision =
  | { kind: 'real'; warning: string | null }
  | { kind: 'test'; userData: string; sessionData: string }
  | { kind: 'refused'; message: string };

/** Never throws: what can't be checked is refused. */
export function decideProfile(question: ProfileQuestion): ProfileDecision {
  try {
    return decide(question);
  } catch (error) {
    const message = messageOf(error);
    return { kind: 'refused', message: `the profile could not be checked (${message}).` };
  }
}

/** A released build carries this mark; a clone has none. */
export function isPackaged(): boolean {
  return existsSync(new URL('../../../packaged', import.meta.url));
}

/** After a long wait, whoever keeps the service running knows by it that nothing has crashed. */
export const HELD_CODE = 69;

/** Ends a start that must not go on. */
export function refuseStart(message: string, code = 1): never {
  writeSync(2, `QOR-TV not started: ${message}\n`);
  process.exit(code);
}

function decide({
  packaged,
  env,
  temporaryFolder,
  profileFolder,
  appDataFolder,
}: ProfileQuestion): ProfileDecision {
  const folder = env.QOR_QA_PROFILE_DIR?.trim() ?? '';
  const mock = env.QOR_MOCK?.trim() === '1';
  if (folder === '') {
    const warning =
      packaged && mock ? 'mock mode uses the real profile; set QOR_QA_PROFILE_DIR to keep it apart.' : null;
    return { kind: 'real', warning };
  }
  if (packaged && !mock)
    return { kind: 'real', warning: 'QOR_QA_PROFILE_DIR is ignored without QOR_MOCK=1.' };

  const refused = (reason: string): ProfileDecision => ({
    kind: 'refused',
    message: `QOR_QA_PROFILE_DIR ${reason} (got "${folder}").`,
  });
  if (!isAbsolute(folder)) return refused('must be an absolute path');
  const testRoot = env.QOR_QA_ROOT?.trim() || temporaryFolder;
  if (!isStrictlyInside(folder, testRoot)) return refused(`must be a folder inside ${testRoot}`);
  for (const real of [profileFolder, appDataFolder]) {
    if (isInside(folder, real) || isInside(real, folder)) return refused(`must keep clear of ${real}`);
  }
  const backend = env.QOR_BACKEND_URL?.trim() ?? '';
  if (backend !== '' && !isLoopbackUrl(backend)) {
    return {
      kind: 'refused',
      message: `a test profile must not reach real accounts: QOR_BACKEND_URL must be on this machine (got "${backend}").`,
    };
  }
  return { kind: 'test', userData: resolve(folder), sessionData: join(resolve(folder), 'session') };
}

/** The folder itself counts as inside. */
function isInside(path: string, folder: string): boolean {
  const way = relative(comparable(folder), comparable(path));
  return way === '' || (!isAbsolute(way) && way.split(/[\\/]/)[0] !== '..');
}

function isStrictlyInside(path: string, folder: string): boolean {
  return isInside(path, folder) && comparable(path) !== comparable(folder);
}

function comparable(path: string): string {
  const real = realPath(resolve(path));
  return process.platform === 'win32' || process.platform === 'darwin' ? real.toLowerCase() : real;
}

/** Follows links as far as the path exists: a new folder below a link lies where the link points. */
function realPath(path: string): string {
  try {
    return realpathSync.native(path);
  } catch (error) {
    const parent = dirname(path);
    if ((error as NodeJS.ErrnoException).code !== 'ENOENT' || parent === path) throw error;
    return join(realPath(parent), basename(path));
  }
}
