import { readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import { tempFolder } from '../../../tests/setup/tempFolder.ts';
import { HeldSettings, settingsFile } from './settingsFile.ts';

const held = vi.hoisted(() => ({ path: '' }));
vi.mock('../lib/readWhenFree.ts', () => ({
  readWhenFree: async (path: string) => {
    if (path === held.path)
      throw Object.assign(new Error('EBUSY: resource busy or locked'), { code: 'EBUSY' });
    return readFileSync(path, 'utf8');
  },
}));

test('settings that another program holds all the time are neither damaged nor replaced', async () => {
  const folder = tempFolder();
  const path = join(folder, 'settings.json');
  for (const name of [path, `${path}.bak`]) writeFileSync(name, JSON.stringify({ machineId: name }));
  held.path = path;
  await expect(settingsFile(path).load()).rejects.toThrow(HeldSettings);
  expect(readdirSync(folder).sort()).toEqual(['settings.json', 'settings.json.bak']);
  held.path = '';
  expect(await settingsFile(path).load()).toEqual({ raw: { machineId: path }, recovery: null });
});
