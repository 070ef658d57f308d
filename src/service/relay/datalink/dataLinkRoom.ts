// The link between the simulator's machine and the one that broadcasts.
import { hostname } from 'node:os';
import type { DataLinkBridge, DataLinkReceiverStatus } from '#common/domain/bridge/dataLink.ts';
import type { DataLinkTarget } from '#common/domain/settings.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { seal, unseal } from '../../settings/sealedText.ts';
import type { BridgeServer, Handlers } from '../../shell/bridge/server.ts';
import type { Room, RoomDeps } from '../../shell/room.ts';
import { writeDemoHeadshots } from './demoHeadshots.ts';
import { forgetReceivedDesigns } from './designMirror.ts';
import { createLinkBrowser } from './discovery.ts';
import { followSender } from './followSender.ts';
import { DEFAULT_ROLE, isLinkRole } from './linkIdentity.ts';
import { openLinkReceiving } from './linkReceiving.ts';
import { createLinkSending } from './linkSending.ts';
import { probeSender } from './probeSender.ts';

/**
 * Which end of the link this machine plays is settled once, while this function runs: with a kept
 * receiver in the settings and a simulator.link it receives, otherwise it can send. That is why
 * going from one to the other takes deps.restart, while a change of sender only needs
 * receiving.turnTo.
 */
export async function dataLinkRoom(deps: RoomDeps): Promise<Room> {
  const { settings, secretBox, folders, simulator, links, log } = deps;
  // Null until register runs. Status that comes earlier is dropped by the optional calls, not
  // queued.
  let bridge: BridgeServer | null = null;
  const sending = createLinkSending(deps, () => bridge?.publish('onDataLinkSenderStatus', sending.status()));
  const kept = settings.get().dataLink.receiver;
  const receiving =
    simulator.link && kept
      ? await openLinkReceiving(deps, simulator.link, { ...kept, code: unseal(secretBox, kept.code) })
      : null;
  // What the receiving end offers is handed to the shared links object. Without a receiving end,
  // designs kept from an earlier link are forgotten, so this machine shows its own again.
  if (receiving) {
    links.linkRenderUrl = receiving.renderUrl;
    links.linkMedia = receiving.sendMedia;
    links.linkArt = receiving.findArt;
  } else forgetReceivedDesigns(settings.received);
  receiving?.onStatus((status) => {
    if (status.state === 'connected') keepSender(status);
    bridge?.publish('onDataLinkStatus', status);
  });

  const browser = createLinkBrowser(log);
  /** Windows that want to know who sends. */
  const lookers = new Set<string>();
  // This machine's own id is left out, so that nobody is offered a link to himself.
  const senders = () => browser.list().filter(({ senderId }) => senderId !== settings.get().machineId);
  browser.onChange(() => bridge?.publish('onDataLinkSenders', senders()));

  // Counts the windows by key, so that one search serves them all. With keys a and b: a on starts
  // it, b on changes nothing, a off leaves one looker, b off stops it. Repeating a call for the
  // same key does no harm, because the set holds it once.
  function browse(key: string, on: boolean) {
    // Must be read before the set changes, or the switch between none and some couldn't be seen.
    const wasOn = lookers.size > 0;
    if (on) lookers.add(key);
    else lookers.delete(key);
    if (lookers.size > 0 && !wasOn) browser.start();
    else if (lookers.size === 0 && wasOn) browser.stop();
    // The window that has just asked gets the present list at once, since onChange tells only of
    // later changes.
    if (on) bridge?.publish('onDataLinkSenders', senders(), key);
  }

  function follow(target: DataLinkTarget | null) {
    const receiver = target && { ...target, code: seal(secretBox, target.code) ?? target.code };
    settings.update({ dataLink: { ...settings.get().dataLink, receiver } });
  }

  /** For the next start, when that machine may be away: whoever was linked by his address is known only by that. */
  function keepSender({ senderName: name, senderId, senderIdFallback }: DataLinkReceiverStatus) {
    // Settings are read afresh, as the operator may have unlinked since this room opened; then
    // there is nothing to keep.
    const { dataLink } = settings.get();
    const { receiver } = dataLink;
    if (!receiver) return;
    // A fallback id is not stored. In that case the spread adds nothing and an id that was kept
    // before stays.
    const known = { ...receiver, name, ...(senderId && !senderIdFallback && { senderId }) };
    // Without this, every repeated connected status would write the settings again.
    if (receiver.name === name && receiver.senderId === known.senderId) return;
    settings.update({ dataLink: { ...dataLink, receiver: known } });
  }

  // Following has a browser of its own, so it doesn't depend on whether any window is looking.
  const stopFollowing =
    receiving &&
    followSender(receiving, createLinkBrowser(log), (target) => {
      // The operator may have gone back to his own race.
      if (!settings.get().dataLink.receiver) return;
      log.info(`[datalink] the sender has another address now: ${target.host}:${target.port}`);
      follow(target);
      receiving.turnTo(target);
    });

  const calls: Handlers<DataLinkBridge> = {
    dataLinkSenderStatus: sending.status,
    dataLinkStart(_caller, options) {
      // A machine that receives can't send as well; the answer says that nothing was started.
      if (receiving) return { active: false };
      const { name, role } = isRecord(options) ? options : {};
      // The name is trimmed and then cut to 80 characters. One of only spaces becomes empty, which
      // is falsy, so the host name takes its place.
      return sending.start({
        name: (typeof name === 'string' && name.trim().slice(0, 80)) || hostname(),
        role: isLinkRole(role) ? role : DEFAULT_ROLE,
      });
    },
    dataLinkStop: sending.stop,
    dataLinkSetRole(_caller, role) {
      if (isLinkRole(role)) sending.setRole(role);
    },
    dataLinkReceiverStatus: () => receiving?.status() ?? null,
    dataLinkBrowse: ({ key }, on) => browse(key, on === true),
    // The sender is probed before anything is saved, so a wrong code or address leaves the present
    // link as it was. Any answer but ok goes back to the window unchanged.
    async dataLinkConnect(_caller, asked) {
      const target = readTarget(asked);
      const answer = target ? await probeSender(target) : 'unreachable';
      if (!target || answer !== 'ok') return answer;
      follow(target);
      if (receiving) receiving.turnTo(target);
      else deps.restart();
      return answer;
    },
    dataLinkDisconnect() {
      // Saved before the restart, because the next start reads the kept receiver to choose its
      // end.
      follow(null);
      deps.restart();
    },
  };

  return {
    runtime: {
      league: {
        linkSender: sending.sender,
        addDemoPhotos: (profiles) =>
          writeDemoHeadshots(profiles, Object.keys(profiles).map(Number), folders.headshots),
      },
      ...(receiving && {
        linkReceiver: {
          ...receiving.options,
          onSendFailed: (failure) => void bridge?.publish('onDataLinkSendFailed', failure),
        },
      }),
    },
    register(server, runtime) {
      bridge = server;
      // A window that closes without saying that it stopped looking is taken off here, or the
      // search would go on for it.
      server.onLeft((key) => browse(key, false));
      server.register<DataLinkBridge>(calls, {
        events: ['onDataLinkSenderStatus', 'onDataLinkStatus', 'onDataLinkSenders', 'onDataLinkSendFailed'],
      });
      if (receiving) receiving.showDesigns(runtime.refreshDesigns);
      else void sending.resume(runtime);
    },
    stop: {
      name: 'dataLink.stop',
      async run() {
        browser.stop();
        stopFollowing?.();
        await receiving?.stop();
      },
    },
  };
}

function readTarget(asked: unknown): DataLinkTarget | null {
  if (!isRecord(asked)) return null;
  const { host, port, code, name } = asked;
  // Whole numbers from 1 to 65535; 0 and 65536 are both refused.
  const isPort = typeof port === 'number' && Number.isInteger(port) && port > 0 && port < 65536;
  // Letters, digits, underscore, dot, colon and hyphen cover names and bare IP addresses. A slash,
  // a space or an @ is refused, so a host can't bring a path or a user name with it.
  if (typeof host !== 'string' || !/^[\w.:-]{1,255}$/.test(host) || !isPort || typeof code !== 'string')
    return null;
  return {
    host,
    port,
    code: code.trim().slice(0, 64),
    name: typeof name === 'string' ? name.slice(0, 80) : host,
  };
}
