/** A codec's name from a file, as a message may show it. */
export function shownCodec(name: string): string {
  return name.replace(/[^\w/. -]/g, '?').trim();
}
