import type { Cameras, SlotReport } from './localCamViewer.ts';

export type LocalVideoState = 'idle' | 'offline' | 'connecting' | 'live';

interface Facts {
  /** Whose camera is to be shown. */
  readonly want: number | null;
  readonly slot: SlotReport | null;
  readonly cameras: Cameras;
  /** Whose picture is on the screen. */
  readonly presented: number | null;
}

/** While another driver's camera opens, the last one's picture stays. */
export function localVideoState({ want, slot, cameras, presented }: Facts): LocalVideoState {
  if (!want) return 'idle';
  if (cameras.disabled || slot?.state === 'capped' || slot?.state === 'disabled') return 'offline';
  const camera = cameras.byCustId.get(want);
  if (cameras.known && camera !== 'live' && camera !== 'opening') return 'offline';
  const isLive = slot?.state === 'live';
  if (presented === want) return isLive ? 'live' : 'connecting';
  if (presented !== null && isLive && camera === 'live') return 'live';
  return slot?.state === 'offline' && slot.custId === want ? 'offline' : 'connecting';
}
