/**
 * The same distance in pixels on a run that has become wider or narrower, and has been pushed along by so many pixels.
 * Times are those of its animation, in ms.
 */
export function retimedCurrentTimeMs(
  currentTime: number,
  oldDuration: number,
  oldWidth: number,
  newWidth: number,
  newDuration: number,
  pushedPx = 0,
): number {
  if (!(currentTime >= 0 && oldDuration > 0 && newDuration > 0 && newWidth > 0)) return currentTime;
  const loops = Math.floor(currentTime / oldDuration);
  const done = (currentTime - loops * oldDuration) / oldDuration;
  const pixels = done * (oldWidth > 0 ? oldWidth : newWidth) + pushedPx;
  // Never beyond its loop: the next one begins by itself.
  const time = Math.min((pixels / newWidth) * newDuration, newDuration - 1);
  return loops * newDuration + Math.max(0, time);
}
