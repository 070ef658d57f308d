// Routers give out new addresses in the middle of a show: while the sender is silent at its old one, it is looked for where
// it announces itself now.
import type { DataLinkReceiverStatus } from '#common/domain/bridge/dataLink.ts';
import type { DataLinkTarget } from '#common/domain/settings.ts';
import { BEACON_MS } from './constants.ts';
import type { LinkBrowser } from './discovery.ts';
import { probeSender } from './probeSender.ts';
import { isProvenSender, proofKey } from './senderProof.ts';

export interface FollowedLink {
  target(): DataLinkTarget;
  status(): DataLinkReceiverStatus;
  onStatus(listener: (status: DataLinkReceiverStatus) => void): () => void;
}

/** Answers how to end it. */
export function followSender(
  link: FollowedLink,
  browser: Pick<LinkBrowser, 'start' | 'list' | 'stop'>,
  onMoved: (target: DataLinkTarget) => void,
  everyMs: number = BEACON_MS,
): () => void {
  let timer: NodeJS.Timeout | undefined;
  let isLooking = false;

  async function look() {
    const target = link.target();
    const { senderId, senderIdFallback, senderName } = link.status();
    const heard = browser.list().filter((sender) => {
      const isElsewhere = sender.host !== target.host || sender.port !== target.port;
      return isElsewhere && sender.proof && (!senderId || senderIdFallback || sender.senderId === senderId);
    });
    // Anybody could prove that he knows an empty code, as it is when the key store can't be opened.
    if (heard.length === 0 || !target.code) return;
    const key = await proofKey(target.code);
    for (const sender of heard) {
      if (!isProvenSender(key, sender)) continue;
      const next = { ...target, host: sender.host, port: sender.port, name: senderName };
      if ((await probeSender(next)) !== 'ok') continue;
      // Meanwhile it may have come back, or the operator has chosen another.
      if (timer && link.target() === target) onMoved(next);
      return;
    }
  }
  function stop() {
    if (!timer) return;
    clearInterval(timer);
    timer = undefined;
    browser.stop();
  }

  const unsubscribe = link.onStatus(({ state }) => {
    if (state !== 'reconnecting') return stop();
    if (timer) return;
    browser.start();
    timer = setInterval(async () => {
      if (isLooking) return;
      isLooking = true;
      await look().finally(() => {
        isLooking = false;
      });
    }, everyMs);
    timer.unref();
  });
  return () => {
    unsubscribe();
    stop();
  };
}
