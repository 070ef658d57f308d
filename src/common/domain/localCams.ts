// Cameras on this machine: what the page that holds them, the service and the pages that show them tell each other.
// Each picture goes straight from the first page to the last; only these messages pass the service.

export type CamState = 'opening' | 'live' | 'stalled' | 'offline';
/** "capped": the page has no slot left. */
export type SlotState = 'disabled' | 'capped' | 'queued' | 'offline' | 'connecting' | 'live';
/** "loopback" keeps the picture on this machine. */
export type IceMode = 'loopback' | 'default';

export interface CamAssignment {
  custId: number;
  deviceId: string;
  label: string;
}

export interface CaptureConstraints {
  width: number;
  height: number;
  frameRate: number;
  /** Bit/s. */
  maxBitrate: number;
}

export interface CamCandidate {
  candidate: string;
  sdpMid?: string | null;
  sdpMLineIndex?: number | null;
}

/** To the page that holds the cameras. */
export type ToCapture =
  | { t: 'config'; cameras: readonly CamAssignment[]; constraints: CaptureConstraints }
  | { t: 'enumerate' | 'stopAll' | 'reopenAll' }
  | { t: 'snapshot'; requestId: number }
  | { t: 'openSlot'; slotId: string; custId: number; iceMode: IceMode }
  | { t: 'closeSlot'; slotId: string }
  | { t: 'answer'; slotId: string; sdp: string }
  | { t: 'focus'; slotId: string; custId: number };

export interface CamDevice {
  deviceId: string;
  label: string;
}

/** Why a camera gives no picture. */
export const CAM_REASONS = ['inUse', 'notFound', 'denied', 'error', 'busy', 'ended', 'stalled'] as const;
export type CamReason = (typeof CAM_REASONS)[number];

/** `image` is a JPEG data address. */
export interface CamShot extends CamDevice {
  image: string | null;
  reason?: CamReason;
}

export interface CamReport {
  deviceId: string;
  custId: number;
  state: CamState;
  reason?: CamReason;
  /** From the request to the first picture. */
  openMs?: number;
  width?: number;
  height?: number;
  frameRate?: number;
}

/** How a picture is sent; null where the browser doesn't tell. */
export interface SenderStats {
  codec: string | null;
  encoderImplementation: string | null;
  powerEfficientEncoder: boolean | null;
  framesPerSecond: number | null;
}

/** From the page that holds the cameras. */
export type FromCapture =
  | {
      t: 'ready';
      iceMode: IceMode;
      /** Whether pictures can travel without leaving this machine. */
      iceSelfTest: 'passed' | 'failed';
      frameMonitor: 'processor' | 'stats';
    }
  | { t: 'devices'; devices: readonly CamDevice[] }
  | { t: 'snapshots'; requestId: number; shots: readonly CamShot[] }
  | { t: 'camera'; camera: CamReport }
  | { t: 'offer'; slotId: string; sdp: string }
  | { t: 'ice'; slotId: string; candidate: CamCandidate }
  /** `pc`: the connection's state in the browser's words. */
  | { t: 'slot'; slotId: string; pc: string; custId: number }
  | { t: 'stats'; slotId: string; stats: SenderStats }
  | { t: 'log'; level: 'info' | 'warn' | 'error'; msg: string; data: Readonly<Record<string, unknown>> };

/** To a page that shows cameras. `ref` is the page's own name for its slot. */
export type ToViewer =
  | {
      t: 'cameras';
      cameras: readonly { custId: number; state: CamState; reason?: string }[];
      /** Why there are none at all. */
      disabled?: string;
    }
  | { t: 'slot'; ref: string; state: SlotState; custId: number | null; reason?: string }
  /** `turn` comes back with the answer: each offer gets a connection of its own, and only the last one lives. */
  | { t: 'offer'; ref: string; sdp: string; turn: number }
  | { t: 'ice'; ref: string; candidate: CamCandidate };

export const SLOTS_PER_PAGE = 4;

const CANDIDATE = 'a=candidate:';

/** A way to this machine alone. Takes a line of a connection's description, or the candidate by itself. */
export function isLoopbackCandidate(line: string): boolean {
  const fields = line.replace(/^a=/, '').split(' ');
  const [name = '', , , , address = '', , typ] = fields;
  return name.startsWith('candidate:') && fields.length >= 8 && typ === 'typ' && isLoopbackAddress(address);
}

/** The description without the ways that leave this machine. */
export function keepLoopbackCandidates(sdp: string): string {
  return keepLines(sdp, (line) => !line.startsWith(CANDIDATE) || isLoopbackCandidate(line));
}

/** The description without any way at all: the other side learns them one by one. */
export function stripCandidates(sdp: string): string {
  return keepLines(sdp, (line) => !line.startsWith(CANDIDATE));
}

function keepLines(sdp: string, keep: (line: string) => boolean): string {
  return sdp.split(/\r?\n/).filter(keep).join('\r\n');
}

function isLoopbackAddress(text: string): boolean {
  const address = text.trim().toLowerCase();
  if (['::1', '[::1]', '0:0:0:0:0:0:0:1'].includes(address)) return true;
  return /^127(\.\d{1,3}){3}$/.test(address) && address.split('.').every((part) => Number(part) <= 255);
}
