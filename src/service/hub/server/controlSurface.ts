// For button boxes and other programs that run the show: what they can call, what is on, and the calls themselves.
import { canvasOffAir } from '#common/document/format/canvas.ts';
import {
  type ControlContext,
  type ControlEntry,
  controlCatalogue,
} from '#common/domain/control/controlCatalogue.ts';
import { sessionKey } from '#common/race/sessionKeys.ts';
import type { AppRuntime } from '../../runtime/contracts.ts';
import { publishedGraphics } from '../../settings/publishedGraphics.ts';
import type { Route } from '../contracts.ts';
import { sendFailure, sendJson } from '../http.ts';
import { getJson, succeed } from './replies.ts';
import { takesCommand } from './takesCommand.ts';

export interface ControlSurfaceOptions {
  runtime: Pick<AppRuntime, 'hub' | 'settings'>;
  /** Hands a command to the window that runs it; false when none is open. */
  fireCommand(id: string): boolean;
}

export function controlSurfaceRoutes({ runtime, fireCommand }: ControlSurfaceOptions): Route[] {
  const commands = (): ControlEntry[] =>
    controlCatalogue(runtime.hub.meta.sceneConfig, graphicLiveState(runtime));
  return [
    getJson('/api/control/commands', () => succeed({ commands: commands() })),
    {
      method: 'GET',
      path: '/api/control/run/:id',
      changes: true,
      handle(context) {
        const { response, params } = context;
        if (!takesCommand(context)) return;
        const command = commands().find(({ id }) => id === params.id);
        if (!command) return sendFailure(response, 404, 'unknown_command');
        if (!fireCommand(command.id)) return sendFailure(response, 503, 'no_control_window');
        sendJson(response, 200, { ok: true });
      },
    },
  ];
}

/** What the catalogue needs to know of the show beside its settings. */
export function graphicLiveState({ hub, settings }: ControlSurfaceOptions['runtime']): ControlContext {
  const { pitLane, themeLinkedDocIds } = hub.meta;
  const state = hub.publisher.latestState();
  const sessionUid = state && sessionKey(state);
  return {
    customGraphics: publishedGraphics(settings).flatMap((graphic) => {
      const { id, name } = graphic;
      const isOffered = typeof id === 'string' && !themeLinkedDocIds.includes(id) && !canvasOffAir(graphic);
      return isOffered ? [{ id, name: String(name ?? id) }] : [];
    }),
    live: { pitLane, ...(sessionUid && { sessionUid }) },
  };
}
