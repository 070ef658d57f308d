/**
 * Renders nothing: it takes no props and returns null at once.
 */
export function AirSection() {
  return null;
}
