// Where the service stands, seen from this page. Imports nothing, so that everything may use it.

type PageAddress = Pick<Location, 'hostname' | 'port' | 'search'>;

const USUAL_PORT = 7878;

/** "http://host:port" without a slash at the end: for requests, pictures and, by its host and port, the socket. */
export function overlayBaseUrl(page: PageAddress | undefined = globalThis.location): string {
  return `http://${page?.hostname || 'localhost'}:${hubPort(page)}`;
}

/** The port that the page's query names; else the one that it came from. */
export function hubPort(page: PageAddress | undefined = globalThis.location): number {
  return hubPortFromPage(page?.search ?? '') ?? (Number(page?.port) || USUAL_PORT);
}

/** The port in a query such as "?hubPort=7912"; null when there is none or it can't be one. */
export function hubPortFromPage(search: string): number | null {
  const text = new URLSearchParams(search).get('hubPort') ?? '';
  const port = /^\d{1,5}$/.test(text) ? Number(text) : 0;
  return port >= 1 && port <= 65_535 ? port : null;
}

/** The address of a stored picture, sound or clip: web and data addresses stay as they are. */
export function resolveMediaPath(path: string): string {
  return /^(https?|data):/i.test(path) ? path : `${overlayBaseUrl()}/${path.replace(/^\/+/, '')}`;
}

/** Whether it leads over http to another server: pages show and play nothing from there. */
export function isUnsafeAddress(address = ''): boolean {
  const [, host] = /^\s*http:[/\\]*([^/\\?#]+)/i.exec(address) ?? [];
  const own = [`localhost:${hubPort()}`, `127.0.0.1:${hubPort()}`];
  return host !== undefined && !own.includes(host.toLowerCase());
}

/** The address of a file that ships with the pages, such as "flags/de.svg". */
export function pageAssetUrl(path: string): string {
  return new URL(path.replace(/^\/+/, ''), document.baseURI).href;
}
