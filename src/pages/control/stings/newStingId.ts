/** Also for presets. A name that was used before could still be chosen somewhere. */
export function newStingId(now = Date.now()): string {
  return `own-${now.toString(36)}`;
}
