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

/** From a field or a key beside it. The selected elements show where the keyboard is: no ring flashes around them. */
export function returnToCanvas(): void {
  const canvas = canvasElement();
  if (!canvas) return;
  canvas.dataset.returned = '';
  canvas.addEventListener('blur', () => delete canvas.dataset.returned, { once: true });
  focusCanvas();
}
