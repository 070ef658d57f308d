// Runs the automatic director: looks at the race, sends its cuts to the simulator, makes room for people, and tells all
// windows what it does.
import equal from 'fast-deep-equal';
import { isCautionFlag } from '#common/domain/enums.ts';
import type { CameraGroup } from '#common/domain/live/simState.ts';
import type { AutoDirector, CameraSituation } from '#common/domain/scene/autoDirector.ts';
import { carByIdx } from '#common/race/carTables.ts';
import type { sendDirectorCommand } from '../../core/server/sendDirectorCommand.ts';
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

/**
 * The desk fills in isOperatorsShot itself at each look, from its own pause.
 */
export interface DeskView extends Omit<DirectorView, 'isOperatorsShot'> {
  /** Until then the service leaves the camera to whoever has cut it, by its clock in ms. */
  readonly externalOverrideUntil: number | null;
}

interface DeskContext extends ShotContext {
  readonly view: DeskView;
  readonly settings: AutoDirector;
}

/**
 * All that the desk touches outside itself. The clock must be the one by which the service gives
 * the end of an override, as the two are compared.
 */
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
/** So long an incident that had no cut is offered. */
const OFFER_MS = 8000;

export type AutoDirectorDesk = ReturnType<typeof createAutoDirectorDesk>;

export function createAutoDirectorDesk({ send, publish, now, random }: Surroundings) {
  let memory = newDirectorMemory();
  let pausedUntil = 0;
  // The latest end of an override that has been taken over. The service goes on reporting an
  // override after the operator has handed the camera back; comparing with this value keeps it
  // from starting the pause again.
  let overrideUntil = 0;
  let angle: { readonly group: number; readonly until: number } | null = null;
  // The car and reason of the desk's last cut, kept for the narration.
  let shot: Pick<DirectorCut, 'carIdx' | 'situation'> | null = null;
  let told = idleDirector;
  const shotCameras = createShotCameras(random);

  function tell(state: DirectorState) {
    // Each look builds a new state, so only a deep comparison can tell that nothing has changed
    // and spare the other windows a message.
    if (equal(state, told)) return;
    told = state;
    publish(state);
  }

  function pause(ms: number) {
    // Only ever lengthens: with 10 seconds left, a pause of 2 seconds changes nothing. The new end
    // is told at once and does not wait for the next look.
    pausedUntil = Math.max(pausedUntil, now() + ms);
    tell({ ...told, pausedUntil });
  }

  // An angle chosen by hand goes before the preferences for the situation until its time is up. If
  // the simulator has no group of that number, the result is null.
  function groupFor(situation: CameraSituation, context: DeskContext): CameraGroup | null {
    if (!angle || now() >= angle.until) return shotCameras.groupFor(situation, context);
    const { group } = angle;
    return context.cameras.find(({ num }) => num === group) ?? null;
  }

  function cutToCar({ carIdx, situation }: DirectorCut, context: DeskContext, at: number) {
    const { view, settings } = context;
    const car = carByIdx(view.standings, carIdx);
    // Without the car in the standings there is no number to send. Nothing is noted either, so the
    // memory does not claim a shot that never went out.
    if (!car) return;
    // 0: the simulator keeps its camera.
    const group = groupFor(situation, context)?.num ?? 0;
    const shown = { group, sit: situation, ci: carIdx };
    // For an incident the simulator may choose the picture itself. That command carries no car
    // number, and noteCut is told that the choice was not the desk's.
    const isSimsChoice = situation === 'incident' && settings.useIncidentCam;
    if (isSimsChoice) send('cam-incident', shown, 'engine');
    else send('cam-number', { n: car.carNumber, ...shown }, 'engine');
    shotCameras.taken(situation, context);
    noteCut(memory, carIdx, situation, settings, isCautionFlag(view.flag), at, isSimsChoice);
    shot = { carIdx, situation };
  }

  function narrate(next: DirectorCut | null, context: DeskContext, at: number): DirectorState {
    const { standings, focusedCarIdx, incidents } = context.view;
    const nameOf = (carIdx: number | null, reason: CameraSituation): NarratedCar | null => {
      const car = carByIdx(standings, carIdx);
      return car ? { carIdx: car.carIdx, num: car.carNumber, driver: car.driverName, reason } : null;
    };
    // Before its first cut the desk has no car of its own and names the one that the service
    // reports. The reason is known only if it was the desk's last shot; otherwise it is 'default'.
    const onAirIdx = memory.currentCarIdx ?? focusedCarIdx;
    const onAir = nameOf(onAirIdx, shot?.carIdx === onAirIdx ? shot.situation : 'default');
    const coming = next && nameOf(next.carIdx, next.situation);
    const everybody = new Set(standings.map(({ carIdx }) => carIdx));
    // Looks for an incident to offer to the operator with its own window of 8 seconds in place of
    // the configured one. All cars count, chosen or not, while incidents already used are left
    // out. No cooldown and a last trigger infinitely long ago mean that an earlier cut cannot hold
    // the offer back.
    const freshness = { ...context.settings.config, triggerFreshMs: OFFER_MS };
    const left = incidentTriggers(incidents, everybody, freshness, at, memory.usedIncidents);
    const offered = pickTrigger(left, onAirIdx, { triggerCooldownMs: 0 }, Number.NEGATIVE_INFINITY, at);
    // A next cut without a finite time is told as 0, a car without a place as position 0, and a
    // camera without a group as an empty name.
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
      // Read once, so that the pause, the step and the narration of one look agree on the time.
      const at = now();
      const handUntil = view.externalOverrideUntil ?? 0;
      // Only an end later than any seen before counts, and it then replaces the pause outright. So
      // the guess of 2 seconds after a cut by hand gives way to the time that the service reports.
      if (handUntil > overrideUntil) {
        overrideUntil = handUntil;
        pausedUntil = handUntil;
      }
      // The pause goes in as isOperatorsShot, and the step still runs, so the next shot can be
      // told meanwhile. At the very end of the pause, when at equals pausedUntil, it is already
      // over.
      const { cut, next } = stepDirector(
        memory,
        { ...view, isOperatorsShot: at < pausedUntil },
        settings,
        at,
      );
      // Cuts before telling, so the narration names the car that has just gone on air. While the
      // director is disabled, only the pause is told.
      if (cut) cutToCar(cut, context, at);
      tell(settings.enabled ? narrate(next, context, at) : { ...idleDirector, pausedUntil });
    },
    // Both parts are optional: a request with an angle alone leaves the pause as it is. A positive
    // pauseMs can only lengthen the pause, while 0 ends it at once.
    answer({ angle: group, pauseMs }: DirectorRequest) {
      if (group !== undefined) angle = { group, until: now() + ANGLE_MS };
      if (pauseMs === undefined) return;
      if (pauseMs > 0) return pause(pauseMs);
      pausedUntil = 0;
      tell({ ...told, pausedUntil });
    },
    /** The operator has cut to a car in this window. */
    makeRoom: () => pause(HAND_MS),
    /** Another session has begun. */
    reset() {
      // Forgets cuts, pause, shot and angle. overrideUntil stays, so an override that was already
      // taken over does not pause the new session. Nothing is published here; the next look tells
      // the new state.
      memory = newDirectorMemory();
      pausedUntil = 0;
      shot = null;
      angle = null;
    },
  };
}
