// What a viewer can read of each graphic on the program page. Runs in the page, and asks none of its own rules.

export interface SeenGraphic {
  readonly key: string;
  /** Of its letters, or of its area where it has none: the part that nothing lies over, 0 to 1. */
  readonly share: number;
  /** The graphic that lies over most of the rest. */
  readonly under: string | null;
}

export function reallySeen(): SeenGraphic[] {
  /** Paler ones let what lies below be read. */
  const PALE = 0.5;
  const probe = document.getElementById('seen-probe') ?? document.createElement('style');
  probe.id = 'seen-probe';
  // Else the browser looks through most of what is on air.
  probe.textContent = '* { pointer-events: auto !important; }';
  document.head.append(probe);
  const frameOf = (element: Element) => element.closest<HTMLElement>('.layout-root')?.dataset.overlay ?? null;

  const opacities = new Map<Element, number>();
  function opacityOf(element: Element | null): number {
    if (!element) return 1;
    const known = opacities.get(element);
    if (known !== undefined) return known;
    const { opacity, visibility } = getComputedStyle(element);
    const own = visibility === 'visible' ? Number(opacity) : 0;
    // A child may be visible again where its parent isn't.
    const value = visibility === 'visible' ? own * ancestorOpacity(element.parentElement) : 0;
    opacities.set(element, value);
    return value;
  }
  function ancestorOpacity(element: Element | null): number {
    let opacity = 1;
    for (let at = element; at; at = at.parentElement) opacity *= Number(getComputedStyle(at).opacity);
    return opacity;
  }

  /** How much it hides of what lies below, by its own paint. */
  function paintOf(element: Element): number {
    const opacity = opacityOf(element);
    if (opacity < PALE) return 0;
    if (/^(img|video|canvas|iframe)$/i.test(element.tagName)) return opacity;
    const { backgroundColor, backgroundImage, fill } = getComputedStyle(element);
    if (element instanceof SVGElement)
      return element.tagName === 'svg' || fill === 'none' ? 0 : opacity * alphaOf(fill);
    const pictured = /url\(/.test(backgroundImage) ? 1 : gradientAlpha(backgroundImage);
    return opacity * Math.max(alphaOf(backgroundColor), pictured);
  }
  function gradientAlpha(image: string): number {
    const colours = image.match(/(?:rgba?|color)\([^)]*\)/g) ?? [];
    return colours.length > 0 ? Math.min(...colours.map(alphaOf)) : 0;
  }
  function alphaOf(colour: string): number {
    if (colour === 'transparent') return 0;
    const [, alpha] = /(?:,|\/)\s*([\d.]+%?)\)$/.exec(colour.replace(/^rgb\(.*/, 'x')) ?? [];
    return alpha === undefined ? 1 : alpha.endsWith('%') ? Number.parseFloat(alpha) / 100 : Number(alpha);
  }

  /** The other graphic that is painted over this one there; null where this one can be read. */
  function overAt(key: string, x: number, y: number): string | null {
    let through = 1;
    for (const element of document.elementsFromPoint(x, y)) {
      const owner = frameOf(element);
      if (owner === key) return null;
      const paint = owner === null ? 0 : paintOf(element);
      through *= 1 - paint;
      if (through < PALE) return owner;
    }
    return null;
  }

  function pointsOf(frame: HTMLElement): [x: number, y: number][] {
    const points: [number, number][] = [];
    const isOnStage = (x: number, y: number) => x >= 0 && y >= 0 && x < innerWidth && y < innerHeight;
    const texts = document.createTreeWalker(frame, NodeFilter.SHOW_TEXT);
    const range = document.createRange();
    for (let text = texts.nextNode(); text; text = texts.nextNode()) {
      if (!text.textContent?.trim() || opacityOf(text.parentElement) < 0.3) continue;
      range.selectNodeContents(text);
      for (const { x, y, width, height } of range.getClientRects()) {
        if (width <= 1 || height <= 1) continue;
        for (const part of [0.2, 0.5, 0.8]) {
          const [px, py] = [x + width * part, y + height / 2];
          // What an edge cuts off is nobody's fault.
          if (
            isOnStage(px, py) &&
            document.elementsFromPoint(px, py).some((one) => one === text?.parentElement)
          )
            points.push([px, py]);
        }
      }
    }
    if (points.length > 0) return points;
    for (const picture of frame.querySelectorAll('img, video, canvas, svg')) {
      const { x, y, width, height } = picture.getBoundingClientRect();
      const [px, py] = [x + width / 2, y + height / 2];
      if (width > 8 && height > 8 && isOnStage(px, py) && opacityOf(picture) >= 0.3) points.push([px, py]);
    }
    return points;
  }

  const seen = [...document.querySelectorAll<HTMLElement>('.layout-root[data-overlay]')].flatMap((frame) => {
    const key = frame.dataset.overlay ?? '';
    const points = getComputedStyle(frame).display === 'none' ? [] : pointsOf(frame);
    if (points.length === 0) return [{ key, share: 0, under: null }];
    const over = points.flatMap(([x, y]) => overAt(key, x, y) ?? []);
    const counts = new Map<string, number>();
    for (const one of over) counts.set(one, (counts.get(one) ?? 0) + 1);
    const [most] = [...counts].sort((a, b) => b[1] - a[1]);
    return [{ key, share: 1 - over.length / points.length, under: most?.[0] ?? null }];
  });
  probe.remove();
  return seen;
}
