// Overlays that an operator can call up at once, and the entries that the scene configuration keeps of it.
import type { OverlayCueMode } from '../enums.ts';

/** `showMs`: how long a single showing stays. `refusals`: why a call can be refused, beside "off". */
export const OVERLAY_CUES = [
  { key: 'battle', showMs: 8000, refusals: ['noCar', 'noRival'] },
  { key: 'battle-card', showMs: 10_000, refusals: ['noCar', 'noRival'] },
  { key: 'restart-grid', showMs: 30_000, refusals: ['notLinedUp', 'notRestart'] },
  { key: 'flag-banner', showMs: 6000, refusals: ['noFlag'] },
  { key: 'pit-popup', showMs: 8000, refusals: ['noCar', 'noStop'] },
  { key: 'fastest-lap', showMs: 6000, refusals: ['noLap'] },
  { key: 'fastest-sector', showMs: 6000, refusals: ['noSector'] },
  { key: 'penalty', showMs: 5500, refusals: ['noPenalty'] },
  { key: 'laps-led', showMs: 8000, refusals: ['partial', 'noLeader'] },
  { key: 'caution-counter', showMs: 6000, refusals: ['partial', 'noTally'] },
  { key: 'free-pass', showMs: 8000, refusals: ['noFreePass'] },
  { key: 'norvane-last-here', showMs: 12_000, refusals: ['notRacedHere', 'noHistory'] },
  { key: 'norvane-career', showMs: 12_000, refusals: ['noCar', 'noRecord', 'noHistory'] },
  { key: 'norvane-championship', showMs: 12_000, refusals: ['noStandings'] },
  {
    key: 'norvane-head-to-head',
    showMs: 12_000,
    refusals: ['noCar', 'noPick', 'noRival', 'noPairRecord', 'noHistory'],
  },
  { key: 'results', showMs: 15_000, refusals: ['noTally'] },
  { key: 'podium', showMs: 15_000, refusals: ['noTally', 'noLap'] },
] as const;

export type OverlayCueKey = (typeof OVERLAY_CUES)[number]['key'];
export type CueRefusalReason = 'off' | (typeof OVERLAY_CUES)[number]['refusals'][number];

/** The nonce changes with every write, so that pages notice a repeated showing. */
export interface OverlayCueEntry {
  mode: Exclude<OverlayCueMode, 'off'>;
  nonce: number;
  session?: string;
}

export type OverlayCueMap = Partial<Record<OverlayCueKey, OverlayCueEntry>>;
/** What is written of it: null ends a cue, the others stay. */
export type OverlayCueChange = Partial<Record<OverlayCueKey, OverlayCueEntry | null>>;

const byKey = new Map<string, (typeof OVERLAY_CUES)[number]>(OVERLAY_CUES.map((cue) => [cue.key, cue]));

export function isOverlayCueKey(key: string): key is OverlayCueKey {
  return byKey.has(key);
}

/** None for an overlay that can't be called up. */
export function cueShowMs(key: string): number | undefined {
  return byKey.get(key)?.showMs;
}

interface CueSettings {
  features: Readonly<Record<string, boolean | undefined>>;
  overlayCues: OverlayCueMap;
}

export function isCueHeld(config: CueSettings, key: OverlayCueKey, session?: string | null): boolean {
  return config.features[key] === true && hasHold(config, key, session);
}

/**
 * Whether it stays up while it is switched on. A hold of another session doesn't count; one without a session, or read
 * without one, does.
 */
export function hasHold(
  { overlayCues }: Pick<CueSettings, 'overlayCues'>,
  key: OverlayCueKey,
  session?: string | null,
): boolean {
  const entry = overlayCues[key];
  return entry?.mode === 'hold' && (!entry.session || !session || entry.session === session);
}

/** The cue as it is to be stored. A hold on a held cue, or "off", ends it. */
export function writeCue(
  config: CueSettings,
  key: OverlayCueKey,
  mode: OverlayCueMode,
  session?: string | null,
): OverlayCueChange {
  if (mode === 'off' || (mode === 'hold' && isCueHeld(config, key, session))) return { [key]: null };
  const nonce = (config.overlayCues[key]?.nonce ?? 0) + 1;
  return { [key]: { mode, nonce, ...(session && { session }) } };
}
