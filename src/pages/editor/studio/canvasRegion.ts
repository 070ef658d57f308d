/** Of the element that holds the canvas. */
export const canvasRegionId = 'studio-canvas';

export function focusCanvas(): void {
  document.getElementById(canvasRegionId)?.focus();
}
