/** Until all that is asked for has come, in ms. */
const SETTLE_MS = 800;

/** From then on the operator scrolls himself. */
const byHand = ['wheel', 'pointerdown', 'keydown'] as const;

/** Runs at once and whenever what stands in the room changes its size, until all is there. Answers the end of it. */
export function whileSettling(room: Element | null, run: () => void): () => void {
  const sizes = new ResizeObserver(run);
  for (const part of room?.children ?? []) sizes.observe(part);
  const stop = () => {
    sizes.disconnect();
    clearTimeout(timer);
    for (const event of byHand) removeEventListener(event, stop, true);
  };
  const timer = setTimeout(stop, SETTLE_MS);
  for (const event of byHand) addEventListener(event, stop, true);
  run();
  return stop;
}

/** Scrolls so that the element stays under the pointer, whatever a press on it brings or takes away above it. */
export function holdInPlace(element: Element): void {
  let room = element.parentElement;
  while (room && !/auto|scroll/.test(getComputedStyle(room).overflowY)) room = room.parentElement;
  const { top } = element.getBoundingClientRect();
  whileSettling(room, () => {
    if (room && element.isConnected) room.scrollTop += element.getBoundingClientRect().top - top;
  });
}
