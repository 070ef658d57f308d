import type { CSSProperties } from 'react';

/** Letters of one colour on another. */
export function Sample({ fg, bg }: { fg: string; bg: string }) {
  return (
    <i className="kit-sample" aria-hidden="true" style={{ '--fg': fg, '--bg': bg } as CSSProperties}>
      Ab
    </i>
  );
}
