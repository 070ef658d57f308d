// The page's view of the live broadcast: one socket, the last state of every topic that somebody reads, and what the
// operator says back.
import equal from 'fast-deep-equal';
import { decodeFrames } from '#common/domain/live/codec.ts';
import {
  type HubMessage,
  type HubMessageFields,
  type HubMessageKind,
  type StateMessage,
  TOPICS_AT_ONCE,
} from '#common/domain/live/hubMessages.ts';
import {
  CONTRACT_VERSION,
  isTopic,
  MIN_COMPAT,
  type SessionPayload,
  sessionTopics,
  type Topic,
  type TopicChanges,
  type TopicEnvelope,
  type TopicPayloads,
} from '#common/domain/live/payloads.ts';
import { withChanges } from '#common/lib/changes.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { keepSame } from '#common/lib/keepSame.ts';
import { listeners } from '#common/lib/listeners.ts';
import type { DisplayNumbers } from '#common/race/carNumber.ts';
import { epochSessionKey } from '#common/race/sessionKeys.ts';
import { deskId } from './deskId.ts';
import { HubConnection } from './hubConnection.ts';
import { displayNumbersOf, remapDisplayNumbers } from './remapNumbers.ts';
import { hearServiceTime, renewServiceTime } from './serviceClock.ts';

export interface HubClientOptions {
  readonly url: string;
  readonly minBackoffMs?: number;
  readonly maxBackoffMs?: number;
  readonly silenceMs?: number;
  /** Cars carry the numbers of their league instead of the simulator's. */
  readonly displayNumbers?: boolean;
  /** Called for every frame that this page can't read. */
  onVersionMismatch?(hostVersion: unknown, pageVersion: number): void;
  /** Called once for each other version that it can. */
  onCompatibleSkew?(hostVersion: number, pageVersion: number): void;
}

/** Fetches what the page needs to draw the theme and the configuration of a session; must not fail. */
export type PrepareSession = (session: SessionPayload) => Promise<void>;

export type TopicListener<T extends Topic> = (payload: TopicPayloads[T], envelope: TopicEnvelope<T>) => void;

type Field<K extends HubMessageKind, F extends keyof HubMessageFields<K>> = HubMessageFields<K>[F];

export class OverlayHubClient {
  readonly #options: HubClientOptions;
  readonly #connection: HubConnection;
  /** A topic without listeners has no entry, and isn't subscribed to. */
  readonly #listeners = new Map<Topic, Set<TopicListener<Topic>>>();
  readonly #lastSeq = new Map<Topic, number>();
  readonly #lastEnvelopes = new Map<Topic, TopicEnvelope>();
  /** Payloads as they came: the service tells only what has changed in them. */
  readonly #received = new Map<Topic, TopicEnvelope['payload']>();
  /** What the listeners haven't heard yet. */
  readonly #news = new Map<Topic, TopicEnvelope>();
  readonly #turn = new MessageChannel();
  readonly #knownSkews = new Set<number>();
  readonly #openChange = listeners<boolean>();
  readonly #notSent = listeners<HubMessageKind>();
  /** How many components want the screen region of an overlay. */
  readonly #regionClaims = new Map<string, number>();
  #desk: HubMessageFields<'claimDesk'> | null = null;
  #viewport: { width: number; height: number } | null = null;
  #seen: HubMessageFields<'reportSeen'> = { keys: [] };
  #numbers: DisplayNumbers | null = null;
  #everOpened = false;
  #everFailed = false;
  #prepareSession: PrepareSession | null = null;
  /** The newest session, until the page can draw it. */
  #waitingSession: TopicEnvelope<'session'> | null = null;
  /** What came of its race meanwhile: with the old session, cars of the next race would stand on the last one's podium. */
  readonly #waitingNews = new Map<Topic, TopicEnvelope>();

  constructor(options: HubClientOptions) {
    this.#options = options;
    this.#turn.port1.onmessage = () => this.#tellNews();
    this.#connection = new HubConnection({
      ...options,
      onOpen: () => this.#onOpen(),
      onDown: (wasOpen) => this.#onDown(wasOpen),
      onMessage: (bytes) => this.#onMessage(bytes),
    });
  }

  // ---- the connection ----

  connect(): void {
    this.#connection.open();
  }

  /** Until the next `connect`. */
  close(): void {
    this.#connection.close();
  }

  isOpen(): boolean {
    return this.#connection.isOpen();
  }

  hasEverOpened(): boolean {
    return this.#everOpened;
  }

  /** The very first attempt failed. */
  hasEverFailed(): boolean {
    return this.#everFailed;
  }

  /** Hears every opening and loss, and the failure of the very first attempt. */
  readonly onOpenChange = this.#openChange.subscribe;

  /** Hears the kind of every operator message that could not be sent. */
  readonly onNotSent = this.#notSent.subscribe;

  // ---- topics ----

  /** The listener hears the last payload at once when there is one. Parts that didn't change stay the same objects. */
  on<T extends Topic>(topic: T, listener: TopicListener<T>): () => void {
    const hear = listener as unknown as TopicListener<Topic>;
    const known = this.#listeners.get(topic);
    const all = known ?? new Set();
    all.add(hear);
    if (!known) {
      this.#listeners.set(topic, all);
      this.#send({ kind: 'subscribe', topics: [topic], configOnChange: true, changesOnly: true });
    }
    const last = this.lastEnvelope(topic);
    if (last) listener(last.payload, last);
    return () => {
      if (!all.delete(hear) || all.size > 0) return;
      this.#listeners.delete(topic);
      this.#lastSeq.delete(topic);
      this.#send({ kind: 'unsubscribe', topics: [topic] });
    };
  }

  /** The last payload seen, also while the service is away; null before the first. */
  lastPayload<T extends Topic>(topic: T): TopicPayloads[T] | null {
    return this.lastEnvelope(topic)?.payload ?? null;
  }

  lastEnvelope<T extends Topic>(topic: T): TopicEnvelope<T> | null {
    return (this.#lastEnvelopes.get(topic) as TopicEnvelope<T> | undefined) ?? null;
  }

  /** From now on another theme or configuration is told when the page can draw it: until then what it shows stays. */
  prepareSessions(prepare: PrepareSession): void {
    this.#prepareSession = prepare;
  }

  /** Shows the payload on this page alone, as if the service had sent it. */
  injectPayload<T extends Topic>(topic: T, payload: TopicPayloads[T]): void {
    this.#deliver({
      topic,
      contractVersion: CONTRACT_VERSION,
      minCompat: MIN_COMPAT,
      sessionTime: 0,
      seq: 0,
      payload,
    });
  }

  // ---- what the page tells about itself ----

  /** Device pixels. */
  reportViewport(width: number, height: number): void {
    if (this.#viewport?.width === width && this.#viewport.height === height) return;
    this.#viewport = { width, height };
    this.#send({ kind: 'reportViewport', width, height });
  }

  /** The overlays that can be seen on this page, and those that another one lies over. */
  reportSeen(seen: HubMessageFields<'reportSeen'>): void {
    if (equal(seen, this.#seen)) return;
    this.#seen = seen;
    this.#send({ kind: 'reportSeen', ...seen });
  }

  /** Each claim of an overlay's place on the screen needs a release of its own. */
  setRegionClaim(key: string, want: boolean): void {
    const before = this.#regionClaims.get(key) ?? 0;
    const claims = Math.max(0, before + (want ? 1 : -1));
    if (claims > 0) this.#regionClaims.set(key, claims);
    else this.#regionClaims.delete(key);
    if (claims > 0 !== before > 0) this.#send({ kind: 'regionClaim', key, want });
  }

  /** The session's `actingDesk` tells which of the windows that could is to act. */
  claimDesk(desk: HubMessageFields<'claimDesk'>): void {
    this.#desk = desk;
    this.#send({ kind: 'claimDesk', ...desk });
  }

  /** What this window does by itself, as the one that acts for the show. */
  tellDesk(part: Field<'tellDesk', 'part'>, fields: Field<'tellDesk', 'fields'>): void {
    this.#send({ kind: 'tellDesk', part, fields });
  }

  // ---- what the operator does: false when it could not be sent ----

  setTheme(theme: Field<'setTheme', 'theme'>): boolean {
    return this.#cue({ kind: 'setTheme', theme });
  }

  setSceneConfig(
    config: Field<'setSceneConfig', 'config'>,
    { forceGrid = false }: { forceGrid?: boolean } = {},
  ): boolean {
    return this.#cue({ kind: 'setSceneConfig', config, ...(forceGrid && { forceGrid }) });
  }

  /**
   * Viewers first read what another desk has put on air. `offers`: the prepared announcements that it answers, in words of its
   * own also when another desk has done so already.
   */
  setAnnouncement(text: string | null, offers?: string[], isReworded = false, cars?: string[]): boolean {
    return this.#cue({
      kind: 'setAnnouncement',
      text,
      by: deskId(),
      ...(offers && { offers }),
      ...(isReworded && { isReworded }),
      ...(cars && { cars }),
    });
  }

  /** Takes these words off the air, and no others that may have come meanwhile. */
  clearAnnouncement(was: string): boolean {
    return this.#cue({ kind: 'setAnnouncement', text: null, was });
  }

  settleOffers(offers: string[]): boolean {
    return this.#cue({ kind: 'settleOffers', offers });
  }

  clearStewardCue(id: string): boolean {
    return this.#cue({ kind: 'clearStewardCue', id });
  }

  fireStewardCue(id: string): boolean {
    return this.#cue({ kind: 'fireStewardCue', id });
  }

  clearRaceList(list: Field<'clearRaceList', 'list'>): boolean {
    return this.#cue({ kind: 'clearRaceList', list });
  }

  setNote(change: HubMessageFields<'setNote'>): boolean {
    return this.#cue({ kind: 'setNote', ...change });
  }

  askDesk(request: HubMessageFields<'askDesk'>): boolean {
    return this.#cue({ kind: 'askDesk', ...request });
  }

  storeTyped(request: HubMessageFields<'storeTyped'>): boolean {
    return this.#cue({ kind: 'storeTyped', ...request });
  }

  captureIncident(): boolean {
    return this.#cue({ kind: 'captureIncident' });
  }

  adjustCaution(delta: number): boolean {
    return this.#cue({ kind: 'adjustCaution', delta });
  }

  setPitLane(state: Field<'setPitLane', 'state'>): boolean {
    return this.#cue({ kind: 'setPitLane', state });
  }

  strategyCommand(cmd: Field<'strategyCommand', 'cmd'>): boolean {
    return this.#cue({ kind: 'strategyCommand', cmd });
  }

  annotatePenalty(fields: HubMessageFields<'annotatePenalty'>): boolean {
    return this.#cue({ kind: 'annotatePenalty', ...fields });
  }

  setSeriesName(seriesId: number, name: string | null): boolean {
    return this.#cue({ kind: 'setSeriesName', seriesId, name });
  }

  setClassName(classId: number, name: string | null): boolean {
    return this.#cue({ kind: 'setClassName', classId, name });
  }

  setClassColor(classId: number, color: string | null): boolean {
    return this.#cue({ kind: 'setClassColor', classId, color });
  }

  setTrackCorners(trackId: number, corners: Field<'setTrackCorners', 'corners'>): boolean {
    return this.#cue({ kind: 'setTrackCorners', trackId, corners });
  }

  triggerBumper(id: string): boolean {
    return this.#cue({ kind: 'triggerBumper', id });
  }

  triggerAdBreak(ids: string[]): boolean {
    return this.#cue({ kind: 'triggerAdBreak', ids });
  }

  clearBumper(): boolean {
    return this.#cue({ kind: 'clearBumper' });
  }

  setTestFlag(flag: Field<'setTestFlag', 'flag'>): boolean {
    return this.#cue({ kind: 'setTestFlag', flag });
  }

  setTestPenalty(carFlag: Field<'setTestPenalty', 'carFlag'>): boolean {
    return this.#cue({ kind: 'setTestPenalty', carFlag });
  }

  setTestPit(): boolean {
    return this.#cue({ kind: 'setTestPit' });
  }

  setTestFastestLap(): boolean {
    return this.#cue({ kind: 'setTestFastestLap' });
  }

  setTestMovers(): boolean {
    return this.#cue({ kind: 'setTestMovers' });
  }

  setTestReplayState(state: Field<'setTestReplayState', 'state'>): boolean {
    return this.#cue({ kind: 'setTestReplayState', state });
  }

  setTestHoldAll(on: boolean): boolean {
    return this.#cue({ kind: 'setTestHoldAll', on });
  }

  // ---- what pages do by themselves, so that nobody needs to hear of a failure ----

  /** null: the sequence is off. `holdMs`: how long it stays by itself. */
  setSequenceState(id: string, frame: Field<'setSequenceState', 'frame'>, holdMs?: number): boolean {
    return this.#send({ kind: 'setSequenceState', id, frame, ...(holdMs !== undefined && { holdMs }) });
  }

  noteReplayUse(by: string, use: Field<'noteReplayUse', 'use'>): void {
    this.#send({ kind: 'noteReplayUse', by, use });
  }

  /** `failed`: this page could not show all of it. */
  bumperEnded(nonce: number, failed: boolean): void {
    this.#send({ kind: 'bumperEnded', nonce, ...(failed && { failed }) });
  }

  // ---- inside ----

  #send(message: HubMessage): boolean {
    return this.#connection.send(message);
  }

  #cue(message: StateMessage): boolean {
    const sent = this.#send(message);
    if (!sent) this.#notSent.emit(message.kind);
    return sent;
  }

  #onOpen(): void {
    this.#everOpened = true;
    // The service may have started again, and counts from 0.
    this.#lastSeq.clear();
    renewServiceTime();
    const wanted = [...this.#listeners.keys()];
    while (wanted.length > 0) {
      const topics = wanted.splice(0, TOPICS_AT_ONCE);
      this.#send({ kind: 'subscribe', topics, configOnChange: true, changesOnly: true });
    }
    if (this.#viewport) this.#send({ kind: 'reportViewport', ...this.#viewport });
    if (!equal(this.#seen, { keys: [] })) this.#send({ kind: 'reportSeen', ...this.#seen });
    for (const key of this.#regionClaims.keys()) this.#send({ kind: 'regionClaim', key, want: true });
    if (this.#desk) this.#send({ kind: 'claimDesk', ...this.#desk });
    this.#openChange.emit(true);
  }

  #onDown(wasOpen: boolean): void {
    if (!wasOpen && (this.#everOpened || this.#everFailed)) return;
    if (!wasOpen) this.#everFailed = true;
    this.#openChange.emit(false);
  }

  #onMessage(bytes: Uint8Array): void {
    let frames: unknown[];
    try {
      frames = decodeFrames(bytes);
    } catch {
      // Whatever it was, later frames may build on it.
      this.#received.clear();
      return;
    }
    const isAwaited = this.#news.size > 0;
    for (const frame of frames) this.#onFrame(envelopeIn(frame));
    // A page that draws slower than messages come reads all that wait before it draws again: else it would show the race
    // of half a minute ago.
    if (!isAwaited && this.#news.size > 0) this.#turn.port2.postMessage(null);
  }

  #onFrame(frame: TopicEnvelope | TopicChanges | null): void {
    if (!frame || !this.#canRead(frame)) return;
    const { topic, contractVersion, minCompat, sessionTime, serviceTime, seq } = frame;
    if (serviceTime !== undefined) hearServiceTime(serviceTime);
    if (!isTopic(topic)) return;
    if (this.#listeners.has(topic)) this.#noticeMissed(topic, seq);
    const payload = this.#receive(frame);
    if (payload) this.#news.set(topic, { topic, contractVersion, minCompat, sessionTime, seq, payload });
  }

  #tellNews(): void {
    // The session tells which race all else is of.
    const news = [...this.#news.values()].sort((a, b) => Number(isSession(b)) - Number(isSession(a)));
    this.#news.clear();
    for (const envelope of news) {
      const { topic } = envelope;
      const shown = this.#withNumbers(topic, envelope.payload);
      // What the page makes of a payload it makes anew each time; the payload itself keeps what stays.
      const before = (topic === 'session' && this.#waitingSession) || this.#lastEnvelopes.get(topic);
      const payload = shown === envelope.payload ? shown : keepSame(before?.payload, shown);
      const news = { ...envelope, payload };
      if (this.#mustWait(news)) continue;
      if (sessionTopics.includes(topic) && this.#awaitsRace()) this.#waitingNews.set(topic, news);
      else this.#deliver(news);
    }
  }

  #awaitsRace(): boolean {
    const shown = this.lastPayload('session');
    const next = this.#waitingSession?.payload;
    return !!shown && !!next && epochSessionKey(next) !== epochSessionKey(shown);
  }

  #mustWait(envelope: TopicEnvelope): boolean {
    if (!isSession(envelope) || !this.#prepareSession) return false;
    const before = this.#waitingSession?.payload ?? this.lastPayload('session');
    const isNewLook = before !== null && !looksSame(envelope.payload, before);
    if (!isNewLook && !this.#waitingSession) return false;
    this.#waitingSession = envelope;
    if (isNewLook) void this.#prepareSession(envelope.payload).then(() => this.#endWait(envelope.payload));
    return true;
  }

  #endWait(prepared: SessionPayload): void {
    const waiting = this.#waitingSession;
    // Another look may be wanted by now.
    if (!waiting || !looksSame(waiting.payload, prepared)) return;
    this.#waitingSession = null;
    this.#deliver(waiting);
    for (const news of [...this.#waitingNews.values()]) this.#deliver(news);
  }

  /** The whole payload as the service has it; null when the page has lost what the frame builds on. */
  #receive(frame: TopicEnvelope | TopicChanges): TopicEnvelope['payload'] | null {
    const { topic } = frame;
    const before = this.#received.get(topic);
    if (!before && 'changes' in frame) {
      this.#send({ kind: 'getSnapshot', topic, whole: true });
      return null;
    }
    const payload =
      before && 'changes' in frame
        ? withChanges(before, frame.changes)
        : keepSame(before, withConfig((frame as TopicEnvelope).payload, before));
    this.#received.set(topic, payload);
    return payload;
  }

  #canRead({ contractVersion: host, minCompat }: TopicEnvelope | TopicChanges): boolean {
    if (!canRead(host, minCompat)) {
      this.#options.onVersionMismatch?.(host, CONTRACT_VERSION);
      return false;
    }
    if (host !== CONTRACT_VERSION && !this.#knownSkews.has(host)) {
      this.#knownSkews.add(host);
      this.#options.onCompatibleSkew?.(host, CONTRACT_VERSION);
    }
    return true;
  }

  #noticeMissed(topic: Topic, seq: number): void {
    const last = this.#lastSeq.get(topic);
    this.#lastSeq.set(topic, Math.max(last ?? seq, seq));
    if (last !== undefined && seq > last + 1) this.#send({ kind: 'getSnapshot', topic });
  }

  /** With the numbers that the cars carry on this page. */
  #withNumbers(topic: Topic, payload: TopicEnvelope['payload']): TopicEnvelope['payload'] {
    if (topic === 'session') this.#numbers = displayNumbersOf(payload as SessionPayload);
    if (!this.#options.displayNumbers || !this.#numbers) return payload;
    return remapDisplayNumbers(payload, this.#numbers);
  }

  #deliver(envelope: TopicEnvelope): void {
    this.#waitingNews.delete(envelope.topic);
    this.#lastEnvelopes.set(envelope.topic, envelope);
    const all = this.#listeners.get(envelope.topic);
    for (const listener of [...(all ?? [])]) {
      // Who joins meanwhile has heard it already.
      if (!all?.has(listener)) continue;
      try {
        listener(envelope.payload, envelope);
      } catch (error) {
        // All others must hear it, and what else is new: some topics change once a day.
        reportError(error);
      }
    }
  }
}

function isSession(envelope: TopicEnvelope): envelope is TopicEnvelope<'session'> {
  return envelope.topic === 'session';
}

/** Parts that didn't change are the same objects. */
function looksSame(a: SessionPayload, b: SessionPayload): boolean {
  return a.theme === b.theme && a.sceneConfig === b.sceneConfig;
}

/** Null for what is none. */
function envelopeIn(frame: unknown): TopicEnvelope | TopicChanges | null {
  if (!isRecord(frame) || !(isRecord(frame.payload) || isRecord(frame.changes))) return null;
  return frame as unknown as TopicEnvelope | TopicChanges;
}

/** A service of an older version leaves out the session's theme and configuration while they stay the same. */
function withConfig(
  payload: TopicEnvelope['payload'],
  before: TopicEnvelope['payload'] | undefined,
): TopicEnvelope['payload'] {
  const { theme, sceneConfig } = (before ?? {}) as Partial<SessionPayload>;
  return { ...(theme && { theme }), ...(sceneConfig && { sceneConfig }), ...payload };
}

function canRead(host: unknown, minCompat: unknown): boolean {
  if (typeof host !== 'number' || !Number.isFinite(host)) return false;
  if (host <= CONTRACT_VERSION) return host >= MIN_COMPAT;
  return typeof minCompat === 'number' && minCompat <= CONTRACT_VERSION;
}
