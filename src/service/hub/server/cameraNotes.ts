// Who chose the camera last: the automatic director makes room for people.
import type { OverlayHub } from '../contracts.ts';

/** Long enough to tell the story that the operator cut to; the director's own shots last 12 s. */
const MANUAL_MS = 15_000;

/** A person has cut the camera; `cut` is the action that did. */
export function noteManualCameraChange(hub: Pick<OverlayHub, 'setRuntimeMeta'>, cut?: string): void {
  hub.setRuntimeMeta({
    externalOverrideUntil: Date.now() + MANUAL_MS,
    autoShot: null,
    operatorCut: cut ?? null,
  });
}

/** The automatic director has. */
export function noteEngineCut(
  hub: Pick<OverlayHub, 'setRuntimeMeta'>,
  situation: string,
  carIdx: number,
): void {
  hub.setRuntimeMeta({ autoShot: { situation, carIdx }, operatorCut: null });
}
