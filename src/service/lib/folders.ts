// Where everything lies that this installation keeps. No other file knows these names.

import { mkdir, rm, writeFile } from 'node:fs/promises';
import { join } from 'node:path';

export type Folders = ReturnType<typeof foldersIn>;

/** Every file and folder of a profile. */
export function foldersIn(userData: string) {
  const within = (...names: string[]) => join(userData, ...names);
  return {
    userData,
    settings: within('settings.json'),
    designs: within('designs'),
    accountSession: within('session.bin'),
    yazrekKey: within('yazrek.bin'),
    /** The browser's profile for the app windows, and one for pages that nobody sees. */
    session: within('session'),
    hiddenSession: within('session', 'hidden'),
    logs: within('logs'),
    /** Windows has no program for Markdown. */
    notices: within('THIRD-PARTY-NOTICES.txt'),
    roster: within('roster.csv'),
    /** Finish reports, lap logs and what else belongs to one event. */
    events: within('events'),
    incidentCaptures: within('incident-captures'),
    bumpers: within('bumpers'),
    carnum: within('carnum'),
    headshots: within('headshots'),
    profileCache: within('profile-cache.json'),
    lastSubmissions: within('last-submissions.json'),
    leagueHistory: within('league-history.json'),
    liverySync: within('livery-sync.json'),
    liveryBanners: within('livery-banners'),
    leagueData: within('league-data'),
    dataFeeds: within('league-data', 'data-feeds.json'),
    mediaLibrary: within('media-library.json'),
    versions: within('versions.json'),
    clips: within('clips'),
    carImages: within('car-images'),
    carComposites: within('car-composites'),
    communityUsed: within('community-used.json'),
    /** The open room for guests; none while it is closed. */
    relayRoom: within('relay-room.json'),
    linkMeta: within('link-meta.json'),
    linkHeadshots: within('link-headshots.json'),
  };
}

/** The operator's own profile, and the folder in which programs keep theirs. */
export function systemFolders(
  env: NodeJS.ProcessEnv,
  home: string,
  platform: NodeJS.Platform = process.platform,
) {
  if (platform === 'win32') {
    const appData = env.APPDATA || join(home, 'AppData', 'Roaming');
    return { appData, profile: join(appData, 'QOR-TV') };
  }
  if (platform === 'darwin') {
    const appData = join(home, 'Library', 'Application Support');
    return { appData, profile: join(appData, 'QOR-TV') };
  }
  const appData = env.XDG_CONFIG_HOME || join(home, '.config');
  return { appData, profile: join(appData, 'qor-tv') };
}

/** Creates the profile folder. Answers why nothing can be kept in it, null when all is well. */
export async function prepareProfile(userData: string): Promise<string | null> {
  try {
    await mkdir(userData, { recursive: true, mode: 0o700 });
    const probe = join(userData, '.write-test');
    await writeFile(probe, '');
    await rm(probe);
    return null;
  } catch (error) {
    return `the profile folder ${userData} can't be written to (${(error as NodeJS.ErrnoException).code}).`;
  }
}
