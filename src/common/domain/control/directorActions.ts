// What a director can ask of the simulator, by the ids and texts that outside controllers send.
import { isAcceptedChatCommand } from '../chat.ts';

export const DIRECTOR_ACTIONS = [
  'cam-position',
  'cam-number',
  'focus-number',
  'cam-leader',
  'cam-exiting',
  'cam-incident',
  'play',
  'pause',
  'live',
  'speed',
  'search',
  'seek',
  'jump',
  'chat-send',
  'grab-shot',
] as const;
export type DirectorAction = (typeof DIRECTOR_ACTIONS)[number];

/** Actions that need more than the simulator's director: the service answers them itself. */
export const SERVICE_ACTIONS = [
  'cameras',
  'cam-my-car',
  'cam-next-on-track',
  'cam-prev-on-track',
  'toggle-sim-ui',
  'sim-ui',
  'save-clip',
] as const;
export type ServiceAction = (typeof SERVICE_ACTIONS)[number];

/** Actions by which an operator takes the camera from the automatic director. */
export const CAMERA_CUT_ACTIONS: ReadonlySet<string> = new Set([
  ...[...DIRECTOR_ACTIONS, ...SERVICE_ACTIONS].filter((action) => action.startsWith('cam-')),
  'focus-number',
]);

/** Actions after which the replay isn't where it was, or no longer runs as it did. */
export const REPLAY_MOVES: ReadonlySet<string> = new Set([
  'jump',
  'live',
  'pause',
  'speed',
  'seek',
  'search',
]);

export const SEARCH_TARGETS = ['prevLap', 'nextLap', 'prevIncident', 'nextIncident'] as const;
export type SearchTarget = (typeof SEARCH_TARGETS)[number];

/** Positions that stand for a car that the simulator picks; "exciting" is where it sees the most action. */
export const cameraPosition = { leader: -2, exciting: -1, incident: -3 } as const;

/** The steps of the replay's speed control. */
export const replaySpeedSteps = [0.25, 0.5, 1, 2, 4] as const;

/** The simulator takes slow motion as a divisor. */
export function replaySpeedArgs(speed: number): { v: number; slow: 0 | 1 } {
  return speed < 1 ? { v: Math.round(1 / speed), slow: 1 } : { v: speed, slow: 0 };
}

/** The part of a simulator's director that actions drive. */
export interface Director {
  /** −2 leader, −1 most exciting car, −3 last incident; group or camera 0 keeps the present one. */
  camToPosition(position: number, group?: number, camera?: number): void;
  /** `carIdx` tells which one, where several cars have the number. */
  camToCarNumber(carNumber: string, group?: number, camera?: number, carIdx?: number): void;
  replaySetState(state: 'play' | 'pause'): void;
  /** −16 to 16; with `slow` the speed is 1/speed. */
  replaySetSpeed(speed: number, slow?: boolean): void;
  replaySearch(target: SearchTarget): void;
  /** Counted from the start of the tape, 60 a second. */
  replaySeekToFrame(frame: number): void;
  replayJumpToSessionTime(sessionNum: number, seconds: number): void;
  replayGoLive(): void;
  sendChatLine(line: string): void;
  captureShot(options: { hideUi: boolean; camState: number | null }): void;
}

export type DirectorParams = Readonly<Record<string, string | undefined>>;

export type DirectorResult =
  /** `status`: the line waits for its turn to be typed. */
  { ok: true; action: string; status?: 'queued' } | { ok: false; action: string; error: string };

/** Runs one action. Nothing reaches the simulator when a parameter is missing or wrong. */
export function applyDirectorCommand(
  director: Director,
  action: string,
  params: DirectorParams,
): DirectorResult {
  const error = run(director, action, params);
  if (error) return { ok: false, action, error };
  return action === 'chat-send' ? { ok: true, action, status: 'queued' } : { ok: true, action };
}

/** The error, if any. */
function run(director: Director, action: string, params: DirectorParams): string | undefined {
  const group = numberOf(params.group) ?? 0;
  const camera = numberOf(params.camera) ?? 0;
  const toPosition = (position: number) => director.camToPosition(position, group, camera);

  switch (action as DirectorAction) {
    case 'cam-position': {
      const position = numberOf(params.p);
      if (position === undefined) return 'missing numeric ?p (race position)';
      return void toPosition(position);
    }
    case 'cam-number':
    case 'focus-number': {
      if (!params.n) return 'missing ?n (car number)';
      const carIdx = numberOf(params.ci);
      if (carIdx === undefined) return void director.camToCarNumber(params.n, group, camera);
      return void director.camToCarNumber(params.n, group, camera, carIdx);
    }
    case 'cam-leader':
      return void toPosition(cameraPosition.leader);
    case 'cam-exiting':
      return void toPosition(cameraPosition.exciting);
    case 'cam-incident':
      return void toPosition(cameraPosition.incident);
    case 'play':
    case 'pause':
      return void director.replaySetState(action as 'play' | 'pause');
    case 'live':
      return void director.replayGoLive();
    case 'speed': {
      const speed = numberOf(params.v);
      if (speed === undefined) return 'missing numeric ?v (speed)';
      return void director.replaySetSpeed(speed, isYes(params.slow));
    }
    case 'search': {
      const target = SEARCH_TARGETS.find((known) => known === params.target);
      if (!target) return 'missing/invalid ?target';
      return void director.replaySearch(target);
    }
    case 'seek': {
      const frame = numberOf(params.frame);
      if (frame === undefined) return 'missing numeric ?frame';
      return void director.replaySeekToFrame(frame);
    }
    case 'jump': {
      const seconds = numberOf(params.time);
      if (seconds === undefined) return 'missing numeric ?time (seconds)';
      return void director.replayJumpToSessionTime(numberOf(params.session) ?? 0, seconds);
    }
    case 'chat-send':
      if (!isAcceptedChatCommand(params.line)) return 'missing/invalid ?line (admin chat command)';
      return void director.sendChatLine(params.line);
    case 'grab-shot':
      return void director.captureShot({
        hideUi: params.hideUi ? isYes(params.hideUi) : true,
        camState: numberOf(params.camState) ?? null,
      });
    default:
      return 'unknown action';
  }
}

function numberOf(text: string | undefined): number | undefined {
  const value = text?.trim() ? Number(text) : Number.NaN;
  return Number.isFinite(value) ? value : undefined;
}

function isYes(text: string | undefined): boolean {
  return text === '1' || text === 'true';
}
