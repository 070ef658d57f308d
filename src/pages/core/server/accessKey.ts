// What a page on another machine needs to change anything. It comes once, as "?key=" in the address that the operator
// hands out, and stays with the tab.
const STORED = 'qor.accessKey';

/** Null on this machine, where none is needed. */
export function accessKey(): string | null {
  const given = new URLSearchParams(globalThis.location?.search ?? '').get('key');
  try {
    if (given) sessionStorage.setItem(STORED, given);
    return given ?? sessionStorage.getItem(STORED);
  } catch {
    // No storage, as in some browser sources.
    return given;
  }
}

/** For every request to the service that changes something, or asks for what only those may know who can. */
export function accessKeyHeader(): Record<string, string> {
  const key = accessKey();
  return key ? { 'x-qor-key': key } : {};
}
