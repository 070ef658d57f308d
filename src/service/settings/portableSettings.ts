import { withoutLive } from '#common/domain/scene/liveOnly.ts';
import type { Settings } from '#common/domain/settings.ts';
import { isRecord } from '#common/lib/isRecord.ts';

/** What belongs to this machine or opens a door. */
const staysHere: ReadonlySet<string> = new Set<keyof Settings>([
  ...(['schemaVersion', 'lastRunVersion', 'machineId', 'windows', 'gpuMode'] as const),
  ...(['lanAccessKey', 'championshipSheetTokens', 'defaultSheetToken', 'backend'] as const),
  ...(['simulatorLinks', 'dataLink', 'telemetryConsent', 'policyAcceptedVersion'] as const),
  'showNotes',
]);

/** The settings that a copy holds, and that come back from one. Nothing that was on air for a moment is among them. */
export function portableSettings(settings: Readonly<Partial<Record<string, unknown>>>): Partial<Settings> {
  const kept = Object.entries(settings).filter(([key]) => !staysHere.has(key));
  return Object.fromEntries(
    kept.map(([key, value]) => [key, key === 'sceneConfig' && isRecord(value) ? withoutLive(value) : value]),
  );
}
