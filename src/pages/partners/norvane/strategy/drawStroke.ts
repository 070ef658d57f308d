/** Draws the line of a path anew, from its start to its end. The path's own length must be given as 1. */
export function drawStroke({ style, ownerDocument }: SVGPathElement, seconds: number): void {
  style.transition = 'none';
  style.strokeDashoffset = '1';
  // Else the browser would see the end alone.
  ownerDocument.documentElement.getBoundingClientRect();
  style.transition = `stroke-dashoffset ${seconds}s cubic-bezier(.4,0,.2,1),opacity .5s,stroke-width .5s`;
  style.strokeDashoffset = '0';
}
