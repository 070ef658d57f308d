// Shows this machine's race to others, from when the operator starts it until he ends it: a restart goes on with the same
// code, so that the receivers come back by themselves.
import { readFile } from 'node:fs/promises';
import isEqual from 'fast-deep-equal';
import type { DataLinkSenderStatus, LinkRole } from '#common/domain/bridge/dataLink.ts';
import { pictureType } from '../../hub/images/pictureType.ts';
import { serveBumperMedia } from '../../hub/server/bumperMedia.ts';
import { serveNumberArt } from '../../hub/server/numberArt.ts';
import { findHeadshotFile } from '../../league/profiles/headshots.ts';
import type { HubMeta } from '../../race/hubMeta.ts';
import type { AppRuntime } from '../../runtime/contracts.ts';
import { seal, unseal } from '../../settings/sealedText.ts';
import type { RoomDeps } from '../../shell/room.ts';
import type { DataLinkSender } from '../contracts.ts';
import { createDataLinkSender, type SenderHooks } from './dataLinkSender.ts';
import type { LinkMeta } from './metaFrames.ts';
import { makePairingCode } from './pairing.ts';
import { readSharedDesign, sharedDesigns } from './sharedDesigns.ts';
import { takeLinkRequest } from './takeLinkRequest.ts';

/** Another program may hold the port for a while after a restart. */
const RETRY_MS = 5000;

/**
 * There are two ways to stop. The stop of the sender inside ends the link but leaves the share in
 * the settings, so that resume finds it at the next start. The stop out here is the operator's: it
 * forgets the share, and the next start makes a new code.
 */
export interface LinkSending {
  /** For the runtime, which feeds it. */
  sender: DataLinkSender;
  /** Goes on where an earlier run was ended. */
  resume(runtime: AppRuntime): Promise<void>;
  start(choice: { name: string; role: LinkRole }): Promise<DataLinkSenderStatus>;
  stop(): Promise<void>;
  setRole(role: LinkRole): void;
  status(): DataLinkSenderStatus;
}

/**
 * The runtime is null until resume brings it. Until then the hooks that need it answer null or do
 * nothing, and a link that is opened has nothing to push.
 */
export function createLinkSending(deps: RoomDeps, onChange: () => void): LinkSending {
  const { appVersion, settings, secretBox, folders, linkEnv, links, usage, log } = deps;
  let runtime: AppRuntime | null = null;
  /** One start or stop after the other. */
  let underway: Promise<unknown> = Promise.resolve();
  let lastShowcaller: Parameters<DataLinkSender['pushShowcaller']>[0] | null = null;

  const hooks: SenderHooks = {
    async renderCar(paintUrl) {
      // The address comes from another machine: it may only mean the simulator's own renderer.
      const renderer = (url: string) => url.split('?')[0];
      const cars = runtime?.hub.publisher.latestState()?.cars ?? [];
      // Compares addresses without their query: a/car.png?n=4 passes when some car has
      // a/car.png?n=9, and b/car.png?n=4 doesn't. With no race there are no cars, and nothing is
      // rendered.
      if (!cars.some((car) => car.paintUrl && renderer(car.paintUrl) === renderer(paintUrl))) return null;
      const picture = await links.images?.getRendered(paintUrl);
      return picture ? { ...picture, etag: (await links.images?.renderEtag(paintUrl)) ?? '' } : null;
    },
    async headshot(custId, photoHash) {
      // Only the photo the profile names now is served, so an old hash gets null even while its
      // file still lies in the folder.
      if (runtime?.hub.meta.driverProfiles?.[custId]?.photoHash !== photoHash) return null;
      const path = findHeadshotFile(folders.headshots, custId, photoHash);
      const buffer = path && (await readFile(path));
      const contentType = buffer && pictureType(buffer);
      return buffer && contentType ? { buffer, contentType } : null;
    },
    design: async (kind, id) =>
      (await links.art?.(kind, id)) ?? readSharedDesign(settings, links.clips, kind, id),
    // Kinds other than car numbers all go to the bumper folder.
    media: (request, response, kind, name) =>
      kind === 'carnum'
        ? serveNumberArt(request, response, { folder: folders.carnum }, name)
        : serveBumperMedia(request, response, { folder: folders.bumpers }, name),
    raceSoFar: () => runtime?.hub.publisher.raceSoFar() ?? null,
    onUp: (message) => runtime && takeLinkRequest(runtime, message, usage.noteDirectorRequest),
    onSources: (sources) => runtime?.hub.setLinkedSources(sources),
    onReceivers(change) {
      if (change === 'joined') usage.feature('data_link_sender');
      onChange();
    },
  };
  const sender = createDataLinkSender(hooks, log);

  /** What comes with the operator state, and both together: the same object while nothing changes, which is sent once. */
  let show: Pick<LinkMeta, 'customData' | 'designs' | 'leagueHistory'> = {};
  let whole: { meta: HubMeta; show: typeof show; both: LinkMeta } | null = null;
  function pushMeta(meta: HubMeta) {
    // Compared by identity: a change counts only if meta or show is another object. Changing
    // either in place would go unnoticed here.
    if (meta !== whole?.meta || show !== whole.show) whole = { meta, show, both: { ...meta, ...show } };
    sender.pushMeta(whole.both);
  }
  function lookAtShow() {
    const customData = links.dataScopes?.customData.live() ?? undefined;
    const designs = sharedDesigns(settings);
    const past = runtime?.hub.publisher.snapshot('leagueHistory', { unicast: true })?.payload;
    const leagueHistory = past?.races.length ? past : undefined;
    const isSame = customData === show.customData && leagueHistory === show.leagueHistory;
    // The designs are compared by content, so an equal list in a new object keeps the old show
    // and, with it, the object that pushMeta hands on. An empty league history counts as none.
    if (!isSame || !isEqual(designs, show.designs)) show = { customData, designs, leagueHistory };
  }

  // Null forgets the share, after which keptShare finds nothing to go on with. The other link
  // settings stay as they are.
  function remember(choice: { name: string; role: LinkRole; code: string } | null) {
    const sealed = choice && { ...choice, code: seal(secretBox, choice.code) ?? choice.code };
    settings.update({ dataLink: { ...settings.get().dataLink, sender: sealed } });
  }

  async function open({ name, role }: { name: string; role: LinkRole }, code: string, isResumed = false) {
    const { port, discovery, firewall } = linkEnv;
    await sender.start(
      {
        port,
        name,
        role,
        appVersion,
        senderId: settings.get().machineId,
        exePath: process.execPath,
        skipFirewall: !firewall,
        skipDiscovery: !discovery,
        isResumed,
      },
      code,
    );
    // A link that has just opened knows nothing yet, so everything current is pushed at once
    // instead of at its next change. The look at the show has to come before pushMeta, which sends
    // what it found.
    if (!runtime) return;
    const { hub, telemetry } = runtime;
    lookAtShow();
    pushMeta(hub.meta);
    sender.pushStatus(telemetry.status);
    const state = hub.publisher.latestState() ?? telemetry.getSnapshot();
    if (state) sender.pushState(state);
    if (lastShowcaller) sender.pushShowcaller(lastShowcaller);
    const block = hub.publisher.raceControlBlock();
    if (block) sender.pushRaceControl(block);
    sender.pushRaceLists(hub.publisher.raceLists.lists);
  }

  // Queues the work behind whatever came before it. The caller gets its own failure through the
  // returned promise, while the queue swallows it: after a start that failed on a held port, the
  // next stop still runs. Work in the queue must not wait for another call of inTurn, which could
  // only begin after it.
  function inTurn<T>(run: () => Promise<T>): Promise<T> {
    const turn = underway.then(run);
    underway = turn.catch(() => {});
    return turn.finally(onChange);
  }

  /** Of a share that nobody has ended; null without one. */
  function keptShare() {
    const { sender: kept } = settings.get().dataLink;
    const code = kept && unseal(secretBox, kept.code);
    // A code that can't be unsealed counts as no share, so nothing is resumed and a start makes a
    // new one.
    return kept && code ? { ...kept, code } : null;
  }

  let retry: NodeJS.Timeout | undefined;
  let isClosing = false;
  let isHeldUp = false;
  // Tries once and, on failure, leaves the next try to a timer outside the queue, so a start or
  // stop by the operator gets its turn between two tries. Only the first failure is logged, or a
  // held port would fill the log every five seconds.
  async function goOn(isFirst = true): Promise<void> {
    if (!keptShare()) return;
    await inTurn(async () => {
      // The operator may have ended it, or begun anew, right before this turn.
      const kept = keptShare();
      // A timer may fire after the operator has started the share himself; the active link then
      // ends the retrying.
      if (!kept || sender.active || isClosing) return;
      try {
        await open(kept, kept.code, true);
        isHeldUp = false;
      } catch (error) {
        isHeldUp = true;
        if (isFirst) log.error(`[datalink:server] ${(error as Error).message}`);
        retry = setTimeout(() => void goOn(false), RETRY_MS);
        // The waiting retry alone doesn't keep the process alive.
        retry.unref();
      }
    });
  }

  // The waiting mark is there only while the last try failed, no link is up and a share is still
  // kept. Otherwise the key is missing altogether, not false.
  const status = (): DataLinkSenderStatus => ({
    ...sender.status(),
    ...(isHeldUp && !sender.active && keptShare() && { isWaiting: true }),
  });

  return {
    status,
    sender: {
      ...sender,
      // The spread above copied the value of this moment; the getter asks the sender anew each
      // time.
      get active() {
        return sender.active;
      },
      pushMeta,
      pushState(state) {
        // What the operator has just done goes along; nothing is sent when nothing changed.
        if (runtime) pushMeta(runtime.hub.meta);
        sender.pushState(state);
      },
      pushHealth(health) {
        // Once a second is enough.
        lookAtShow();
        sender.pushHealth(health);
      },
      // Clearing the timer stops a retry that still waits, and the flag stops one that is already
      // in the queue.
      stop() {
        isClosing = true;
        clearTimeout(retry);
        return inTurn(sender.stop);
      },
    },
    // The runtime is set before going on, because open pushes from it. The last showcaller is kept
    // for the same purpose: a link opened later still gets it.
    async resume(opened) {
      runtime = opened;
      isClosing = false;
      opened.hub.onShowcaller((payload) => {
        lastShowcaller = payload;
      });
      await goOn();
    },
    // A share that is held up keeps its code here. Starting while a link is active, or after a
    // stop by hand, makes a new one.
    start: (choice) =>
      inTurn(async () => {
        // The receivers of a share that couldn't go on know its code.
        const code = (!sender.active && keptShare()?.code) || makePairingCode();
        await open(choice, code);
        isHeldUp = false;
        // Only after the opening: if that fails, the earlier share stays in the settings and its
        // retries go on.
        remember({ ...choice, code });
        return status();
      }),
    stop: () =>
      inTurn(async () => {
        // Forgotten first, so that a retry queued behind this turn finds no share.
        remember(null);
        await sender.stop();
      }),
    setRole(role) {
      sender.setRole(role);
      const { sender: kept } = settings.get().dataLink;
      // Takes the stored entry as it is, with its code still sealed, and changes the role alone,
      // so a restart goes on in the new role.
      if (kept) settings.update({ dataLink: { ...settings.get().dataLink, sender: { ...kept, role } } });
      onChange();
    },
  };
}
