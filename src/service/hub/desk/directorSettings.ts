/*
 * Translates between the automatic director's settings in the scene and the flat shape that guests
 * read and change. Reading flattens the selection and the camera preferences into one object;
 * writing gives the guest's fields their scene names again and returns a scene patch, applying
 * nothing itself. A change to one camera situation is first merged with what the director holds
 * for it.
 */
import {
  type AutoDirector,
  type CameraSituation,
  type CameraType,
  cameraSituations,
} from '#common/domain/scene/autoDirector.ts';
import type { ScenePatch } from '#common/domain/scene/sceneConfig.ts';

/** The automatic director as guests see it. */
export interface AutoDirectorState {
  enabled: boolean;
  armed: boolean;
  scope: AutoDirector['selectionScope'];
  includeClassLeaders: boolean;
  cameraAuto: boolean;
  /**
   * The sum of the four lists below, not a count of cars: one car chosen by its number and again
   * by its driver counts twice.
   */
  selectionCount: number;
  selectedClassIds: readonly number[];
  selectedCarNumbers: readonly string[];
  selectedDriverNames: readonly string[];
  selectedTeams: readonly string[];
  /** Situations that have a camera of their own. */
  cameraPriority: readonly CameraSituation[];
  cameraSituations: readonly SituationCamera[];
}

export interface SituationCamera {
  situation: CameraSituation;
  camera: CameraType;
  enabled: boolean;
  dwellSec?: number;
}

/** What guests may change. */
export interface AutoDirectorPatch extends Partial<AutoDirector['selection']> {
  scope?: AutoDirector['selectionScope'];
  includeClassLeaders?: boolean;
  cameraAuto?: boolean;
  situationCamera?: Partial<SituationCamera> & Pick<SituationCamera, 'situation'>;
}

export function autoDirectorState(director: AutoDirector): AutoDirectorState {
  const { classIds, carNumbers, driverNames, teams } = director.selection;
  const { situations } = director.cameraPrefs;
  return {
    enabled: director.enabled,
    armed: director.armed,
    scope: director.selectionScope,
    includeClassLeaders: director.includeClassLeaders,
    cameraAuto: director.autoCameraAngle,
    selectionCount: classIds.length + carNumbers.length + driverNames.length + teams.length,
    selectedClassIds: classIds,
    selectedCarNumbers: carNumbers,
    selectedDriverNames: driverNames,
    selectedTeams: teams,
    cameraPriority: cameraSituations.filter((situation) => situations[situation].enabled),
    cameraSituations: cameraSituations.map((situation) => {
      const { type, enabled, dwellSec } = situations[situation];
      // A situation without a dwell time gets no `dwellSec` key at all, rather than one that is
      // undefined.
      return { situation, camera: type, enabled, ...(dwellSec !== undefined && { dwellSec }) };
    }),
  };
}

export function autoDirectorPatch(director: AutoDirector, patch: AutoDirectorPatch): ScenePatch {
  // Whatever isn't named here counts as selection, so a new field of the patch that is no
  // selection must be taken out here as well.
  const { scope, includeClassLeaders, cameraAuto, situationCamera, ...selection } = patch;
  return {
    autoDirector: {
      selectionScope: scope,
      includeClassLeaders,
      autoCameraAngle: cameraAuto,
      selection,
      ...(situationCamera && { cameraPrefs: { situations: situationPatch(director, situationCamera) } }),
    },
  };
}

/** Each situation is stored whole. */
function situationPatch(
  { cameraPrefs }: AutoDirector,
  { situation, camera, enabled, dwellSec }: NonNullable<AutoDirectorPatch['situationCamera']>,
) {
  // Stands in for what the guest leaves out. With `??`, `enabled: false` and a dwell time of 0
  // still count as given.
  const before = cameraPrefs.situations[situation];
  return {
    [situation]: {
      type: camera ?? before.type,
      enabled: enabled ?? before.enabled,
      dwellSec: dwellSec ?? before.dwellSec,
    },
  };
}
