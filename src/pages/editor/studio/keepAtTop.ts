/** Until all that stands above it has come. */
const settleMs = 800;

/** Scrolls it to the top, and holds it there while the rest is still loading. Answers the end of it. */
export function keepAtTop(element: Element): () => void {
  const scroll = () => element.scrollIntoView({ block: 'start' });
  const sizes = new ResizeObserver(scroll);
  for (const neighbour of element.parentElement?.children ?? []) sizes.observe(neighbour);
  const stop = () => {
    sizes.disconnect();
    clearTimeout(timer);
    for (const event of byHand) removeEventListener(event, stop, true);
  };
  const timer = setTimeout(stop, settleMs);
  for (const event of byHand) addEventListener(event, stop, true);
  scroll();
  return stop;
}

/** From then on the operator scrolls himself. */
const byHand = ['wheel', 'pointerdown', 'keydown'] as const;
