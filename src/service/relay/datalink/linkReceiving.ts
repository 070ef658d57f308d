// Shows another machine's race here.
import type { DataLinkReceiverStatus } from '#common/domain/bridge/dataLink.ts';
import type { DataLinkTarget } from '#common/domain/settings.ts';
import { REMOTE_MAX_BYTES } from '../../hub/images/fetchPicture.ts';
import { pictureType } from '../../hub/images/pictureType.ts';
import type { SendFromElsewhere } from '../../hub/server/files.ts';
import type { FindArt } from '../../hub/server/pictures.ts';
import { download } from '../../lib/download.ts';
import type { LinkReceiverOptions } from '../../runtime/contracts.ts';
import type { RoomDeps } from '../../shell/room.ts';
import type { LinkTelemetrySource } from '../../sim/types.ts';
import { CAR_PATH, DESIGN_PATH, HEADSHOT_PATH, MEDIA_PATH } from './constants.ts';
import { createDataLinkReceiver } from './dataLinkReceiver.ts';
import { createDesignMirror } from './designMirror.ts';

import { openHeadshotMirror } from './headshotMirror.ts';
import { openLinkMetaFile } from './linkMetaFile.ts';
import { passOn } from './passOn.ts';

/**
 * The target may change while this object lives: addresses are put together at each call, so its
 * users keep the same object after turnTo and still reach the new machine.
 */
export interface LinkReceiving {
  options: Omit<LinkReceiverOptions, 'onSendFailed'>;
  /** The sender has another address or code. */
  turnTo(target: DataLinkTarget): void;
  target(): DataLinkTarget;
  status(): DataLinkReceiverStatus;
  onStatus(listener: (status: DataLinkReceiverStatus) => void): () => void;
  /** Where the sender serves this picture of a car. */
  renderUrl(paintUrl: string): string;
  sendMedia: SendFromElsewhere;
  findArt: FindArt;
  /** From now on pages learn of the sender's graphics. */
  showDesigns(refresh: () => void): void;
  stop(): Promise<void>;
}

export async function openLinkReceiving(
  { folders, settings, links, log }: Pick<RoomDeps, 'folders' | 'settings' | 'links' | 'log'>,
  source: LinkTelemetrySource,
  first: DataLinkTarget,
): Promise<LinkReceiving> {
  // The closures below read this variable when they are called, not when they are made. That is
  // why turnTo needs only to assign it, and the photo and design mirrors go on without being
  // opened again.
  let target = first;
  const receiver = createDataLinkReceiver(log);
  /** Until the sender has greeted, it is the one that was found, or that was linked at the last start. */
  const named = (status: DataLinkReceiverStatus) => ({
    ...status,
    senderName: status.senderName || target.name || target.host,
    senderId: status.senderId ?? target.senderId ?? null,
  });
  /** A picture that waits for a machine that doesn't answer comes seconds late. */
  const isAway = () => receiver.status().state === 'reconnecting';
  const metaFile = await openLinkMetaFile(folders.linkMeta, log);
  const urlOf = (path: string, query: Readonly<Record<string, string>>) => {
    const { host, port, code } = target;
    // An IPv6 address has colons of its own and needs brackets before the port: fe80::1 becomes
    // [fe80::1], while a name or an IPv4 address stays as it is.
    const address = host.includes(':') ? `[${host}]` : host;
    // URLSearchParams escapes the values, so a paint address with its own question mark and
    // ampersands arrives as the one parameter u.
    return `http://${address}:${port}${path}?${new URLSearchParams({ code, ...query })}`;
  };
  const photos = await openHeadshotMirror({
    dir: folders.headshots,
    indexFile: folders.linkHeadshots,
    urlFor: (custId, photoHash) => urlOf(HEADSHOT_PATH, { c: String(custId), h: photoHash }),
    log,
  });
  // Does nothing until showDesigns puts the real one here. The mirror calls it through an arrow
  // function, so it finds the later value too.
  let refreshDesigns = () => {};
  const designs = createDesignMirror({
    received: settings.received,
    clips: () => links.clips,
    urlFor: (kind, id) => urlOf(DESIGN_PATH, { kind, id }),
    onChange: () => refreshDesigns(),
    log,
  });
  receiver.on('designs', (shared) => designs.sync(shared.designs));
  receiver.onStatus(({ state }) => {
    // The sender says again how its simulator is as soon as it is back.
    if (state !== 'connected' && source.status !== 'searching') source.setStatus('reconnecting');
  });

  return {
    options: { target, receiver, source, photos, startMeta: metaFile.startMeta, saveMeta: metaFile.save },
    target: () => target,
    status: () => named(receiver.status()),
    onStatus: (listener) => receiver.onStatus((status) => listener(named(status))),
    renderUrl: (paintUrl) => urlOf(CAR_PATH, { u: paintUrl }),
    async sendMedia(request, response, { kind, name, isHereToo }, headers) {
      // While the sender is away, false leaves a file that is here too to the caller. A file that
      // is only there is still asked for, as there is nothing else to show.
      if (isHereToo && isAway()) return false;
      return passOn(urlOf(MEDIA_PATH, { kind, name }), request, response, headers);
    },
    async findArt(kind, id) {
      if (isAway()) return null;
      const from = urlOf(DESIGN_PATH, { kind, id });
      // A failed or too large download ends as null like a missing graphic. The type is then read
      // from the bytes, so what is no known picture is dropped as well.
      const buffer = await download(from, { maxBytes: REMOTE_MAX_BYTES }).catch(() => null);
      const contentType = buffer && pictureType(buffer);
      return buffer && contentType ? { buffer, contentType } : null;
    },
    showDesigns(refresh) {
      // Called once right away, because changes that came before this moment went to the empty
      // function.
      refreshDesigns = refresh;
      refresh();
    },
    turnTo(next) {
      // Set before connecting, so that a status reported during the connecting already falls back
      // to the new name and host.
      target = next;
      receiver.connect(next.host, next.port, next.code);
    },
    async stop() {
      photos.stop();
      designs.stop();
      await metaFile.flush();
    },
  };
}
