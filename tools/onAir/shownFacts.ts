export interface ShownFact {
  readonly overlay: string;
  /** What it tells: "position", "gap" … */
  readonly slot: string;
  /** What stands above or before it. */
  readonly label: string;
  readonly text: string;
  /** Empty where it tells of the race. */
  readonly carNumber: string;
  /** Whose name stands beside it; "who": whom the text names. Left out where it can't be told. */
  readonly custId?: number | undefined;
  readonly isStruck?: boolean;
  /** Where it stands on the page; left out by desks. */
  readonly x?: number;
  readonly y?: number;
}

/** Several, where drivers share it. */
export interface NamedCar {
  readonly carNumber: string;
  readonly custId: number;
  /** As graphics may write the driver: the full name first. */
  readonly names: readonly string[];
}

/** What viewers read in the built-in graphics of the page, by car. Runs in the page, so it uses only what it declares itself. */
export function shownFacts(cars: readonly NamedCar[]): ShownFact[] {
  const textIn = (node: Pick<Node, 'textContent'> | null | undefined) =>
    node?.textContent?.replace(/\s+/g, ' ').trim() ?? '';
  const plain = (text: string) => text.toLowerCase().replace(/[\s.·]+/g, '');
  // Two drivers may share a name: what stands beside it then tells which of them is meant.
  const byName = new Map<string, NamedCar[]>();
  for (const car of cars) {
    for (const name of new Set(car.names.map(plain))) byName.set(name, [...(byName.get(name) ?? []), car]);
  }
  const byFullName = new Map(cars.map((car) => [plain(car.names[0] ?? ''), [car]]));
  const numbers = new Set(cars.map(({ carNumber }) => carNumber));
  const opacities = new Map<Element, number>();
  const opacityOf = (node: Element | null): number => {
    if (!node) return 1;
    const known = opacities.get(node);
    if (known !== undefined) return known;
    const { display, opacity, visibility } = getComputedStyle(node);
    const isHidden = display === 'none' || visibility === 'hidden';
    const answer = isHidden ? 0 : Math.min(Number(opacity), opacityOf(node.parentElement));
    opacities.set(node, answer);
    return answer;
  };
  // What comes or goes is no longer, or not yet, held to the race.
  const isSeen = (node: Element) => opacityOf(node) >= 0.5;
  // The number of a car that is out.
  const isDim = (node: Element) => opacityOf(node) >= 0.2;
  const slotOf = (node: Element) => node.closest<HTMLElement>('[data-slot]')?.dataset.slot ?? '';

  return [...document.querySelectorAll<HTMLElement>('[data-overlay]:not([data-overlay^="custom:"])')].flatMap(
    (graphic) => {
      const { overlay = '' } = graphic.dataset;
      const all = [...graphic.querySelectorAll<HTMLElement>('*')];
      // Elements that name a car, by its driver or by its number.
      const named = new Set<Element>();
      // A season's table has a row for each driver of a shared car, and for some who aren't here.
      const isOfSeason = /championship/.test(overlay);
      /** For each element the cars that all names in it fit: none where it tells of several. */
      const carsIn = new Map<Element, readonly string[]>();
      const driversIn = new Map<Element, readonly number[]>();
      const narrow = <Id>(idsIn: Map<Element, readonly Id[]>, node: Element, meant: readonly Id[]) => {
        let around: Element | null = node;
        for (; around && around !== graphic.parentElement; around = around.parentElement)
          idsIn.set(around, idsIn.get(around)?.filter((id) => meant.includes(id)) ?? meant);
      };
      for (const node of all) {
        const text = textIn(node);
        if (!text || text.length > 80) continue;
        const isNumber = !isOfSeason && /number|plate/i.test(`${node.dataset.slot ?? ''} ${node.className}`);
        const number = text.replace('#', '').trim();
        const drivers = (isOfSeason ? byFullName : byName).get(plain(text));
        const meant =
          drivers?.map(({ carNumber }) => carNumber) ??
          (isNumber && numbers.has(number) ? [number] : undefined);
        if (!meant || !isDim(node)) continue;
        named.add(node);
        narrow(carsIn, node, [...new Set(meant)]);
        if (!drivers) continue;
        const custIds = drivers.map(({ custId }) => custId);
        narrow(driversIn, node, custIds);
      }
      /** The nearest part around it that names anybody has to name one car alone. */
      const carOf = (node: Element): string => {
        // In a list its own row tells.
        const most = node.closest('li, [data-slot="row"], [data-slot="slot"]') ?? graphic;
        let around = node.parentElement;
        while (around && around !== most && carsIn.get(around)?.length !== 1) around = around.parentElement;
        const [car = '', ...others] = (around && carsIn.get(around)) ?? [];
        return others.length === 0 ? car : '';
      };
      /** Of this car; the nearest part around it that names any driver has to name him alone. */
      const driverOf = (node: Element, car: string): number | undefined => {
        let around: Element | null = node;
        while (around && around !== graphic && !driversIn.has(around)) around = around.parentElement;
        const named = (around && driversIn.get(around)) ?? [];
        const [driver, ...others] = cars.filter(
          ({ carNumber, custId }) => carNumber === car && named.includes(custId),
        );
        return others.length === 0 ? driver?.custId : undefined;
      };
      const labelOf = (node: Element) => {
        const cell = node.closest('[data-slot="statCell"]');
        return textIn(
          cell?.querySelector('[data-slot="statLabel"]') ?? cell?.querySelector('dt, small, i, em'),
        );
      };
      // A slot without others inside is one text; elsewhere each element with words of its own is.
      const isWhole = (node: Element) => node.matches('[data-slot]') && !node.querySelector('[data-slot]');
      const ownWords = (node: Element) =>
        [...node.childNodes].map((one) => (one.nodeType === 3 ? one.textContent : '')).join('');
      const hasWords = (node: Element) => ownWords(node).trim() !== '';
      const flags = all.flatMap((node) => {
        const { slot, flag: text = '' } = node.dataset;
        const isCalled = slot === 'card' && text && isSeen(node);
        return isCalled ? [{ overlay, slot: 'flag', label: '', text, carNumber: '' }] : [];
      });
      const texts = all.flatMap((node) => {
        if (named.has(node) || (!isWhole(node) && !hasWords(node))) return [];
        const part = node.parentElement?.closest('[data-slot]');
        if (part && graphic.contains(part) && isWhole(part)) return [];
        const text = textIn(node);
        if (!text || !isSeen(node)) return [];
        const slot = node.dataset.slot ?? `${slotOf(node)}/${String(node.className).split(' ')[0]}`;
        // "Gap" and "Overall" stand in the same text as the figure.
        const own = textIn({ textContent: ownWords(node) });
        const words = text.replace(own, '').trim();
        const isFigure = /\d/.test(own) && /^\p{L}[\p{L}\s]+$/u.test(words);
        const { x, y } = node.getBoundingClientRect();
        const carNumber = carOf(node);
        return [
          {
            ...{ overlay, slot, label: labelOf(node) || (isFigure ? words : ''), x, y },
            ...{ text: isFigure ? own : text, carNumber, custId: driverOf(node, carNumber) },
            isStruck: Boolean(node.closest('s') ?? node.querySelector('s')),
          },
        ];
      });
      const names = [...named].flatMap((node) => {
        const text = textIn(node);
        const isDriver = node.childElementCount === 0 && driversIn.has(node) && isSeen(node);
        const carNumber = isDriver ? carOf(node) : '';
        const custId = driverOf(node, carNumber);
        return custId ? [{ overlay, slot: 'who', label: '', text, carNumber, custId }] : [];
      });
      return [...texts, ...flags, ...names];
    },
  );
}

/** Rows of the operator's own graphics: each value by the name of its element. Runs in the page, too. */
export function ownFacts(): ShownFact[] {
  const textOf = (node: Element | null) => node?.textContent?.replace(/\s+/g, ' ').trim() ?? '';
  return [...document.querySelectorAll('[data-row-index]')].flatMap((row) => {
    const carNumber = textOf(row.querySelector('[data-el="figure-carNumber"]'));
    // Behind a takeover it rests.
    const isSeen = row.checkVisibility({ opacityProperty: true, visibilityProperty: true });
    if (!carNumber || !isSeen) return [];
    return [...row.querySelectorAll<HTMLElement>('[data-el^="figure-"]')].map((node) => {
      const slot = node.dataset.el?.slice('figure-'.length) ?? '';
      const { x, y } = node.getBoundingClientRect();
      const isStruck = Boolean(node.closest('s') ?? node.querySelector('s'));
      return { overlay: 'own graphic', slot, label: '', text: textOf(node), carNumber, isStruck, x, y };
    });
  });
}

/** The second of the session that the page has reached; null while a takeover hides it. Runs in the page, too. */
export function shownSec(): number | null {
  const moment = document.querySelector('[data-el="moment"]');
  const sec = moment?.textContent?.replace(/\D/g, '');
  return sec && moment?.checkVisibility({ opacityProperty: true, visibilityProperty: true })
    ? Number(sec)
    : null;
}
