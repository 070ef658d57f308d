/** Of the element around the canvas. */
export const canvasRegionId = 'studio-canvas';

/** The canvas itself, once it is there. */
export function canvasElement(): HTMLElement | null {
  const region = document.getElementById(canvasRegionId);
  return region?.querySelector<HTMLElement>('[role=application]') ?? region;
}

/** From there the Tab key goes from element to element. */
export function focusCanvas(): void {
  canvasElement()?.focus({ preventScroll: true });
}
