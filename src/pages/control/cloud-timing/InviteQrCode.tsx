/*
 * Draws a link as a QR code in SVG, with one path for all dark modules, or draws nothing when the
 * text cannot be encoded.
 */
import { create } from 'qrcode';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import './cloudTimingTexts.ts';

/**
 * Pixels to one module; the margin below is counted in modules, on each side.
 */
const CELL = 3;
const MARGIN = 2;

/** For a phone held to the screen. */
export function InviteQrCode({ value }: { value: string }) {
  const t = useTranslate();
  const code = encode(value);
  if (!code) return null;
  const { size, data } = code;
  // The modules lie row by row in one flat array. With size 21, index 22 is column 1, row 1, and
  // the margin makes it M3 3.
  const cells = Array.from(data).flatMap((isDark, at) =>
    isDark ? [`M${(at % size) + MARGIN} ${Math.floor(at / size) + MARGIN}h1v1h-1z`] : [],
  );
  // With size 21 this is 25 modules, so 75 pixels wide.
  const side = size + 2 * MARGIN;
  return (
    <svg
      className="ctp-qr"
      role="img"
      aria-label={t('control.cloudTiming.qrAria')}
      viewBox={`0 0 ${side} ${side}`}
      width={side * CELL}
      shapeRendering="crispEdges"
    >
      <rect width={side} height={side} fill="#fff" />
      <path d={cells.join('')} fill="#000" />
    </svg>
  );
}

/** Null for a text that is too long. */
function encode(value: string) {
  try {
    return create(value, { errorCorrectionLevel: 'M' }).modules;
  } catch {
    return null;
  }
}
