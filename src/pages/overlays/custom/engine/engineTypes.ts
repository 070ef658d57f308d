// The types of elements that draw a built-in overlay inside a graphic.
import { type EngineElementType, engineElementTypes } from '#common/document/format/elementTypes.ts';
import { engineType, sceneKeys } from '#common/domain/overlays/lookup.ts';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';

/** What a race must have for an overlay to show something. */
export type ArmPatch = 'focus' | 'focusNoCaution' | 'caution' | 'history' | 'battle';

/** How an editor makes the overlay show: it always does, it is forced to, or its data are completed. */
export type Arming = 'live' | 'forced' | ArmPatch;

export interface EngineTypeInfo {
  readonly scene: OverlayKey;
  /** Says when it shows on air. */
  readonly armingKey: string;
  readonly arm: Arming;
  /** "position": as large as it is, from the corner of the frame; "plane": the frame is its picture. */
  readonly frame: 'position' | 'plane';
  /** Begins the name by which tests find the element. */
  readonly testId: string;
}

/** From the edges of the picture to the overlays that stand in its corners: an element's frame begins there. */
export const ENGINE_MARGIN_PX = 48;

const arming: Readonly<Record<EngineElementType, Arming>> = {
  leaderboard: 'live',
  statusStrip: 'live',
  flagBanner: 'forced',
  horizontalLeaderboard: 'live',
  relative: 'focusNoCaution',
  fastestLap: 'forced',
  fastestSector: 'forced',
  penalty: 'forced',
  pitPopup: 'forced',
  radio: 'forced',
  greenLight: 'forced',
  driverCard: 'focus',
  battle: 'battle',
  telemetry: 'focus',
  cautionCounter: 'caution',
  lapsLed: 'history',
  sectorInfo: 'focus',
  podium: 'forced',
  results: 'forced',
  grid: 'forced',
  raceRecap: 'history',
  battleCard: 'battle',
  carRenderScene: 'focus',
  seriesLogo: 'history',
};

const scenes = new Map(sceneKeys.map((key) => [engineType(key), key]));
const infos = new Map<string, EngineTypeInfo>(engineElementTypes.flatMap(infoOf));

/** Undefined for elements of every other type. */
export function engineTypeInfo(type: string): EngineTypeInfo | undefined {
  return infos.get(type);
}

export const engineFrameLabelKeys: Readonly<Record<EngineTypeInfo['frame'], string>> = {
  position: 'control.builder.engine.framePosition',
  plane: 'control.builder.engine.framePlane',
};

function infoOf(type: EngineElementType): [string, EngineTypeInfo][] {
  const scene = scenes.get(type);
  if (!scene) return [];
  const frame = type === 'leaderboard' || type === 'horizontalLeaderboard' ? 'position' : 'plane';
  const armingKey = `control.builder.engine.arming.${type}`;
  return [
    [
      type,
      {
        scene,
        armingKey,
        arm: arming[type],
        frame,
        testId: `${type.replace(/[A-Z]/g, '-$&').toLowerCase()}-`,
      },
    ],
  ];
}
