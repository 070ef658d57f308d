// The link that carries the race from the simulator's machine to the one that broadcasts.
import type { DataLinkTarget } from '../settings.ts';
import type { Subscribe } from './bridgeTypes.ts';

/** Of the sending machine, unless it says otherwise: the hub's is 7878, and test copies begin above it. */
export const LINK_PORT = 7874;

export interface DataLinkBridge {
  dataLinkSenderStatus(): Promise<DataLinkSenderStatus | { active: false }>;
  /** The sender did not get what this receiver sent. */
  onDataLinkSendFailed: Subscribe<LinkSendFailure>;
  onDataLinkSenderStatus: Subscribe<DataLinkSenderStatus>;
  /** Makes a new code. */
  dataLinkStart(options: { name: string; role: LinkRole }): Promise<DataLinkSenderStatus | { active: false }>;
  dataLinkStop(): Promise<void>;
  dataLinkSetRole(role: LinkRole): Promise<void>;
  dataLinkReceiverStatus(): Promise<DataLinkReceiverStatus | null>;
  onDataLinkStatus: Subscribe<DataLinkReceiverStatus | null>;
  /** Looks for senders while a window wants to know. */
  dataLinkBrowse(on: boolean): Promise<void>;
  onDataLinkSenders: Subscribe<LinkSenderEntry[]>;
  /** Restarts the application as the receiver of that sender, unless it isn't there or refuses the code. */
  dataLinkConnect(target: DataLinkTarget): Promise<LinkAnswer>;
  /** Restarts the application with the race of this machine. */
  dataLinkDisconnect(): Promise<void>;
}

export interface LinkSendFailure {
  senderName: string;
  /** Of the simulator's chat, such as a penalty. */
  line?: string;
}

export type LinkRole = 'live' | 'replay' | 'spare';

/** "locked": too many wrong codes came from this machine. */
export type LinkAnswer = 'ok' | 'code' | 'locked' | 'unreachable';

export interface LinkSenderEntry {
  name: string;
  host: string;
  port: number;
  appVersion: string;
  senderId?: string;
  role?: LinkRole;
  /** That it knows the code of its share. */
  proof?: string;
  /** Local time in milliseconds. */
  lastSeen: number;
}

export interface DataLinkSenderStatus {
  active: boolean;
  port: number;
  /** The pairing code: only a panel may show it, no log and no topic. */
  code: string | null;
  name: string;
  host: string;
  receivers: number;
  firewall: 'na' | 'ok' | 'missing' | 'error';
  firewallError: string | null;
  senderId: string | null;
  role: LinkRole | null;
  /** Shared before the last start; it goes on once the port is free. */
  isWaiting?: true;
}

export interface DataLinkReceiverStatus {
  state: 'idle' | 'connecting' | 'connected' | 'reconnecting';
  host: string;
  port: number;
  senderName: string;
  lastError: string | null;
  /** The sender answered, but doesn't let this machine in: wrong code, or too many of them. */
  refused?: 'code' | 'locked' | null;
  sender: { appVersion: string; contractVersion: number; protocol: number } | null;
  versionMismatch: boolean;
  senderId: string | null;
  /** The sender doesn't name itself: its id is made of its address. */
  senderIdFallback: boolean;
  senderRole: LinkRole | null;
}

/** What all pages must know of the machine whose race is shown here. */
export type LinkedMachine = Pick<DataLinkReceiverStatus, 'state' | 'senderName' | 'refused'>;

export function linkedMachine({ state, senderName, host, refused }: DataLinkReceiverStatus): LinkedMachine {
  return { state, senderName: senderName || host, refused };
}
