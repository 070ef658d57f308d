/*
 * Turns an operator's layout box into inline style, writing only what differs from the default, so
 * an empty box yields an empty style; a hidden box yields `display: none` and nothing else.
 */
import type { CSSProperties } from 'react';
import type { LayoutBox } from '#common/domain/scene/layout.ts';

type Style = CSSProperties & { [name: `--${string}`]: string | number };

/** Places an overlay on the stage. Its sheet reads the opacities of its parts from the variables, 1 where they are absent. */
export function layoutBoxStyle(box: LayoutBox): CSSProperties {
  if (box.hidden) return { display: 'none' };
  // `scale` serves each axis that has no value of its own: `{ scale: 2, scaleY: 1 }` becomes
  // `scale(2, 1)`.
  const { x = 0, y = 0, scale = 1, scaleX = scale, scaleY = scale, w, h } = box;
  const transform = [
    (x !== 0 || y !== 0) && `translate(${x}px, ${y}px)`,
    (scaleX !== 1 || scaleY !== 1) && `scale(${scaleX === scaleY ? scaleX : `${scaleX}, ${scaleY}`})`,
  ].filter(Boolean);
  const style: Style = {
    ...(transform.length > 0 && { transform: transform.join(' '), transformOrigin: '0 0' }),
    ...(w !== undefined && { '--ovl-w': `${w}px` }),
    ...(h !== undefined && { '--ovl-h': `${h}px` }),
    ...faded('opacity', box.opacity),
    ...faded('--ovl-bg-opacity', box.bgOpacity),
    ...faded('--ovl-fg-opacity', box.fgOpacity),
    ...faded('--ovl-header-opacity', box.headerOpacity),
  };
  return style;
}

/**
 * Spreading `false` adds nothing, so 1 or more leaves the property out, while -0.5 is written as
 * 0.
 */
function faded(name: string, value: number | undefined): Record<string, number> | false {
  return value !== undefined && value < 1 && { [name]: Math.max(0, value) };
}
