import type { CSSProperties, ReactNode } from 'react';
import type { MaskShape, RingSpec } from '#common/document/format/elements.ts';
import { plainColourCss, tokenCss } from '../look/colourCss.ts';
import { clipShapeCss } from '../look/effects.ts';

interface Props {
  shape: MaskShape | undefined;
  /** Along the edge of the shape. */
  ring: RingSpec | undefined;
  children: ReactNode;
}

/** A photo or a camera in its shape. */
export function CutOut({ shape, ring, children }: Props) {
  const width = Math.max(0, ring?.width ?? 0);
  const clipPath = clipShapeCss(shape);
  const whole: CSSProperties = {
    position: 'absolute',
    inset: 0,
    borderRadius: 'inherit',
    ...(clipPath && { clipPath }),
  };
  return (
    <>
      {ring && width > 0 && <div style={{ ...whole, background: plainColourCss(ring.color) }} />}
      <div
        style={{
          ...whole,
          inset: width,
          overflow: 'hidden',
          // Or the ring would show through photos without a background.
          ...(width > 0 && { background: tokenCss('panel') }),
        }}
      >
        {children}
      </div>
    </>
  );
}
