// Runs the automatic director: looks at the race, sends its cuts to the simulator, makes room for people, and tells all
// windows what it does.
import equal from 'fast-deep-equal';
import { isCautionFlag } from '#common/domain/enums.ts';
import type { DirectorPayload } from '#common/domain/live/payloads.ts';
import type { CameraGroup } from '#common/domain/live/simState.ts';
import {
  type AutoDirector,
  type CameraSituation,
  cameraSituations,
} from '#common/domain/scene/autoDirector.ts';
import { carByIdx } from '#common/race/carTables.ts';
import type { ManualCamera, sendDirectorCommand } from '../../core/server/sendDirectorCommand.ts';
import { incidentTriggers, pickTrigger } from '../../logic/director/cameraTriggers.ts';
import { newDirectorMemory, noteCut } from '../../logic/director/directorMemory.ts';
import type { DirectorView } from '../../logic/director/directorTick.ts';
import { type DirectorCut, stepDirector } from '../../logic/director/stepDirector.ts';
import {
  type DirectorRequest,
  type DirectorState,
  idleDirector,
  type NarratedCar,
} from '../automation/directorPause.ts';
import { createShotCameras, type ShotContext } from './shotCameras.ts';

export interface DeskView extends Omit<DirectorView, 'isOperatorsShot'> {
  /** Until then the service leaves the camera to whoever has cut it, by its clock in ms. */
  readonly externalOverrideUntil: number | null;
  /** What an automatic director showed last, of this window or another one; null after a cut by hand. */
  readonly autoShot: DirectorPayload['autoShot'] | null;
}

interface DeskContext extends ShotContext {
  readonly view: DeskView;
  readonly settings: AutoDirector;
}

interface Surroundings {
  readonly send: typeof sendDirectorCommand;
  readonly publish: (state: DirectorState) => void;
  readonly now: () => number;
  readonly random?: () => number;
}

/** An angle that was chosen by hand stays for the next cars, too. */
const ANGLE_MS = 60_000;
/** Until the service has told how long the camera belongs to the operator. */
const HAND_MS = 2000;
/** By then the service has told of a cut. */
const HEARD_MS = 2000;
/** So long an incident that had no cut is offered. */
const OFFER_MS = 8000;

export type AutoDirectorDesk = ReturnType<typeof createAutoDirectorDesk>;

export function createAutoDirectorDesk({ send, publish, now, random }: Surroundings) {
  let memory = newDirectorMemory();
  let pausedUntil = 0;
  let overrideUntil = 0;
  let angle: { readonly group: number; readonly until: number } | null = null;
  let shot: Pick<DirectorCut, 'carIdx' | 'situation'> | null = null;
  let told = idleDirector;
  const shotCameras = createShotCameras(random);

  function tell(state: DirectorState) {
    if (equal(state, told)) return;
    told = state;
    publish(state);
  }

  function pause(ms: number) {
    pausedUntil = Math.max(pausedUntil, now() + ms);
    tell({ ...told, pausedUntil });
  }

  function groupFor(situation: CameraSituation, context: DeskContext): CameraGroup | null {
    if (!angle || now() >= angle.until) return shotCameras.groupFor(situation, context);
    const { group } = angle;
    return context.cameras.find(({ num }) => num === group) ?? null;
  }

  function cutToCar({ carIdx, situation }: DirectorCut, context: DeskContext, at: number) {
    const { view, settings } = context;
    const car = carByIdx(view.standings, carIdx);
    if (!car) return;
    // 0: the simulator keeps its camera.
    const group = groupFor(situation, context)?.num ?? 0;
    const shown = { group, sit: situation, ci: carIdx };
    const isSimsChoice = situation === 'incident' && settings.useIncidentCam;
    if (isSimsChoice) send('cam-incident', shown, 'engine');
    else send('cam-number', { n: car.carNumber, ...shown }, 'engine');
    shotCameras.taken(situation, context);
    noteCut(memory, carIdx, situation, settings, isCautionFlag(view.flag), at, isSimsChoice);
    shot = { carIdx, situation };
  }

  /** Where another window has the camera, this one goes along and tells the same. */
  function followOther({ view, settings }: DeskContext, at: number) {
    const { autoShot, flag } = view;
    if (!autoShot || !shot || autoShot.carIdx === shot.carIdx || at - memory.lastCutAt < HEARD_MS) return;
    const situation = cameraSituations.find((known) => known === autoShot.situation) ?? 'default';
    noteCut(memory, autoShot.carIdx, situation, settings, isCautionFlag(flag), at);
    shot = { carIdx: autoShot.carIdx, situation };
  }

  function narrate(next: DirectorCut | null, context: DeskContext, at: number): DirectorState {
    const { standings, focusedCarIdx, incidents } = context.view;
    const nameOf = (carIdx: number | null, reason: CameraSituation): NarratedCar | null => {
      const car = carByIdx(standings, carIdx);
      return car ? { num: car.carNumber, driver: car.driverName, reason } : null;
    };
    const onAirIdx = memory.currentCarIdx ?? focusedCarIdx;
    const onAir = nameOf(onAirIdx, shot?.carIdx === onAirIdx ? shot.situation : 'default');
    const coming = next && nameOf(next.carIdx, next.situation);
    const everybody = new Set(standings.map(({ carIdx }) => carIdx));
    const freshness = { ...context.settings.config, triggerFreshMs: OFFER_MS };
    const left = incidentTriggers(incidents, everybody, freshness, at, memory.usedIncidents);
    const offered = pickTrigger(left, onAirIdx, { triggerCooldownMs: 0 }, Number.NEGATIVE_INFINITY, at);
    return {
      pausedUntil,
      nextCutAt: Number.isFinite(memory.nextCutAt) ? memory.nextCutAt : 0,
      now: onAir && { ...onAir, position: carByIdx(standings, onAirIdx)?.classPosition ?? 0 },
      next: coming && { ...coming, camera: groupFor(coming.reason, context)?.name ?? '' },
      override: offered && nameOf(offered.carIdx, 'incident'),
    };
  }

  return {
    look(context: DeskContext) {
      const { view, settings } = context;
      const at = now();
      const handUntil = view.externalOverrideUntil ?? 0;
      if (handUntil > overrideUntil) {
        overrideUntil = handUntil;
        pausedUntil = handUntil;
      }
      followOther(context, at);
      const { cut, next } = stepDirector(
        memory,
        { ...view, isOperatorsShot: at < pausedUntil },
        settings,
        at,
      );
      if (cut) cutToCar(cut, context, at);
      tell(settings.enabled ? narrate(next, context, at) : { ...idleDirector, pausedUntil });
    },
    answer(request: DirectorRequest) {
      if (request !== 'resume') return pause(request.pauseMs);
      pausedUntil = 0;
      tell({ ...told, pausedUntil });
    },
    /** The operator has moved the camera in this window. */
    makeRoom(manual: ManualCamera) {
      if (manual.kind === 'car') pause(HAND_MS);
      else angle = { group: manual.group, until: now() + ANGLE_MS };
    },
    /** Another session has begun. */
    reset() {
      memory = newDirectorMemory();
      pausedUntil = 0;
      shot = null;
      angle = null;
    },
  };
}
