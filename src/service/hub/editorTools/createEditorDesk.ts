// What stands behind the editors beside their stores: the session of an outside AI model, and what they are used for.
import type { AddressInfo } from 'node:net';
import type { AppRuntime } from '../../runtime/contracts.ts';
import type { RoomDeps } from '../../shell/room.ts';
import type { Route } from '../contracts.ts';
import { collectLiveState } from '../server/liveState.ts';
import type { ScreenshotRequest, ToolContext } from './contracts.ts';
import { createEditorAiSession } from './createEditorAiSession.ts';
import { createEditorUsage } from './createEditorUsage.ts';
import { editorAiRoutes } from './editorAiRoutes.ts';

export type EditorDesk = ReturnType<typeof createEditorDesk>;

export function createEditorDesk({
  env,
  host,
  usage,
  log,
}: Pick<RoomDeps, 'env' | 'host' | 'usage' | 'log'>) {
  // Comes before the session, which gets reportAiDriveSession as the receiver of its end report.
  const editorUsage = createEditorUsage(usage.trackEvent);
  const session = createEditorAiSession({
    fixedToken: env.editorToken,
    log,
    report: editorUsage.reportAiDriveSession,
  });

  /** A graphic as it would stand on air. */
  async function renderScreenshot({ server }: AppRuntime, request: ScreenshotRequest) {
    // Loaded with the first picture that is asked for, not with the desk.
    const { captureOverlayScreenshot } = await import('../../shell/windows/screenshot.ts');
    // The cast holds only while the server listens on a TCP port; otherwise address() gives null
    // or a text. Read anew for each picture.
    const { port } = server.address() as AddressInfo;
    const size = () => ({ width: 1920, height: 1080 });
    return captureOverlayScreenshot({ host, origin: `http://127.0.0.1:${port}`, size, log }, request);
  }

  return {
    usage: editorUsage,
    // One session serves whatever runtime and stores are passed here, since it belongs to the desk
    // and not to the routes.
    routes: (
      runtime: AppRuntime,
      stores: Pick<ToolContext, 'designs' | 'canEdit' | 'tables' | 'mockField'>,
    ): Route[] =>
      editorAiRoutes({
        ...stores,
        session,
        liveState() {
          // Without tables an empty set at revision 0 takes their place, so the live state can
          // still be built from the publisher.
          const tables = stores.tables?.live() ?? { revision: 0, collections: [] };
          return collectLiveState(tables, runtime.hub.publisher);
        },
        // Read at each call, so a language changed in the meantime counts at once.
        language: () => runtime.hub.meta.sceneConfig.language ?? 'en',
        renderScreenshot: (request) => renderScreenshot(runtime, request),
        log,
      }),
    /** Notes what the editors ask for. */
    counted: (routes: readonly Route[]): Route[] =>
      routes.map((route) => ({
        ...route,
        handle(context) {
          // Counted before the handler runs, so requests that it refuses count as well. The path
          // is the one that the route declares.
          editorUsage.noteEditorRequest(route.method, route.path);
          return route.handle(context);
        },
      })),
    stop() {
      // The session has to end first: its report marks the run as one with AI use, which the
      // summary then tells. With no session on, this reports nothing.
      session.disable('shutdown');
      editorUsage.sendEditorSessionSummary();
    },
  };
}
