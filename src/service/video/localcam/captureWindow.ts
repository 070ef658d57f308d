// The hidden page that holds the cameras: opens it, brings it back after it died, and carries its messages.
import type { FromCapture, ToCapture } from '#common/domain/localCams.ts';
import type { Log } from '../../lib/log.ts';
import type { BridgeServer } from '../../shell/bridge/server.ts';
import type { DesktopHost, HiddenPage } from '../../shell/host/desktopHost.ts';
import { CAPTURE_RESTART_MS, LET_GO_MS, LOAD_RETRY_MS, RECREATE_MS } from './constants.ts';
import { readCaptureMessage } from './readCaptureMessage.ts';
import { wait } from './waiters.ts';

export interface CaptureLink {
  send(message: ToCapture): void;
}

export interface CaptureWindow {
  /** Does nothing while it runs, or once it is retired. */
  start(): void;
  stop(): void;
  /** For good. */
  retire(why: string): void;
  recreate(): void;
  readonly isRunning: boolean;
  /** A message that came over the camera page's bridge; `from` names the page. */
  receive(from: string, message: unknown): void;
  /** Ends the process that reads the cameras, for those that hang. False when there was none. */
  restartVideoCapture(): Promise<boolean>;
}

export interface CaptureWindowOptions {
  host: Pick<DesktopHost, 'openHidden' | 'endVideoCapture'>;
  bridge: Pick<BridgeServer, 'admit' | 'dismiss' | 'publish'>;
  url: string;
  /** Null: there is none for now. A page that was loaded again gets another. */
  onLink(link: CaptureLink | null): void;
  onMessage(message: FromCapture): void;
  /** Whether a page that died is to come back. */
  wanted(): boolean;
  log: Log;
}

interface Running {
  readonly key: string;
  readonly token: string;
  page: HiddenPage | null;
}

const TITLE = 'QOR BROADCAST - USB cameras';

export function createCaptureWindow(options: CaptureWindowOptions): CaptureWindow {
  const { host, bridge, log } = options;
  let current: Running | null = null;
  let isLinked = false;
  let isRetired = false;
  let opened = 0;
  /** While it runs, nothing starts. */
  let pause: NodeJS.Timeout | null = null;

  function start() {
    if (isRetired || current || pause) return;
    opened += 1;
    const key = `capture:${opened}`;
    const noWindow = async () => {
      throw new Error('the page with the cameras has no window');
    };
    const init = bridge.admit({ key, kind: 'capture', window: noWindow }, TITLE);
    const mine: Running = { key, token: init.token, page: null };
    current = mine;
    const spec = { url: options.url, width: 640, height: 360, transparent: false, camera: true, init };
    host.openHidden(spec).then(
      (page) => {
        if (current !== mine) return closePage(page);
        mine.page = page;
        page.onCrashed(() => lose(mine, 'crashed'));
        page.onClosed(() => lose(mine, 'closed'));
      },
      (error) => {
        if (current !== mine) return;
        log.warn('[localcam] capture page failed to load', { err: String(error) });
        end();
        startIn(LOAD_RETRY_MS);
      },
    );
  }

  function lose(page: Running, reason: string) {
    if (current !== page) return;
    log.warn('[localcam] capture renderer gone', { reason });
    end();
    startIn(RECREATE_MS);
  }

  function startIn(ms: number) {
    pause = setTimeout(() => {
      pause = null;
      if (options.wanted()) start();
      else log.info('[localcam] capture window not recreated: nothing is mapped any more');
    }, ms);
    pause.unref();
  }

  function end() {
    if (!current) return;
    const { page, token } = current;
    current = null;
    unlink();
    bridge.dismiss(token);
    if (page) closePage(page);
  }

  function unlink() {
    if (!isLinked) return;
    isLinked = false;
    options.onLink(null);
  }

  function closePage(page: HiddenPage) {
    // It may have gone by itself.
    page.close().catch(() => {});
  }

  function send(message: ToCapture) {
    if (current) bridge.publish('qorLocalCam.onMessage', message, current.key);
  }

  function stop() {
    if (pause) clearTimeout(pause);
    pause = null;
    send({ t: 'stopAll' });
    end();
  }

  return {
    start,
    stop,
    retire(why) {
      if (isRetired) return;
      log.info('[localcam] capture released', { why });
      isRetired = true;
      stop();
    },
    recreate() {
      stop();
      start();
    },
    get isRunning() {
      return current !== null;
    },
    receive(from, raw) {
      const message = from === current?.key ? readCaptureMessage(raw) : null;
      if (!message) return;
      if (message.t === 'ready') unlink();
      if (!isLinked) {
        isLinked = true;
        options.onLink({ send });
      }
      options.onMessage(message);
    },
    async restartVideoCapture() {
      if (!current) return false;
      send({ t: 'stopAll' });
      await wait(LET_GO_MS);
      const killed = await host.endVideoCapture().catch((error) => {
        log.warn('[localcam] could not end the Video Capture process', { err: String(error) });
        return false;
      });
      log.info('[localcam] Video Capture restart', { killed });
      await wait(CAPTURE_RESTART_MS);
      send({ t: 'reopenAll' });
      return killed;
    },
  };
}
