// What the service says of the machine. The window asks once for all that read it.
import { useSyncExternalStore } from 'react';
import { type Damage, damageableParts, type SaveFailure } from '#common/domain/profileFaults.ts';
import type { SettingsRecovery } from '#common/domain/settings.ts';
import { finiteOrNull } from '#common/lib/finiteOrNull.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { polledAnswer } from '../../../core/server/polledAnswer.ts';
import { overlayBaseUrl } from '../../../core/server/serverAddress.ts';

/** Whole numbers; null when not measured. */
export interface Perf {
  readonly cpu: number | null;
  readonly simCpu: number | null;
  readonly simGpu: number | null;
  readonly simFps: number | null;
  /**
   * Taken from the service as it is, not worked out here from the percentages.
   */
  readonly cpuMaxed: boolean;
  readonly gpuMaxed: boolean;
}

export interface HealthRecord {
  readonly simKeyBlocked: boolean;
  readonly goLiveStalled: boolean;
  /**
   * An object only when both numbers came; half an answer counts as no limit.
   */
  readonly maxCarsLimit: { readonly field: number; readonly inWorld: number } | null;
  readonly sessionParseFailing: boolean;
  /**
   * The reason is left out because recovery() doesn't read it from the answer.
   */
  readonly settingsRecovery: Omit<SettingsRecovery, 'reason'> | null;
  readonly saveFailure: SaveFailure | null;
  readonly damage: Damage | null;
  readonly perf: Perf;
}

const POLL_MS = 5000;

/**
 * Begins with the record of an empty answer, so nothing warns before the service has been heard.
 * An answer that isn't a record gives null instead of a HealthRecord. With 'no-store' the browser
 * can't serve an old state from its cache.
 */
const record = polledAnswer(readHealth({}), POLL_MS, async () => {
  const response = await fetch(`${overlayBaseUrl()}/api/health`, { cache: 'no-store' });
  const answer: unknown = await response.json();
  return isRecord(answer) ? readHealth(answer) : null;
});

/** The selected part: a value, or an object that stays the same while nothing in it changes. */
export function useHealth<V>(select: (health: HealthRecord) => V): V {
  // React compares the selected values by identity. A selector that builds a new object at each
  // call would look like a change every time and render without end, so select a field or a plain
  // value.
  return useSyncExternalStore(record.follow, () => select(record.read()));
}

/** A field that is missing or of another type counts as no warning. */
export function readHealth(answer: Readonly<Record<string, unknown>>): HealthRecord {
  // Without a usable perf part each measurement is null and both flags are false, so neither the
  // pill nor the warning shows.
  const perf = isRecord(answer.perf) ? answer.perf : {};
  return {
    simKeyBlocked: answer.simKeyBlocked === true,
    goLiveStalled: answer.goLiveStalled === true,
    maxCarsLimit: carLimit(answer.maxCarsLimit),
    sessionParseFailing: answer.sessionParseFailing === true,
    settingsRecovery: recovery(answer.settingsRecovery),
    saveFailure: saveFailure(answer.saveFailure),
    damage: damage(answer.damage),
    perf: {
      cpu: finiteOrNull(perf.cpu),
      simCpu: finiteOrNull(perf.simCpu),
      simGpu: finiteOrNull(perf.simGpu),
      simFps: finiteOrNull(perf.simFps),
      cpuMaxed: perf.cpuMaxed === true,
      gpuMaxed: perf.gpuMaxed === true,
    },
  };
}

function carLimit(value: unknown): HealthRecord['maxCarsLimit'] {
  if (!isRecord(value)) return null;
  const { field, inWorld } = value;
  return typeof field === 'number' && typeof inWorld === 'number' ? { field, inWorld } : null;
}

/**
 * Gives an object for any record, even when both names are null, and the notice then still
 * appears. Empty strings become null, so that a reader can tell by the value alone whether there
 * is a file to name.
 */
function recovery(value: unknown): HealthRecord['settingsRecovery'] {
  if (!isRecord(value)) return null;
  const text = (part: unknown) => (typeof part === 'string' && part ? part : null);
  return { quarantined: text(value.quarantined), backup: text(value.backup) };
}

/**
 * A record is enough to count as a failure: an unknown or missing reason becomes 'other', and a
 * missing folder an empty string.
 */
function saveFailure(value: unknown): SaveFailure | null {
  if (!isRecord(value)) return null;
  const reason = (['full', 'denied'] as const).find((known) => known === value.reason) ?? 'other';
  return { reason, folder: String(value.folder ?? '') };
}

function damage(value: unknown): Damage | null {
  const { parts, folder } = isRecord(value) ? value : {};
  // Filters the known parts and not those received. Unknown names and duplicates thus drop out,
  // and the order is that of damageableParts. If parts isn't an array, nothing is left and the
  // result is null.
  const known = damageableParts.filter((part) => Array.isArray(parts) && parts.includes(part));
  return known.length > 0 ? { parts: known, folder: String(folder ?? '') } : null;
}
