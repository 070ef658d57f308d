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

/** The files of a language, made from all "texts.<language>.json": each with a key that it has. */
declare module 'virtual:texts/*' {
  type Texts = Readonly<Record<string, string>>;
  const files: readonly (readonly [key: string, load: () => Promise<{ default: Texts }>])[];
  export default files;
}
