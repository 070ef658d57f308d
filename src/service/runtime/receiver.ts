// On a machine that shows another machine's race: takes what that one sends, and sends back what is asked for here.
import { type LinkedMachine, linkedMachine } from '#common/domain/bridge/dataLink.ts';
import { CONTRACT_VERSION, type ObsSources } from '#common/domain/live/payloads.ts';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { OverlayHub } from '../hub/contracts.ts';
import type { Log } from '../lib/log.ts';
import type { HubMeta } from '../race/hubMeta.ts';
import type { LinkHello, LinkUpMessage } from '../relay/contracts.ts';
import type { LinkReceiverOptions, RuntimeUsage } from './contracts.ts';

export interface ReceiverLinks {
  hub: OverlayHub;
  usage: Pick<RuntimeUsage, 'feature'> | undefined;
  refreshDesigns(): void;
  /** The other machine's configuration is another one now. */
  onSceneConfigChange(config: SceneConfig): void;
  log: Log;
}

export interface LinkReceiver {
  /** Whether it has arrived. Tells the operator when what he did has not. */
  send(message: LinkUpMessage): Promise<boolean>;
  connect(links: ReceiverLinks): void;
  /** Whoever directs on the other machine sees by it that he is on air. */
  tellSources(sources: ObsSources): void;
  /** How often the telemetry of the other machine was restarted. */
  restarts(): number;
  machine(): LinkedMachine;
  close(): void;
}

/** First it tells what has happened while it was away. */
const CATCH_UP_MS = 2000;

export function createLinkReceiver(options: LinkReceiverOptions): LinkReceiver {
  const { target, receiver, source, photos, saveMeta, onSendFailed } = options;
  let restarts = 0;
  let shown: OverlayHub | null = null;
  let greetedAt = Number.NEGATIVE_INFINITY;
  /** That an advert has ended is no change of the operator's, and the other machine waits for it. */
  let untoldEnd: LinkUpMessage | null = null;

  /** What stands still while the other machine is away can be taken off here: its viewers are this one's. */
  function switchHere(message: LinkUpMessage) {
    if (!shown || message.t !== 'client') return;
    const { msg } = message;
    if (msg.kind === 'clearBumper') receiver.standIn({ activeBumper: null });
    if (msg.kind === 'setAnnouncement' && !msg.text) receiver.standIn({ announcement: null });
    if (msg.kind !== 'setSceneConfig') return;
    const { overlaysHidden, features } = msg.config;
    const sceneConfig = mergeSceneConfig(shown.meta.sceneConfig, { overlaysHidden, features });
    if (sceneConfig !== shown.meta.sceneConfig) receiver.standIn({ sceneConfig });
  }

  function logHello({ name, appVersion, contractVersion, protocol }: LinkHello, log: Log) {
    const { senderId, senderIdFallback, senderRole, versionMismatch } = receiver.status();
    const fields = {
      sender: name,
      senderApp: appVersion,
      senderContract: contractVersion,
      localContract: CONTRACT_VERSION,
      protocol,
      senderId,
      ...(senderIdFallback && { senderIdFallback }),
      senderRole: senderRole ?? 'unlabelled',
    };
    if (versionMismatch) log.warn('[link] receiver connected to a sender on a different version', fields);
    else log.info('[link] receiver connected', fields);
  }

  /** What belongs to the other machine's own pages stays there, and so do photos that haven't arrived yet. */
  function adapt({ health: _health, liveryCacheWarm: _warm, ...meta }: Partial<HubMeta>) {
    if (!meta.driverProfiles || !photos) return meta;
    const profiles = Object.entries(meta.driverProfiles).map(([custId, profile]) => {
      const { photoHash, ...others } = profile;
      return [custId, photoHash && photos.has(Number(custId), photoHash) ? profile : others];
    });
    return { ...meta, driverProfiles: Object.fromEntries(profiles) };
  }

  return {
    restarts: () => restarts,
    machine() {
      const machine = linkedMachine(receiver.status());
      // Pages take all that is new until then for old.
      const isCatchingUp = machine.state === 'connected' && Date.now() - greetedAt < CATCH_UP_MS;
      return isCatchingUp ? { ...machine, state: 'reconnecting' } : machine;
    },
    close: () => receiver.close(),
    tellSources: (sources) => receiver.tellSources(sources),
    async send(message) {
      const hasArrived = await receiver.sendUp(message);
      if (!hasArrived && message.t === 'client' && message.msg.kind === 'bumperEnded') {
        untoldEnd = message;
        return false;
      }
      if (!hasArrived) switchHere(message);
      const { intent = null, params = {} } = message.t === 'director' ? message : {};
      if (!hasArrived && intent !== 'engine') {
        const senderName = receiver.status().senderName || target.name;
        onSendFailed({ senderName, ...(params.line && { line: params.line }) });
      }
      return hasArrived;
    },
    connect({ hub, usage, refreshDesigns, onSceneConfigChange, log }) {
      shown = hub;
      receiver.on('hello', (hello) => {
        greetedAt = Date.now();
        logHello(hello, log);
        usage?.feature('data_link_receiver');
        // All that it tells of has the times of its clock.
        if (hello.time !== undefined) hub.publisher.setClockAhead(hello.time - Date.now());
        if (untoldEnd) void receiver.sendUp(untoldEnd);
        untoldEnd = null;
      });
      receiver.on('race', ({ race }) => hub.publisher.takeOverRace(race));
      receiver.on('state', ({ state }) => source.feed(state));
      receiver.on('status', ({ status }) => source.setStatus(status));
      let profiles: HubMeta['driverProfiles'] = null;
      receiver.on('meta', ({ meta }) => {
        if (meta.driverProfiles !== undefined) {
          profiles = meta.driverProfiles;
          photos?.sync(profiles);
        }
        hub.mirrorMeta(adapt(meta));
        if (meta.sceneConfig) onSceneConfigChange(meta.sceneConfig);
        saveMeta?.(meta);
        refreshDesigns();
      });
      let tables = 0;
      receiver.on('customData', ({ data }) => {
        // Each machine numbers its own.
        tables += 1;
        hub.setCustomData({ ...data, revision: tables });
      });
      receiver.on('leagueHistory', ({ history }) => hub.mirrorLeagueHistory(history));
      photos?.onFetched(() => hub.mirrorMeta(adapt({ driverProfiles: profiles })));
      receiver.on('split', ({ split }) => hub.setRuntimeMeta({ split }));
      receiver.on('health', ({ health }) => {
        restarts = health.restarts;
      });
      hub.publisher.setShowcallerMirror(true);
      receiver.on('showcaller', ({ payload }) => hub.publisher.mirrorShowcaller(payload));
      hub.publisher.setRaceControlMirror(true);
      receiver.on('raceControl', ({ block }) => hub.publisher.mirrorRaceControl(block));
      const { raceLists } = hub.publisher;
      raceLists.setMirror(true);
      receiver.on('raceLists', ({ lists }) => raceLists.mirror(lists));

      const { host, port, code, name } = target;
      receiver.connect(host, port, code);
      log.info(`[runtime] DATA LINK RECEIVER → ${name} (${host}:${port})`);
    },
  };
}
