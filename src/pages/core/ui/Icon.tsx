import type { CSSProperties } from 'react';
import { iconFills, iconOutlines } from './iconShapes.ts';
import type { FilledIconName, IconName } from './icons.ts';

interface Look {
  /** In px: 16 in controls, 18 in the navigation, 20 in an editor's rail, 24 in an empty panel. */
  size?: number;
  className?: string;
  style?: CSSProperties;
}

/** A line drawing in the colour of the text. It says nothing to a screen reader: the control beside it has the words. */
export function Icon({ name, size = 16, className = '', style }: Look & { name: IconName }) {
  const line = size < 18 ? 1.7 : 1.6;
  return (
    <svg
      aria-hidden="true"
      className={`ui-icon ${className}`}
      style={style}
      {...frame(size)}
      fill="none"
      stroke="currentColor"
    >
      <path
        d={iconOutlines[name]}
        transform={toFrame}
        strokeWidth={line / drawingScale}
        strokeLinecap="round"
        strokeLinejoin="round"
      />
    </svg>
  );
}

/** Its filled twin: the thing is on. */
export function FilledIcon({ name, size = 16, className = '', style }: Look & { name: FilledIconName }) {
  return (
    <svg
      aria-hidden="true"
      className={`ui-icon ${className}`}
      style={style}
      {...frame(size)}
      fill="currentColor"
    >
      <path d={iconFills[name]} transform={toFrame} />
    </svg>
  );
}

/** The drawings have 24 units, the frame 20. */
const drawingScale = 20 / 24;
const toFrame = `scale(${drawingScale.toFixed(4)})`;

function frame(size: number) {
  return { width: size, height: size, viewBox: '0 0 20 20' };
}
