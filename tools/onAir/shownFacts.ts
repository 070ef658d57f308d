export interface ShownFact {
  readonly overlay: string;
  /** What it tells: "position", "gap" … */
  readonly slot: string;
  /** What stands above or before it. */
  readonly label?: string;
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
  const textIn = (node: Node | null | undefined) => node?.textContent?.replace(/\s+/g, ' ').trim() ?? '';
  const seen = new Map<Element, boolean>();
  // What comes or goes is no longer, or not yet, held to the race.
  const isSeen = (node: Element | null): boolean => {
    if (!node) return true;
    const known = seen.get(node);
    if (known !== undefined) return known;
    const { display, opacity, visibility } = getComputedStyle(node);
    const isShown = display !== 'none' && visibility !== 'hidden' && Number(opacity) >= 0.99;
    const answer = isShown && isSeen(node.parentElement);
    seen.set(node, answer);
    return answer;
  };
  const ofOverlays = [...document.querySelectorAll<HTMLElement>('[data-overlay]')].flatMap((graphic) =>
    [...graphic.querySelectorAll<HTMLElement>(selector)].flatMap((node) => {
      const { overlay = '' } = graphic.dataset;
      const { slot = '' } = node.dataset;
      // Some towers write signs behind the name.
      const text = textIn(node.querySelector('.lb-name')?.firstChild ?? node);
      const label = textIn(node.closest('[data-slot="statCell"]')?.querySelector('[data-slot="statLabel"]'));
      const numbers = node
        .closest('[data-slot="row"], [data-slot="card"]')
        ?.querySelectorAll('[data-slot="carNumber"]');
      const carNumber = numbers?.length === 1 ? textIn(numbers[0]).replace('#', '').trim() : '';
      if (!text || (!carNumber && slot !== 'lapValue') || !isSeen(node)) return [];
      return [{ overlay, slot, label, text, carNumber }];
    }),
  );
  // Rows of the operator's own graphics: each value by the name of its element.
  const ofRows = [...document.querySelectorAll('[data-row-index]')].flatMap((row) => {
    const carNumber = textIn(row.querySelector('[data-el="figure-carNumber"]'));
    if (!carNumber || !isSeen(row)) return [];
    return [...row.querySelectorAll<HTMLElement>('[data-el^="figure-"]')].map((node) => {
      const slot = node.dataset.el?.slice('figure-'.length) ?? '';
      return { overlay: 'own graphic', slot, text: textIn(node), carNumber };
    });
  });
  return [...ofOverlays, ...ofRows];
}
