import { join } from 'node:path';
import { userFolder } from './userFolder.ts';

/** Where the user's documents may lie, the likeliest first: Windows can keep them anywhere. */
export async function documentsFolders(env: NodeJS.ProcessEnv, home: string): Promise<string[]> {
  const synced = [env.OneDrive, env.OneDriveCommercial, env.OneDriveConsumer].filter((folder) => folder);
  const usual = [...synced, home].map((folder) => join(folder as string, 'Documents'));
  const chosen = await userFolder('documents');
  return [...new Set([...(chosen ? [chosen] : []), ...usual])];
}
