// Video outputs on the network, and the cameras that hang on this machine.
import type { NdiSettings } from '../settings.ts';
import type { Subscribe } from './bridgeTypes.ts';

export interface VideoBridge {
  getNdiOutput(): Promise<NdiSettings & { defaultSourceName: string }>;
  setNdiOutput(settings: NdiSettings): Promise<NdiSettings & { defaultSourceName: string }>;
  getNdiStatus(): Promise<NdiStatus | null>;
  onNdiStatus: Subscribe<NdiStatus>;
  localCamStatus(): Promise<LocalCamStatus | null>;
  localCamDevices(): Promise<LocalCamDevices | null>;
  localCamSnapshots(): Promise<LocalCamSnapshots | null>;
  localCamRestart(): Promise<LocalCamStatus | null>;
}

/** The bridge of the hidden page that opens the cameras. */
export interface QorLocalCam {
  send(message: object): Promise<void>;
  onMessage: Subscribe<object>;
}

export type NdiOutputState =
  | 'disabled'
  | 'stopped'
  | 'waiting-for-server'
  | 'starting'
  | 'idle-throttled'
  | 'running'
  | 'crashed-restarting'
  | 'capture-stalled'
  | 'osr-load-failed'
  | 'sender-init-failed'
  | 'native-addon-missing'
  | 'ndi-runtime-missing';

export interface NdiStatus {
  status: NdiOutputState;
  receivers: number;
  sendFps: number;
  paintFps: number;
  framesSent: number;
  framesDropped: number;
  /** Wall clock of the last changed picture. */
  lastFrameMs: number;
  width?: number;
  height?: number;
  targetFps?: number;
  kernel?: 'wasm-simd' | 'js';
  processMs?: number;
  sendMs?: number;
  changedPct?: number;
  dropFps: number;
  changeFps: number;
  /** New pictures a second that the page has by what moves on it: animations, which have any number, and videos. */
  movingFps?: number;
}

export type LocalCamOffReason = 'lanMode' | 'originGuardOff' | 'noCameras';

export interface LocalCamStatus {
  /** The one whose cameras these are; linked machines have one configuration. */
  machine?: string;
  /** It shows another machine's race; cameras that name no machine are with that one. */
  isReceiver?: true;
  diagnostics: {
    service: LocalCamOffReason | 'running' | 'off';
    iceMode?: 'loopback' | 'default';
    iceSelfTest?: 'passed' | 'failed';
    frameMonitor?: 'processor' | 'stats';
    encoderCap: number;
    activeEncoders: number;
    queuedViewers: number;
    cappedViewers: number;
    cameras: LocalCamera[];
    /** One for each place on a page where a camera is shown. */
    slots?: {
      custId: number | null;
      state: string;
      codec: string | null;
      encoderImplementation: string | null;
      powerEfficientEncoder: boolean | null;
    }[];
    /** `at`: ISO text. */
    lastRestart?: { at: string; killedVideoCapture: boolean; recreatedWindow: boolean };
  };
  restartHint?: 'restartQor';
  off?: LocalCamOffReason;
}
export interface LocalCamera {
  custId: number;
  label: string;
  state: 'opening' | 'live' | 'stalled' | 'offline';
  reason?: string;
  openMs?: number;
  width?: number;
  height?: number;
  frameRate?: number;
}
export interface LocalCamDevices {
  state: 'ok' | 'unavailable' | LocalCamOffReason;
  devices: { deviceId: string; label: string }[];
}
export interface LocalCamSnapshots {
  state: 'ok' | 'unavailable' | LocalCamOffReason;
  /** `image` is a JPEG data address. */
  shots: { deviceId: string; label: string; image: string | null; reason?: string }[];
}
