// Set-ups as files, to take them to another machine.
import * as v from 'valibot';
import type { SeriesProfile } from '#common/domain/settings.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { announceChange } from './changes.ts';
import { inTurn } from './inTurn.ts';
import { freeSetupName } from './setups.ts';

const FORMAT = 'qor-tv-series-profile';

const filled = v.pipe(
  v.record(v.string(), v.unknown()),
  v.check((record) => Object.keys(record).length > 0),
);
const fileProfile = v.object({
  name: v.string(),
  theme: filled,
  sceneConfig: filled,
  localStorage: v.fallback(v.record(v.string(), v.unknown()), {}),
});

export async function setupFile(name: string): Promise<{ name: string; text: string } | null> {
  const profile = await getBridge().getSeriesProfile?.(name);
  return profile
    ? {
        name: `${name.replace(/[^\p{L}\p{N}_.-]+/gu, '_').replace(/^_+$/, '') || 'profile'}.qor-profile.json`,
        text: JSON.stringify({ _format: FORMAT, _version: 1, profile }, null, 2),
      }
    : null;
}

/**
 * Stores the set-up of a file under a free name, which it answers; null for a file that has none. It comes without a
 * league: that one's data stays on the other machine.
 */
export async function importSetup(text: string, unnamed: string): Promise<string | null> {
  const read = readSetupFile(text);
  if (!read) return null;
  return inTurn(async () => {
    const bridge = getBridge();
    const name = freeSetupName(read.name.trim() || unnamed, (await bridge.listSeriesProfiles?.()) ?? []);
    const profile = { ...read, name, savedAt: new Date().toISOString() };
    // The service checks what they hold.
    await bridge.saveSeriesProfile?.(profile as unknown as SeriesProfile);
    announceChange('setup');
    return name;
  });
}

function readSetupFile(text: string): v.InferOutput<typeof fileProfile> | null {
  try {
    const file = JSON.parse(text.replace(/^\uFEFF/, ''));
    const read = v.safeParse(fileProfile, file?._format === FORMAT ? file.profile : file);
    return read.success ? read.output : null;
  } catch {
    return null;
  }
}
