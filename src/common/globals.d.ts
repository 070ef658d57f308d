// The few globals that Node.js and browsers share. Code in this folder may use nothing else of either.
declare function structuredClone<T>(value: T): T;
/**
 * Browsers return a number and Node.js an object, so shared code can only hand the result to
 * `clearTimeout`.
 */
declare function setTimeout(run: () => void, ms?: number): unknown;
declare function clearTimeout(timer: unknown): void;
declare function atob(text: string): string;
declare class TextEncoder {
  encode(text?: string): Uint8Array<ArrayBuffer>;
}
declare class TextDecoder {
  /**
   * With `fatal`, `decode` throws on malformed bytes instead of putting in replacement characters;
   * `decodeText` needs that to fall back to the old code page.
   */
  constructor(label?: string, options?: { fatal?: boolean; ignoreBOM?: boolean });
  decode(bytes?: Uint8Array): string;
}
declare class URL {
  constructor(url: string, base?: string);
  /**
   * The constructor throws on what can't be parsed; this tells beforehand.
   */
  static canParse(url: string, base?: string): boolean;
  hash: string;
  host: string;
  hostname: string;
  href: string;
  readonly origin: string;
  password: string;
  pathname: string;
  port: string;
  protocol: string;
  search: string;
  username: string;
  /**
   * Tied to the URL: a `set` here changes `search` and `href` too.
   */
  readonly searchParams: URLSearchParams;
}
declare class URLSearchParams {
  constructor(init?: string | Record<string, string>);
  get(name: string): string | null;
  has(name: string): boolean;
  set(name: string, value: string): void;
  toString(): string;
}
