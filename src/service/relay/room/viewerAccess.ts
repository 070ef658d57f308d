// The files that viewers read: the backend lets the room write them for a while at a time.
import { messageOf } from '#common/lib/messageOf.ts';
import type { HostedBackend } from '../../league/hosted/contracts.ts';
import type { Log } from '../../lib/log.ts';
import type { ViewerPublisher } from './contracts.ts';
import { readViewerGrant } from './roomLease.ts';

export interface ViewerAccessOptions {
  hosted: Pick<HostedBackend, 'call'>;
  create(): ViewerPublisher;
  /** From now on viewers get the board without a channel of their own. */
  onOpen(): void;
  log: Pick<Log, 'info' | 'warn'>;
}

export function createViewerAccess({ hosted, create, onOpen, log }: ViewerAccessOptions) {
  let publisher: ViewerPublisher | null = null;

  return {
    get publisher() {
      return publisher;
    },
    /** A grant that can't be renewed is used to its end. */
    async renew(roomId: string, hasClosed: () => boolean): Promise<void> {
      const reply = await hosted.call('viewer-publish-grant', { roomId });
      if (hasClosed()) return;
      if (!reply.ok) log.warn(`[relay] viewer-publish-grant failed: ${reply.error}`);
      const grant = reply.ok ? readViewerGrant(reply.body) : {};
      const opened = publisher ?? create();
      try {
        opened.open(roomId, grant);
      } catch (error) {
        const failure = publisher
          ? 'viewer grant refresh failed'
          : 'viewer publisher open failed — viewers stay Realtime-only';
        log.warn(`[relay] ${failure}: ${messageOf(error)}`);
        return;
      }
      if (publisher) return;
      publisher = opened;
      onOpen();
      log.info('[relay] viewer publisher open (CDN fan-out)');
    },
    /** Takes the files away, too. */
    async close(): Promise<void> {
      const closing = publisher;
      publisher = null;
      await closing?.close().catch(() => {});
    },
  };
}
