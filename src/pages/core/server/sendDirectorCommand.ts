// Camera, replay and chat commands to the simulator. They go out and are forgotten: the picture shows whether they came.
import { CAMERA_CUT_ACTIONS, REPLAY_MOVES } from '#common/domain/control/directorActions.ts';
import { listeners } from '#common/lib/listeners.ts';
import { trackUsage } from '../windows/trackUsage.ts';
import { accessKeyHeader } from './accessKey.ts';
import { overlayBaseUrl } from './serverAddress.ts';

/** "operator-angle": another camera on the same car; "engine": the automatic director. */
export type DirectorSource = 'operator' | 'operator-angle' | 'engine';
export type CommandParams = Readonly<Record<string, string | number | null | undefined>>;

const manual = listeners<void>();
/** Hears the operator cut to a car on this page, for the automatic director to make room. */
export const onManualCamera = manual.subscribe;

const replay = listeners<string>();
/** Hears each replay command of this page, before it goes out. */
export const onReplayCommand = replay.subscribe;

export function sendDirectorCommand(
  command: string,
  params: CommandParams = {},
  source: DirectorSource = 'operator',
): void {
  requestDirector(command, params, source).catch(() => {});
}

/** The service's answer, unread; fails when there is none. */
export function requestDirector(
  command: string,
  params: CommandParams,
  source: DirectorSource,
  signal?: AbortSignal,
): Promise<Response> {
  if (source === 'operator' && CAMERA_CUT_ACTIONS.has(command)) manual.emit();
  if (command === 'play' || REPLAY_MOVES.has(command)) replay.emit(command);

  const query = directorQuery(source === 'operator' ? params : { ...params, src: source });
  const url = `${overlayBaseUrl()}/api/director/${command}${query && `?${query}`}`;
  if (source !== 'engine') trackCommand(command, params, source);
  // A window that closes may still say that the race goes on.
  return fetch(url, { headers: accessKeyHeader(), keepalive: true, ...(signal && { signal }) });
}

/** Without what is not said. */
function directorQuery(params: CommandParams): string {
  return Object.entries(params)
    .filter(([, value]) => value != null && value !== '')
    .map(([name, value]) => `${encodeURIComponent(name)}=${encodeURIComponent(String(value))}`)
    .join('&');
}

const replayCommands = ['jump', 'live', 'play', 'pause', 'speed'];

function trackCommand(command: string, params: CommandParams, source: DirectorSource): void {
  if (/^(cam|focus)-/.test(command)) {
    trackUsage('camera_switched', { source: source === 'operator-angle' ? 'angle' : 'operator' });
  } else if (command === 'chat-send') {
    // Only the command word: the rest names people.
    const [word = ''] = String(params.line ?? '')
      .trim()
      .split(/\s+/);
    trackUsage('race_admin_command_sent', { command: word.startsWith('!') ? word : 'text' });
  } else if (replayCommands.includes(command)) {
    trackUsage('replay_jumped', { action: command });
  }
}
