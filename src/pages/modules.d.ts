// Small declarations for libraries whose published types bring Node.js into the pages.
declare module 'qrcode' {
  export interface QrOptions {
    errorCorrectionLevel?: 'L' | 'M' | 'Q' | 'H';
    margin?: number;
    width?: number;
    color?: { dark?: string; light?: string };
  }
  export function toDataURL(text: string, options?: QrOptions): Promise<string>;
  /** Row by row, 1 for a dark cell. */
  export function create(text: string, options?: QrOptions): { modules: { size: number; data: Uint8Array } };
}

/** The files of a language, made from all "texts.<language>.json": each with a key that it has. */
declare module 'virtual:texts/*' {
  type Texts = Readonly<Record<string, string>>;
  interface List {
    default: readonly (readonly [key: string, load: () => Promise<{ default: Texts }>])[];
    more?: () => Promise<List>;
  }
  const files: List['default'];
  export default files;
  export const more: List['more'];
}
