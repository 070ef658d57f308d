export interface ShownFact {
  readonly overlay: string;
  /** What it tells: "position", "gap" … */
  readonly slot: string;
  readonly text: string;
  /** Empty where it tells of the race. */
  readonly carNumber: string;
}

/** What viewers read on the program page, by car. Runs in the page, so it uses only what it declares itself. */
export function shownFacts(): ShownFact[] {
  const told = 'position driverName gap interval lapTime statCell statValue className classChip lapValue';
  const selector = told
    .split(' ')
    .map((slot) => `[data-slot="${slot}"]`)
    .join();
  const isSeen = (node: Element) => {
    for (let at: Element | null = node; at; at = at.parentElement) {
      const { display, opacity, visibility } = getComputedStyle(at);
      // What comes or goes is no longer, or not yet, held to the race.
      if (display === 'none' || visibility === 'hidden' || Number(opacity) < 0.99) return false;
    }
    return true;
  };
  return [...document.querySelectorAll<HTMLElement>('[data-overlay]')].flatMap((graphic) =>
    [...graphic.querySelectorAll<HTMLElement>(selector)].flatMap((node) => {
      const { overlay = '' } = graphic.dataset;
      const { slot = '' } = node.dataset;
      // Some towers write signs behind the name.
      const words = node.querySelector('.lb-name')?.firstChild ?? node;
      const text = words.textContent?.replace(/\s+/g, ' ').trim() ?? '';
      const numbers = node
        .closest('[data-slot="row"], [data-slot="card"]')
        ?.querySelectorAll('[data-slot="carNumber"]');
      const carNumber = numbers?.length === 1 ? (numbers[0]?.textContent ?? '').replace('#', '').trim() : '';
      if (!text || (!carNumber && slot !== 'lapValue') || !isSeen(node)) return [];
      return [{ overlay, slot, text, carNumber }];
    }),
  );
}
