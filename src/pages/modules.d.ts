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
