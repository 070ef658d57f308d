// What happened in the race so far, for every panel that tells of it. One window watches the race; the others hear from it.
import { useSyncExternalStore } from 'react';
import type { SessionKind } from '#common/domain/enums.ts';
import { listeners } from '#common/lib/listeners.ts';
import type { IncidentRecord } from '../../logic/incidents/incidentRecords.ts';
import type { AccuracyRow } from './predictionAccuracy.ts';

interface RowContext {
  /** `sessionKey` of the session in which it happened: the list keeps all sessions of an event. */
  readonly sessionKey: string;
  readonly sessionKind: SessionKind;
  /** The simulator's own number of that session; a jump into the replay needs it. */
  readonly simSessionNum: number;
  /** This car brought the caution out. */
  readonly causedCaution?: boolean;
  /** The car that is named is only the likely cause. */
  readonly likelyCause?: boolean;
  /** Incident points that the simulator has counted for the car, beside those that were expected. */
  readonly realTotal?: number;
}

/** A caution or the end of a session. `carIdx` is -1 and the number empty while no car is named as the cause. */
export interface IncidentMarker extends Readonly<Omit<IncidentRecord, 'kind' | 'source'>> {
  readonly kind: 'caution' | 'checkered';
  readonly source: 'event';
}

export type IncidentRow = (Readonly<IncidentRecord> | IncidentMarker) & RowContext;

/** All that the watching window knows. */
export interface IncidentLog {
  /** The newest first. Each change makes a new list. */
  readonly rows: readonly IncidentRow[];
  readonly accuracy: readonly AccuracyRow[];
  /** Whether incidents are counted by the simulator or seen in how the cars move. */
  readonly mode: 'live' | 'predicted';
}

let log: IncidentLog = { rows: [], accuracy: [], mode: 'predicted' };
const changes = listeners<void>();

/** The newest first. Each change makes a new list. */
export function readIncidentTimeline(): readonly IncidentRow[] {
  joinWatch();
  return log.rows;
}

export function useIncidentTimeline(): readonly IncidentRow[] {
  return useSyncExternalStore(subscribe, readIncidentTimeline);
}

export function useIncidentLog(): IncidentLog {
  return useSyncExternalStore(subscribe, () => log);
}

function subscribe(onChange: () => void): () => void {
  joinWatch();
  return changes.subscribe(onChange);
}

// ---- between the windows ----

export type WatchRequest = 'clear' | 'capture';
type Message = { readonly log: IncidentLog } | { readonly ask: 'log' | WatchRequest };

const channelName = 'qor.incidents';
let joined: BroadcastChannel | null = null;
let watchesItself = false;

/** Hears the window that watches the race; it sends its log when somebody asks, and with every change. */
function joinWatch(): void {
  if (joined) return;
  joined = new BroadcastChannel(channelName);
  joined.onmessage = ({ data }: MessageEvent<Message>) => {
    if ('log' in data && !watchesItself) show(data.log);
  };
  joined.postMessage({ ask: 'log' } satisfies Message);
}

/** Empties the list in all windows. */
export const clearIncidentTimeline = () => ask('clear');
/** Keeps the next moments for the developers of the detection. */
export const requestIncidentCapture = () => ask('capture');

function ask(request: WatchRequest): void {
  joinWatch();
  joined?.postMessage({ ask: request } satisfies Message);
}

export interface IncidentPublisher {
  publish(log: IncidentLog): void;
  close(): void;
}

/** For the one window that watches the race. */
export function publishIncidents(onRequest: (request: WatchRequest) => void): IncidentPublisher {
  const channel = new BroadcastChannel(channelName);
  watchesItself = true;
  channel.onmessage = ({ data }: MessageEvent<Message>) => {
    if (!('ask' in data)) return;
    if (data.ask === 'log') channel.postMessage({ log } satisfies Message);
    else onRequest(data.ask);
  };
  return {
    publish(next) {
      show(next);
      channel.postMessage({ log: next } satisfies Message);
    },
    close() {
      watchesItself = false;
      channel.close();
    },
  };
}

function show(next: IncidentLog): void {
  log = next;
  changes.emit();
}
