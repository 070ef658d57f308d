/** The same distance in pixels on a run that has become wider or narrower. Times are those of its animation, in ms. */
export function retimedCurrentTimeMs(
  currentTime: number,
  oldDuration: number,
  oldWidth: number,
  newWidth: number,
  newDuration: number,
): number {
  if (!(currentTime >= 0 && oldDuration > 0 && newDuration > 0 && newWidth > 0)) return currentTime;
  const loops = Math.floor(currentTime / oldDuration);
  const done = (currentTime - loops * oldDuration) / oldDuration;
  const pixels = done * (oldWidth > 0 ? oldWidth : newWidth);
  return (loops + Math.min(pixels / newWidth, 0.999)) * newDuration;
}
