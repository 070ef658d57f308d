// Small declarations for libraries whose published types bring Node.js into the pages.
declare module 'qrcode' {
  export interface QrOptions {
    errorCorrectionLevel?: 'L' | 'M' | 'Q' | 'H';
    margin?: number;
    width?: number;
    color?: { dark?: string; light?: string };
  }
  export function toDataURL(text: string, options?: QrOptions): Promise<string>;
}

/** Made by the build from all files of texts. */
declare module 'virtual:texts' {
  /** For each language but English the files of its texts, in the order of the floors. */
  export const catalogues: Readonly<
    Record<string, readonly (() => Promise<{ default: Readonly<Record<string, string>> }>)[]>
  >;
}
