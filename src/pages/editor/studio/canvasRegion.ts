/** Of the element around the canvas. */
export const canvasRegionId = 'studio-canvas';

/** From there the Tab key goes from element to element. */
export function focusCanvas(): void {
  const region = document.getElementById(canvasRegionId);
  const canvas = region?.querySelector<HTMLElement>('[role=application]') ?? region;
  canvas?.focus({ preventScroll: true });
}
