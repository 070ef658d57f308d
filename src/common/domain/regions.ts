// Screen regions: areas of the picture that graphics claim, so that two never lie over each other.
import { clamp } from '../lib/clamp.ts';
import { isRecord } from '../lib/isRecord.ts';
import { findOverlay, graphicIdOfKey, isFullStage } from './overlays/lookup.ts';

/** Areas of the 1920 × 1080 picture. */
export const regions = {
  fullScreen: { x: 0, y: 0, w: 1920, h: 1080 },
  lowerThird: { x: 0, y: 760, w: 1920, h: 320 },
  topBar: { x: 0, y: 0, w: 1920, h: 160 },
  bottomBar: { x: 0, y: 920, w: 1920, h: 160 },
  leftSide: { x: 0, y: 160, w: 560, h: 760 },
  rightSide: { x: 1360, y: 160, w: 560, h: 760 },
  topLeft: { x: 0, y: 0, w: 640, h: 360 },
  topRight: { x: 1280, y: 0, w: 640, h: 360 },
  bottomLeft: { x: 0, y: 720, w: 640, h: 360 },
  bottomRight: { x: 1280, y: 720, w: 640, h: 360 },
} as const;
export type RegionId = keyof typeof regions;

/** Priorities 0 to `maxPriority`; times in seconds. */
export const regionLimits = {
  maxPriority: 100,
  newPriority: 50,
  maxCooldownSec: 600,
  maxQueueSec: 300,
  defaultQueueSec: 30,
} as const;

/** How a graphic competes for its region. */
export interface RegionClaim {
  readonly region: RegionId;
  readonly priority: number;
  /** May push out a graphic of lower priority. */
  readonly canCutIn?: boolean;
  /** How long it stays away after it left. */
  readonly cooldownSec?: number;
  /** How long it waits for its turn; 0 = not at all. */
  readonly queueTimeoutSec?: number;
}

/** A valid claim, or null. */
export function normaliseRegionClaim(value: unknown): RegionClaim | null {
  if (!isRecord(value) || !isRegionId(value.region) || !isNumber(value.priority)) return null;
  return {
    region: value.region,
    priority: clamp(value.priority, 0, regionLimits.maxPriority),
    ...(typeof value.canCutIn === 'boolean' && { canCutIn: value.canCutIn }),
    ...(isNumber(value.cooldownSec) && {
      cooldownSec: clamp(value.cooldownSec, 0, regionLimits.maxCooldownSec),
    }),
    ...(isNumber(value.queueTimeoutSec) && {
      queueTimeoutSec: clamp(value.queueTimeoutSec, 0, regionLimits.maxQueueSec),
    }),
  };
}

export function isRegionId(value: unknown): value is RegionId {
  return typeof value === 'string' && Object.hasOwn(regions, value);
}

function isNumber(value: unknown): value is number {
  return Number.isFinite(value);
}

/** Full-stage overlays stand above all regions. */
export function hasScreenRegion(key: string): boolean {
  const entry = findOverlay(key);
  return entry !== undefined && !isFullStage(entry);
}

/** The claim of an overlay: a custom graphic brings its own, built-in ones have it in the settings. */
export function regionRule(
  config: { readonly regionRules: Readonly<Record<string, RegionClaim | undefined>> },
  key: string,
  doc?: { readonly region?: unknown } | null,
): RegionClaim | null {
  if (graphicIdOfKey(key) !== null) return normaliseRegionClaim(doc?.region);
  return hasScreenRegion(key) ? normaliseRegionClaim(config.regionRules[key]) : null;
}
