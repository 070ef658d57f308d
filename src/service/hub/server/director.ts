// The one road to the simulator's cameras, replay and chat: for pages, hotkeys, button boxes and linked machines.
import {
  applyDirectorCommand,
  CAMERA_CUT_ACTIONS,
  cameraPosition,
  type DirectorParams,
  REPLAY_MOVES,
} from '#common/domain/control/directorActions.ts';
import type { SimCar } from '#common/domain/live/simState.ts';
import { shownRace } from '#common/race/shownRace.ts';
import type { AppRuntime } from '../../runtime/contracts.ts';
import { carWithNumber } from '../../sim/derive/carWithNumber.ts';
import type { Route } from '../contracts.ts';
import { sendJson } from '../http.ts';
import type { Rulings } from '../stores/openRulings.ts';
import { noteEngineCut, noteManualCameraChange } from './cameraNotes.ts';
import { getJson, succeed } from './replies.ts';
import { takesCommand } from './takesCommand.ts';

export type DirectorRuntime = Pick<
  AppRuntime,
  | 'hub'
  | 'director'
  | 'status'
  | 'forwardDirector'
  | 'resolveMyCar'
  | 'resolveOnTrackAdjacent'
  | 'resolveSessionNum'
  | 'resolveCockpitGroup'
  | 'goLive'
  | 'stopGoingLive'
  | 'toggleSimUi'
  | 'setSimUi'
  | 'saveClip'
  | 'grabShot'
  | 'isGivenByAnother'
  | 'onAdminChatSent'
>;

/** Counts who asks for what. */
export type NoteDirectorRequest = (action: string, src: string | undefined, via: string | undefined) => void;

export interface DirectorReply {
  code: 200 | 400;
  body: { ok: boolean; action: string; error?: string; [detail: string]: unknown };
  /** Of what was handed on to the machine with the simulator. */
  hasArrived?: Promise<boolean> | undefined;
}

export function directorRoutes(
  runtime: DirectorRuntime,
  rulings: Rulings,
  noteRequest: NoteDirectorRequest = () => {},
): Route[] {
  const ruleOnce = onlyOnce(rulings);
  return [
    getJson('/api/director/cameras', () =>
      succeed({ groups: runtime.hub.publisher.latestState()?.cameraGroups ?? [] }),
    ),
    {
      method: 'GET',
      path: '/api/director/:action',
      changes: true,
      async handle(context) {
        if (!takesCommand(context)) return;
        // The key is for this server alone.
        const { key: _, ...params } = Object.fromEntries(context.url.searchParams);
        const { action = '' } = context.params;
        noteRequest(action, params.src, params.via);
        const { code, body, hasArrived } =
          action === 'chat-send' && params.once
            ? ruleOnce(params.once, params.stop === '1', () => runDirectorAction(runtime, action, params))
            : runDirectorAction(runtime, action, params);
        // A penalty that was lost must not pass for given. For a camera the picture tells.
        if (action === 'chat-send' && (await hasArrived) === false)
          return sendJson(context.response, 400, { ok: false, action, error: 'linkLost' });
        sendJson(context.response, code, body);
      },
    },
  ];
}

/** Two control windows may come to the same ruling: what one stops, none sends. */
function onlyOnce(rulings: Rulings) {
  const action = 'chat-send';
  const underway = new Map<string, Promise<boolean>>();
  return (name: string, isStop: boolean, send: () => DirectorReply): DirectorReply => {
    const known = rulings.outcomeOf(name);
    if (known === 'stopped') return { code: 400, body: { ok: false, action, error: 'stopped' } };
    if (known === 'sent')
      return { code: 200, body: { ok: true, action, status: 'queued' }, hasArrived: underway.get(name) };
    const reply: DirectorReply = isStop ? { code: 200, body: { ok: true, action } } : send();
    if (reply.body.ok) rulings.note(name, isStop ? 'stopped' : 'sent');
    if (!reply.hasArrived) return reply;
    const hasArrived = reply.hasArrived.then((isThere) => {
      underway.delete(name);
      if (!isThere) rulings.forget(name);
      return isThere;
    });
    underway.set(name, hasArrived);
    return { ...reply, hasArrived };
  };
}

/** `params.src`: "engine" is the automatic director, "operator-angle" a change of angle; absent for an operator's cut. */
export function runDirectorAction(
  runtime: DirectorRuntime,
  action: string,
  params: Readonly<Record<string, string>>,
): DirectorReply {
  const { hub, director } = runtime;
  const done = (details?: object): DirectorReply => ({ code: 200, body: { ok: true, action, ...details } });
  const refuse = (error: string): DirectorReply => ({ code: 400, body: { ok: false, action, error } });

  if (runtime.forwardDirector) {
    const hasArrived = runtime.forwardDirector(action, params, params.src);
    return { ...done({ forwarded: true }), hasArrived };
  }
  const target = carWanted(runtime, action);
  // Whoever only watches has no car of his own: the picture stays, and no key may say that it is on air.
  if (target === null) return done({ position: null });
  if (CAMERA_CUT_ACTIONS.has(action)) noteCut(hub, action, params);
  if (REPLAY_MOVES.has(action)) {
    hub.replayMoved(params.turn);
    if (action !== 'live') runtime.stopGoingLive();
  }

  if (target !== undefined) {
    director.camToCarNumber(target.carNumber, 0, 0, target.carIdx);
    return done({ position: target.position });
  }

  switch (action) {
    case 'live':
      // Whoever sees a replay that is only tried out on air presses the same key.
      if (hub.meta.tests.replay) hub.setTestReplayState(null);
      runtime.goLive();
      return done();
    case 'toggle-sim-ui':
      runtime.toggleSimUi();
      return done();
    case 'sim-ui': {
      const { hidden = '' } = params;
      if (!['1', '0', 'true', 'false'].includes(hidden)) return refuse('missing/invalid ?hidden (1 or 0)');
      runtime.setSimUi(isYes(hidden));
      return done();
    }
    case 'save-clip':
      return runtime.saveClip() ? done() : refuse('no hotkey for clips, or the simulator refuses keys');
    case 'grab-shot':
      runtime.grabShot({ hideUi: params.hideUi ? isYes(params.hideUi) : undefined });
      return done();
    case 'chat-send':
      // The line would wait for ever, and the penalty in it would go on air all the same.
      if (runtime.status().simKeyBlocked) return refuse('the simulator refuses keys');
      if (hub.publisher.latestState()?.capabilities?.adminCommands === false) return refuse('failed');
      if (runtime.isGivenByAnother({ ...params, line: params.line ?? '' }))
        return done({ status: 'queued', isGiven: true });
  }

  const result = applyDirectorCommand(
    byShownPlaces(runtime),
    action,
    withCar(hub, withDefaults(runtime, action, params)),
  );
  if (result.ok && action === 'chat-send') runtime.onAdminChatSent(params.line ?? '', params);
  return { code: result.ok ? 200 : 400, body: result };
}

/** The car that the action means; null when there is none, undefined for all other actions. */
function carWanted(runtime: DirectorRuntime, action: string): SimCar | null | undefined {
  switch (action) {
    case 'cam-my-car':
      return runtime.resolveMyCar();
    case 'cam-next-on-track':
      return runtime.resolveOnTrackAdjacent('next');
    case 'cam-prev-on-track':
      return runtime.resolveOnTrackAdjacent('prev');
  }
}

/** Simulators go by places of their own, in which cars stand that are hidden or disqualified. */
function byShownPlaces({ hub, director }: DirectorRuntime): DirectorRuntime['director'] {
  return {
    ...director,
    camToPosition(place, group, camera) {
      const state = hub.publisher.shownState();
      const shown = state && shownRace(state, hub.meta.sceneConfig.excludedEntities);
      const isLeader = place === cameraPosition.leader;
      const car = shown?.cars.find(({ position }) => position === (isLeader ? 1 : place));
      // The simulator stays with the lead when another car takes it.
      const isSame = isLeader && state?.cars.some((one) => one.carIdx === car?.carIdx && one.position === 1);
      if (car && !isSame) director.camToCarNumber(car.carNumber, group, camera, car.carIdx);
      else director.camToPosition(place, group, camera);
    },
  };
}

function noteCut(
  hub: DirectorRuntime['hub'],
  action: string,
  { src, sit = '', ci = '' }: DirectorParams,
): void {
  if (src === 'engine') noteEngineCut(hub, sit, Number(ci));
  else if (src !== 'operator-angle') noteManualCameraChange(hub, action);
}

/** A group that is named but empty, or 0, keeps the camera as it is. */
function withDefaults(runtime: DirectorRuntime, action: string, params: DirectorParams): DirectorParams {
  if (action === 'jump' && !params.session) {
    return { ...params, session: String(runtime.resolveSessionNum()) };
  }
  if (action === 'cam-number' && params.group === undefined) {
    const cockpit = runtime.resolveCockpitGroup();
    return cockpit === null ? params : { ...params, group: String(cockpit) };
  }
  return params;
}

/** People type "7" for car "07", and simulators know cars by exactly their own numbers. */
function withCar(hub: DirectorRuntime['hub'], params: DirectorParams): DirectorParams {
  const { n, ci } = params;
  const car = n && carWithNumber(hub.publisher.latestState(), n, ci ? Number(ci) : undefined);
  return car ? { ...params, n: car.carNumber, ci: String(car.carIdx) } : params;
}

function isYes(text: string): boolean {
  return text === '1' || text === 'true';
}
