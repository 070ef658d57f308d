/** "#/panel/live-timing?x=1" → live-timing. */
export function panelIdOf(fragment: string): string {
  const [path = ''] = fragment.replace(/^#/, '').split('?');
  const id = path.replace(/^\/panel\//, '');
  try {
    // Throws on a malformed escape such as a lone "%"; the id then stays undecoded.
    return decodeURIComponent(id);
  } catch {
    return id;
  }
}
