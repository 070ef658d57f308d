import type { TakeoverPreset } from '#common/domain/scene/stings/presets.ts';
import { resolveMediaPath } from '../../../../core/server/serverAddress.ts';

/** Returns the end of it. */
export function playStingSound({ src, volume }: NonNullable<TakeoverPreset['sound']>): () => void {
  const sound = new Audio(resolveMediaPath(src));
  sound.volume = volume;
  // A page may not be allowed to make a noise; the picture plays all the same.
  sound.play().catch(() => {});
  return () => {
    sound.pause();
    sound.removeAttribute('src');
    sound.load();
  };
}
