import { existsSync } from 'node:fs';
import { homedir } from 'node:os';
import { join } from 'node:path';

/** Where iRacing saves its pictures. Windows may keep the user's documents in OneDrive. */
export function shotsFolder(env: NodeJS.ProcessEnv = process.env, home = homedir()): string {
  const inDocuments = (folder: string) => join(folder, 'Documents', 'iRacing', 'screenshots');
  const synced = env.OneDrive && inDocuments(env.OneDrive);
  return synced && existsSync(synced) ? synced : inDocuments(home);
}
