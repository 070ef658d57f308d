import { motion } from 'motion/react';
import { type ReactNode, useLayoutEffect, useRef, useState } from 'react';

/**
 * For lists whose rows glide to new places by `layout`. The motion library measures rows on the page but moves them
 * inside of what the stage, the frame and the graphic have scaled, so it has to know the whole scale: without this,
 * rows set off from somewhere on their way.
 */
export function LayoutMoves({ className, children }: { className?: string; children: ReactNode }) {
  const outer = useRef<HTMLDivElement>(null);
  const [scale, setScale] = useState({ x: 1, y: 1 });
  useLayoutEffect(() => {
    const next = outer.current && scaleOf(outer.current);
    if (next && (next.x !== scale.x || next.y !== scale.y)) setScale(next);
  });
  // The library sees the scale at its own element; the one inside takes it back.
  return (
    <div ref={outer}>
      <motion.div layoutRoot style={{ scaleX: scale.x, scaleY: scale.y, originX: 0, originY: 0 }}>
        <div
          className={className}
          style={{ transform: `scale(${1 / scale.x}, ${1 / scale.y})`, transformOrigin: '0 0' }}
        >
          {children}
        </div>
      </motion.div>
    </div>
  );
}

/** Between the page's pixels and the element's own; null while it isn't drawn. */
function scaleOf(element: HTMLElement): { x: number; y: number } | null {
  const { offsetWidth, offsetHeight } = element;
  if (offsetWidth === 0 || offsetHeight === 0) return null;
  const { width, height } = element.getBoundingClientRect();
  return { x: rounded(width / offsetWidth), y: rounded(height / offsetHeight) };
}

function rounded(value: number): number {
  return Math.round(value * 1000) / 1000;
}
