import { type ReactNode, useLayoutEffect, useRef } from 'react';

/** As long as it glides. */
const GLIDE_MS = 500;

/** The place of a row. On its way it covers what it passes: two names would lie on each other. */
export function OpenWheelSlot({ topPx, children }: { topPx: number; children: ReactNode }) {
  const slot = useRef<HTMLDivElement>(null);
  const last = useRef(topPx);
  useLayoutEffect(() => {
    if (topPx === last.current) return;
    last.current = topPx;
    const ground = 'var(--panel)';
    slot.current?.animate({ backgroundColor: [ground, ground], zIndex: [1, 1] }, GLIDE_MS);
  }, [topPx]);
  return (
    <div ref={slot} className="ow-slot" style={{ transform: `translateY(${topPx}px)` }}>
      {children}
    </div>
  );
}
