// The one socket of all pages: lets them in, hands them topics, and takes what they say.
import { createServer, type IncomingMessage } from 'node:http';
import type { Duplex } from 'node:stream';
import equal from 'fast-deep-equal';
import { type RawData, type WebSocket, WebSocketServer } from 'ws';
import type { HubMessage, HubMessageKind, StateMessage } from '#common/domain/live/hubMessages.ts';
import {
  emptyLeagueHistory,
  isTopic,
  type LeagueHistory,
  type ObsSources,
  type Topic,
} from '#common/domain/live/payloads.ts';
import type { RaceControlBlock, ShowcallerSnapshot } from '#common/domain/live/raceRecords.ts';
import { graphicIdOfKey } from '#common/domain/overlays/lookup.ts';
import { regionRule } from '#common/domain/regions.ts';
import { listeners } from '#common/lib/listeners.ts';
import { createOriginGuard, isBlocked } from '../../lib/originGuard.ts';
import { DEFAULT_PORT } from '../../lib/serverPort.ts';
import type { RuntimeMeta } from '../../race/hubMeta.ts';
import type { HubOptions, OverlayHub } from '../contracts.ts';
import { createHubState } from '../desk/hubState.ts';
import { createOperatorDesk } from '../desk/operatorDesk.ts';
import { createConnection, type HubConnection, isObsSource, sourceOf, takeToken } from './connection.ts';
import {
  type FrameLimits,
  GUEST_FRAMES,
  HEARTBEAT_MS,
  MAX_CLIENTS,
  MAX_GUESTS,
  OPERATOR_FRAMES,
} from './constants.ts';
import { createFanOut } from './fanOut.ts';
import { createLocalCamRelay } from './localCamRelay.ts';
import { readFrame } from './messages.ts';
import { joinObsSources, readObsSources } from './obsSources.ts';
import { mayChange } from './peerAccess.ts';
import { createRegionArbiter } from './regions.ts';

const HUB_PATH = '/ws';

/** What the topics' own timers bring soon enough, or the session doesn't show. */
const TIMED: ReadonlySet<string> = new Set<keyof RuntimeMeta>([
  'health',
  'subsessionFinishes',
  'waitingRaces',
  'championshipCloud',
  'championshipSheetSource',
  'yazrekMeta',
]);

export function createOverlayHub(options: HubOptions): OverlayHub {
  const { log, forwardClientMessage, usage } = options;
  const warn = (line: string) => log.warn(line);
  const clients = new Set<HubConnection>();
  const showcallerListeners = listeners<ShowcallerSnapshot>();
  const raceControlListeners = listeners<RaceControlBlock>();
  // Walks the clients on each call and stops at the first match, so no reader count has to be kept
  // in step with subscribing, unsubscribing and closing.
  const hasReaders = (topic: Topic) => clients.values().some((client) => client.topics.has(topic));

  // The fan-out and the race model need each other. The arrow reads publisher only when it is
  // called, so no snapshot may be asked for before the next statement has finished.
  const fanOut = createFanOut(clients, (topic) => publisher.snapshot(topic, { unicast: true }), warn);
  const publisher = options.createRaceModel({
    hasReaders,
    together: fanOut.together,
    // Sockets get the envelope first. Only the showcaller topic goes on to listeners inside this
    // process, and its use is counted only while qualifying is active with somebody next to the
    // line, and not on a receiver.
    sink(topic, envelope) {
      fanOut.broadcast(topic, envelope);
      if (topic !== 'showcaller') return;
      const payload = envelope.payload as ShowcallerSnapshot;
      showcallerListeners.emit(payload);
      const { active = false, nextToLine = [] } = payload.qualifying ?? {};
      if (active && nextToLine.length > 0 && !forwardClientMessage) usage?.feature('showcaller');
    },
  });
  publisher.onRaceControl(raceControlListeners.emit);
  // On a receiver the sending machine says it.
  if (!forwardClientMessage) publisher.onCautionCause((cautionCause) => state.publish({ cautionCause }));
  const state = createHubState(options.meta, publisher, fanOut, hasReaders);
  // The last argument tells the desk whether anyone can still play the advert with this nonce. If
  // the only two players here both failed on 7 and no linked machine shows adverts, it is false
  // for 7 but true for 8, as a failure counts for one nonce only.
  const desk = createOperatorDesk(
    state,
    publisher,
    options,
    (nonce) =>
      clients.values().some((client) => playsBumpers(client) && client.failedBumper !== nonce) ||
      (nonce !== failedOnLink && linkedSources.some(showAdverts)),
  );
  const localCams = createLocalCamRelay(warn);
  const regions = createRegionArbiter({
    clients,
    ruleOf(key) {
      const customId = graphicIdOfKey(key);
      const doc = customId === null ? null : options.resolveGraphicDoc?.(customId);
      return regionRule(state.meta.sceneConfig, key, doc);
    },
    publish: (view) => publisher.setRegions(view),
    log,
  });

  // A server passed in stays the caller's: start does not make it listen and stop does not close
  // it. The hub's own one answers plain HTTP requests with 426, Upgrade Required.
  const server = options.server ?? createServer((_, response) => response.writeHead(426).end());
  const guard = createOriginGuard({
    mode: options.guardMode ?? 'off',
    label: 'ws',
    // Passed as a function because a server has no address until it listens, which is after this
    // point for the hub's own one.
    address: () => server.address(),
    warn,
  });
  // The payload limit belongs to a whole WebSocketServer, so each role needs its own; the limit
  // then holds from the very first frame.
  const operators = openSockets(OPERATOR_FRAMES);
  const guests = openSockets(GUEST_FRAMES);
  const onServerError = (error: Error) => warn(`[wsHub] ws server error: ${error.message}`);
  const toldRefused = new Set<HubMessageKind>();
  let heartbeat: NodeJS.Timeout | undefined;
  let ndiReceivers = 0;
  /** Of the machine whose race is shown here: its viewers see what is done here, as long as this one has none. */
  let mirroredSources: ObsSources | null = null;
  /** Of the machines that show this one's race. */
  let linkedSources: readonly ObsSources[] = [];
  /** The adverts that a linked machine could not show. */
  let failedOnLink = 0;
  // Null until the first refresh, so that the first result differs and is reported even if it is
  // empty.
  let ownSources: ObsSources | null = null;
  let ownHistory = emptyLeagueHistory();
  let mirroredHistory: LeagueHistory | null = null;
  /** What pages on air have said before there was a race; null once they are answered. */
  let unanswered: (() => void)[] | null = options.awaitRaceMs ? [] : null;
  let answering: NodeJS.Timeout | undefined;

  // Runs on the first race or when the wait is over, whichever comes first; a second call finds
  // nothing to answer. The list is set to null before the loop, so from then on messages are
  // answered directly.
  function answerPagesOnAir() {
    clearTimeout(answering);
    const waiting = unanswered ?? [];
    unanswered = null;
    for (const answer of waiting) answer();
  }

  /** The server has other sockets too, on paths of their own. */
  function onUpgrade(request: IncomingMessage, socket: Duplex, head: Buffer) {
    // Returning without touching the socket leaves it to the server's other upgrade listeners. The
    // query is cut off first: '/ws?a=1' matches, '/ws/' does not.
    if (request.url?.split('?')[0] !== HUB_PATH) return;
    if (isBlocked(guard, request, `WS upgrade ${HUB_PATH}`)) {
      socket.end('HTTP/1.1 403 Forbidden\r\nConnection: close\r\n\r\n');
      return;
    }
    // Settled once, at the upgrade. It picks the frame limits here, the connection limit in
    // onConnection, and what the client may do later.
    const isOperator = mayChange(request, options.accessKey);
    const sockets = isOperator ? operators : guests;
    sockets.handleUpgrade(request, socket, head, (opened) => onConnection(opened, request, isOperator));
  }

  function onConnection(socket: WebSocket, request: IncomingMessage, isOperator: boolean) {
    // Attached before the connection limit is checked, so that a socket about to be refused has a
    // handler too; an 'error' event without a listener would throw.
    socket.on('error', () => socket.terminate());
    // Both limits are held against the total of all clients, not against those of the same role.
    // With limits of 10 and 6, say, a guest is refused once any six are connected, while operators
    // still get in.
    if (clients.size >= (isOperator ? MAX_CLIENTS : MAX_GUESTS))
      return socket.close(1013, 'too many connections');
    const client = createConnection(socket, request, isOperator, Date.now());
    clients.add(client);
    refreshObsSources();
    socket.on('pong', () => {
      client.isAlive = true;
    });
    socket.on('message', (data, isBinary) => onFrame(client, data, isBinary));
    socket.on('close', () => {
      // The client must be out of the set before the rest runs, because the choice of desk and the
      // sources are worked out from the set. After stop has emptied it, delete returns false and
      // nothing more is published.
      if (!clients.delete(client)) return;
      if (playsBumpers(client)) desk.onPlayerLeft();
      regions.release(client);
      localCams.onLeft(client);
      if (client.desk) chooseDesk();
      refreshObsSources();
    });
  }

  /** Whoever pressed a key believes that it has happened. */
  function tellRefused(kind: HubMessageKind) {
    // Logged once per kind for the life of the hub, whichever client sent it, so a key pressed
    // again and again does not fill the log.
    if (toldRefused.has(kind)) return;
    toldRefused.add(kind);
    log.warn('[wsHub] a message with a value that is not taken', { kind });
  }

  function onFrame(client: HubConnection, data: RawData, isBinary: boolean) {
    // The token is taken before the frame is looked at, so text and unreadable frames use up the
    // allowance as well.
    if (!takeToken(client, Date.now()) || !isBinary || !Buffer.isBuffer(data)) return;
    const message = client.mayChange
      ? readFrame(data, OPERATOR_FRAMES, tellRefused)
      : readFrame(data, GUEST_FRAMES);
    if (!message) return;
    // Only pages on air wait for the race. All their messages go into one list while it exists, so
    // their order is kept.
    if (unanswered && client.onAir) unanswered.push(() => answer(client, message));
    else answer(client, message);
  }

  function answer(client: HubConnection, message: HubMessage) {
    // A waiting message can outlive its socket; without this check a page that has left would be
    // subscribed and sent snapshots.
    if (!clients.has(client)) return;
    try {
      handleMessage(client, message);
    } catch (error) {
      // Caught here, one failing message costs only itself and does not keep the remaining waiting
      // pages from being answered.
      log.error('[wsHub] handler error — frame dropped:', { kind: message.kind, error });
    }
  }

  function handleMessage(client: HubConnection, message: HubMessage) {
    switch (message.kind) {
      case 'subscribe':
        // The mode leaves 'nothing' at most once, so later subscribe messages cannot change it.
        // With both flags set, changesOnly wins.
        if (client.leaveOut === 'nothing' && (message.changesOnly || message.configOnChange)) {
          client.leaveOut = message.changesOnly ? 'known' : 'config';
          client.sent.clear();
        }
        for (const topic of message.topics.filter(isTopic)) {
          // A topic that is already subscribed is sent again as a snapshot; names that are not
          // topics are dropped.
          client.topics.add(topic);
          fanOut.sendSnapshot(client, topic);
        }
        break;
      case 'unsubscribe':
        for (const topic of message.topics.filter(isTopic)) client.topics.delete(topic);
        break;
      case 'getSnapshot':
        if (!isTopic(message.topic)) break;
        if (message.whole) client.sent.delete(message.topic);
        fanOut.sendSnapshot(client, message.topic);
        break;
      case 'reportViewport':
        if (!client.onAir || !isObsSource(client.src)) break;
        client.viewport = { width: message.width, height: message.height };
        refreshObsSources();
        break;
      case 'reportSeen':
        if (!client.onAir && !client.watches) break;
        client.seen = message.keys;
        // An absent value clears the earlier one, so old coverage does not linger beside new keys.
        client.covered = message.covered ?? {};
        refreshObsSources();
        break;
      case 'regionClaim':
        if (client.mayChange) regions.claim(client, message.key, message.want);
        break;
      case 'claimDesk':
        // On a receiver whatever acts by itself would do everything a second time.
        if (!client.mayChange || forwardClientMessage) break;
        client.desk = message;
        chooseDesk();
        break;
      case 'tellDesk':
        // Only the desk that acts at the moment is heard; what other desks tell is dropped without
        // an answer.
        if (client.desk && client.desk.id === state.meta.actingDesk)
          desk.board.tell(message.part, message.fields);
        break;
      case 'localCamOpen':
      case 'localCamAnswer':
      case 'localCamFocus':
      case 'localCamClose':
        localCams.onMessage(client, message);
        break;
      default:
        if (!maySend(client, message)) break;
        // Noted before the message is applied, so that the desk, when it asks whether anyone can
        // still play this nonce, already counts this client out.
        if (message.kind === 'bumperEnded' && message.failed) client.failedBumper = message.nonce;
        if (forwardClientMessage) forwardClientMessage(message);
        else desk.applyStateMessage(message, sourceOf(client));
    }
  }

  function reachesViewers({ onAir, watches, src }: HubConnection): boolean {
    return watches || (onAir && (isObsSource(src) || ndiReceivers > 0));
  }

  // Call it after any change to the clients, their reports, the receivers or the linked and
  // mirrored sources. It compares by content, so a call that changes nothing reports and publishes
  // nothing.
  function refreshObsSources() {
    const sources = [...clients].filter(reachesViewers);
    const own = { ...readObsSources(sources), ...(ndiReceivers > 0 && { ndiReceivers }) };
    const overlays = sources.filter(({ src }) => src === 'obs-overlay');
    usage?.sources({ program: own.program, overlays: overlays.length });
    if (!equal(own, ownSources)) {
      ownSources = own;
      options.onOwnSources?.(own);
    }
    const all = linkedSources.reduce(joinObsSources, own);
    // Mirrored sources replace the joined ones only while no client here reaches viewers. As soon
    // as one page does, its own sources and the linked ones count again.
    const obsSources = sources.length > 0 ? all : (mirroredSources ?? all);
    if (!equal(obsSources, state.meta.obsSources)) state.publish({ obsSources });
  }

  /** A window of the application goes first: browsers slow down tabs that nobody looks at. */
  function chooseDesk() {
    const desks = [...clients].flatMap(({ desk }) => desk ?? []);
    const before = desks.find(({ id }) => id === state.meta.actingDesk);
    // An acting window of the application keeps its place. If browser desk A acts and application
    // window B claims, B takes over; a second window C changes nothing. When B leaves, C follows,
    // or without C the desk that connected first.
    const chosen = before?.isApp ? before : (desks.find(({ isApp }) => isApp) ?? before ?? desks[0]);
    const actingDesk = chosen?.id ?? null;
    if (actingDesk === state.meta.actingDesk) return;
    state.publish({ actingDesk });
    desk.board.setActs(actingDesk !== null);
  }

  function beat() {
    for (const client of clients) {
      // A client has one interval to answer a ping before the next beat ends it. Terminating leads
      // to the 'close' listener, which does the clearing up.
      if (!client.isAlive) client.socket.terminate();
      client.isAlive = false;
      client.socket.ping();
    }
  }

  server.on('upgrade', onUpgrade);
  server.on('error', onServerError);

  return {
    publisher,
    get meta() {
      return state.meta;
    },
    start() {
      if (!options.server) server.listen(options.port ?? DEFAULT_PORT, '127.0.0.1');
      heartbeat = setInterval(beat, HEARTBEAT_MS);
      desk.start();
      if (unanswered) answering = setTimeout(answerPagesOnAir, options.awaitRaceMs);
      publisher.start();
      regions.start();
    },
    async stop() {
      desk.stop();
      regions.stop();
      clearInterval(heartbeat);
      clearTimeout(answering);
      publisher.stop();
      usage?.ended();
      server.off('upgrade', onUpgrade);
      // Emptied before the sockets are ended, so that their 'close' listeners return at once and
      // do not publish into a hub that has stopped.
      clients.clear();
      for (const sockets of [operators, guests]) {
        // Closing a WebSocketServer does not end its clients, and its callback waits until they
        // are gone, so they are terminated first.
        for (const socket of sockets.clients) socket.terminate();
        await new Promise((resolve) => sockets.close(resolve));
      }
      if (!options.server) await new Promise((resolve) => server.close(resolve));
    },
    pushState(next) {
      // What follows from a new session, as its look, belongs into the same picture.
      fanOut.together(() => {
        desk.followRace(next);
        publisher.setState(next);
      });
      // Comes after the state is set, so that the snapshots waiting pages receive already contain
      // the race.
      if (unanswered) answerPagesOnAir();
    },
    applyStateMessage(message, source) {
      // Pages say so to this hub, so it comes from a linked machine.
      if (message.kind === 'bumperEnded' && message.failed) failedOnLink = message.nonce;
      desk.applyStateMessage(message, source);
    },
    setRuntimeMeta(fields) {
      const changed = Object.entries(fields).filter(
        ([key, value]) => !equal(value, state.meta[key as keyof RuntimeMeta]),
      );
      if (changed.length === 0) return;
      state.set(Object.fromEntries(changed));
      // If only 'health' has changed, it is stored without being sent out; one changed field
      // outside TIMED is enough to republish.
      if (changed.some(([key]) => !TIMED.has(key))) state.republish();
    },
    // The sources are kept apart from the other fields because they are only one input to
    // refreshObsSources; published directly, they would replace those of pages on air here.
    mirrorMeta({ obsSources, ...meta }) {
      state.publish(meta);
      if (!obsSources) return;
      mirroredSources = obsSources;
      refreshObsSources();
    },
    setLinkedSources(sources) {
      // The link may be back in a moment.
      if (linkedSources.some(showAdverts) && !sources.some(showAdverts)) desk.onPlayerLeft();
      linkedSources = sources;
      refreshObsSources();
    },
    setCustomData: (data) => publisher.setCustomData(data),
    setLeagueHistory(history) {
      ownHistory = history;
      if (!mirroredHistory) publisher.setLeagueHistory(history);
    },
    // Null ends the mirroring and brings back the machine's own history, which setLeagueHistory
    // keeps up to date in the meantime without showing it.
    mirrorLeagueHistory(history) {
      mirroredHistory = history;
      publisher.setLeagueHistory(history ?? ownHistory);
    },
    recordIssuedPenalty: (penalty) => publisher.recordIssuedPenalty(penalty),
    onShowcaller: showcallerListeners.subscribe,
    onRaceControl: raceControlListeners.subscribe,
    setLocalCamPort: localCams.setPort,
    // Looks at this hub's own clients only; linked and mirrored machines do not count.
    broadcastLive: () => clients.values().some(reachesViewers),
    showsGraphics: () => (ownSources?.seen?.length ?? 0) > 0,
    setNdiReceivers(receivers) {
      if (receivers === ndiReceivers) return;
      ndiReceivers = receivers;
      refreshObsSources();
    },
    ...desk.operations,
  };
}

function openSockets({ socketBytes }: FrameLimits): WebSocketServer {
  return new WebSocketServer({ noServer: true, maxPayload: socketBytes, perMessageDeflate: false });
}

/** A preview plays adverts for itself: it must not end them. */
function maySend({ src, mayChange }: HubConnection, { kind }: StateMessage): boolean {
  // Every kind needs the right to change; the end of an advert must also come from a page that is
  // not a preview.
  return mayChange && (kind !== 'bumperEnded' || (src !== 'preview' && src !== 'localcam-view'));
}

/** Shows adverts on air, and will say when one has ended. */
function playsBumpers({ onAir, overlay }: HubConnection): boolean {
  return onAir && (overlay === null || overlay === 'bumper');
}

/** The same of a linked machine's sources. */
function showAdverts({ program, overlays, ndiReceivers = 0 }: ObsSources): boolean {
  return program + ndiReceivers > 0 || overlays.includes('bumper');
}
