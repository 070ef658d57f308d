// Where all that an overlay paints stands, frame by frame.

/** One thing that is painted: a text, or a ground under others. */
export interface Part {
  readonly id: number;
  readonly name: string;
  /** Empty for a ground. */
  readonly text: string;
  /** Of the nearest part that is painted under it. */
  readonly ground: number | null;
  /** The overlay that it belongs to. */
  readonly overlay: string;
  readonly isPicture: boolean;
}

/** Stage pixels; only what clips leave of it. */
export interface Spot {
  readonly id: number;
  readonly text: string;
  readonly x: number;
  readonly y: number;
  readonly w: number;
  readonly h: number;
  readonly opacity: number;
  /** Px of its letters. */
  readonly size: number;
  /** Hides what lies below it. */
  readonly isSolid: boolean;
  /** Of the height of its letters, as far as clips leave it; 1 for a ground. */
  readonly letters: number;
}

export interface Moment {
  /** Ms since the recording began. */
  readonly at: number;
  readonly spots: readonly Spot[];
  /** Which overlay has taken the place of each that gives way. */
  readonly covered: Readonly<Record<string, string>>;
}

export interface Recording {
  readonly parts: readonly Part[];
  readonly moments: readonly Moment[];
}

export interface Seen {
  /** How much of it. */
  readonly count: number;
  /** Since the first moment. */
  readonly hasMoved: boolean;
}

declare global {
  /** Waits until the page has drawn, then notes where everything stands. */
  var look: ((at: number) => Promise<Seen>) | undefined;
  /** All but the last two moments. */
  var forget: (() => void) | undefined;
  var recording: Recording | undefined;
}

/** Runs in the page. `selector`: the overlay, also one that isn't there yet. */
export function recordMotion(selector: string): void {
  const ids = new Map<Element, number>();
  const parts: Part[] = [];
  const moments: Moment[] = [];

  function nameOf(element: Element): string {
    const name = element.getAttribute('class')?.split(' ').slice(0, 2).join('.');
    return name ? `.${name}` : element.localName;
  }

  const isPicture = ({ localName }: Element) =>
    ['img', 'video', 'canvas', 'path', 'image', 'iframe'].includes(localName);

  function isPainted(element: Element, style: CSSStyleDeclaration): boolean {
    if (isPicture(element)) return true;
    const clear = ['rgba(0, 0, 0, 0)', 'transparent'];
    return !clear.includes(style.backgroundColor) || style.backgroundImage !== 'none';
  }

  /** Px that a wipe hides at each side. */
  function cutOf({ clipPath }: CSSStyleDeclaration, { width, height }: DOMRect) {
    const [t = '0', r = t, b = t, l = r] =
      /^inset\(([^)]*?)(?: round.*)?\)$/.exec(clipPath)?.[1]?.split(' ') ?? [];
    const px = (cut: string, whole: number) =>
      Math.max(0, Number.parseFloat(cut) * (cut.endsWith('%') ? whole / 100 : 1)) || 0;
    return { t: px(t, height), r: px(r, width), b: px(b, height), l: px(l, width) };
  }

  /** Whether one can't read through it. */
  function hides(element: Element, { backgroundColor, backgroundImage }: CSSStyleDeclaration): boolean {
    if (['video', 'canvas'].includes(element.localName)) return true;
    const alphaOf = (colour: string) => Number(/(?:^rgba\(.*,|\/)\s*([\d.]+)\)$/.exec(colour)?.[1] ?? 1);
    if (backgroundColor !== 'transparent' && alphaOf(backgroundColor) > 0.5) return true;
    const colours = backgroundImage.match(/(?:rgba?|color)\([^)]*\)/g) ?? [];
    return colours.length > 0 && colours.every((colour) => alphaOf(colour) > 0.5);
  }

  const brush = document.createElement('canvas').getContext('2d');
  const capitals = new Map<string, { above: number; height: number }>();

  /** Of a capital in a line of that font, px from the top of the line's middle. */
  function capitalOf({ font }: CSSStyleDeclaration) {
    const known = capitals.get(font);
    if (known || !brush) return known;
    brush.font = font;
    const { fontBoundingBoxAscent, fontBoundingBoxDescent, actualBoundingBoxAscent } = brush.measureText('H');
    const above = (fontBoundingBoxDescent - fontBoundingBoxAscent) / 2 + actualBoundingBoxAscent;
    const capital = { above, height: actualBoundingBoxAscent };
    capitals.set(font, capital);
    return capital;
  }

  /** How much of a line's letters is left between top and bottom. */
  function lettersLeft(element: Element, style: CSSStyleDeclaration, rect: DOMRect, t: number, b: number) {
    const { offsetHeight } = element as HTMLElement;
    const capital = (t > rect.top + 0.5 || b < rect.bottom - 0.5) && offsetHeight ? capitalOf(style) : null;
    const px = Number.parseFloat(style.fontSize);
    if (!capital || offsetHeight > 2 * px) return 1;
    const scale = rect.height / offsetHeight;
    const [top, bottom] = [Number.parseFloat(style.paddingTop), Number.parseFloat(style.paddingBottom)];
    const middle = rect.top + (scale * (offsetHeight + top - bottom)) / 2;
    const [from, to] = [middle - scale * capital.above, middle - scale * (capital.above - capital.height)];
    return Math.max(0, Math.min(to, b) - Math.max(from, t)) / (to - from);
  }

  function hasMoved({ spots }: Moment): boolean {
    const before = new Map(moments[0]?.spots.map((spot) => [spot.id, spot]));
    return (
      spots.length !== before.size ||
      spots.some(({ id, x, y, opacity }) => {
        const spot = before.get(id);
        return (
          !spot || Math.abs(spot.x - x) + Math.abs(spot.y - y) > 3 || Math.abs(spot.opacity - opacity) > 0.1
        );
      })
    );
  }

  function look(at: number): Seen {
    const spots: Spot[] = [];
    const covered: Record<string, string> = {};
    const see = (
      element: Element,
      above: number,
      clip: { l: number; t: number; r: number; b: number },
      ground: number | null,
      overlay: string,
    ): void => {
      const style = getComputedStyle(element);
      if (style.display === 'none') return;
      const opacity = above * Number(style.opacity);
      const rect = element.getBoundingClientRect();
      const cut = cutOf(style, rect);
      const l = Math.max(clip.l, rect.left + cut.l);
      const t = Math.max(clip.t, rect.top + cut.t);
      const r = Math.min(clip.r, rect.right - cut.r);
      const b = Math.min(clip.b, rect.bottom - cut.b);
      const text = [...element.childNodes]
        .map((node) => (node.nodeType === Node.TEXT_NODE ? node.nodeValue?.trim() : ''))
        .join('');
      let under = ground;
      if (style.visibility !== 'hidden' && (text || isPainted(element, style))) {
        let id = ids.get(element);
        if (id === undefined) {
          id = ids.size;
          ids.set(element, id);
          parts.push({ id, name: nameOf(element), text, ground, overlay, isPicture: isPicture(element) });
        }
        if (isPainted(element, style)) under = id;
        if (r > l && b > t && opacity > 0.01) {
          const size =
            (Number.parseFloat(style.fontSize) * rect.height) / (element as HTMLElement).offsetHeight;
          const letters = text ? lettersLeft(element, style, rect, t, b) : 1;
          const place = { x: l, y: t, w: r - l, h: b - t };
          spots.push({
            id,
            text,
            ...place,
            opacity,
            size: size || 0,
            isSolid: hides(element, style),
            letters,
          });
        }
      }
      const isOpen = style.overflow === 'visible' && !style.clipPath.startsWith('inset');
      const inner = isOpen ? clip : { l, t, r, b };
      for (const child of element.children) see(child, opacity, inner, under, overlay);
    };
    const open = { l: -1e5, t: -1e5, r: 1e5, b: 1e5 };
    for (const root of document.querySelectorAll(selector)) {
      let above = 1;
      for (let at = root.parentElement; at; at = at.parentElement)
        above *= Number(getComputedStyle(at).opacity);
      const frame = root.matches('[data-overlay]') ? root : root.querySelector('[data-overlay]');
      const { overlay = '', coveredBy } = (frame as HTMLElement | null)?.dataset ?? {};
      if (coveredBy) covered[overlay] = coveredBy;
      see(root, above, open, null, overlay);
    }
    const moment = { at, spots, covered };
    moments.push(moment);
    return { count: spots.length, hasMoved: hasMoved(moment) };
  }

  globalThis.recording = { parts, moments };
  globalThis.forget = () => void moments.splice(0, moments.length - 2);
  globalThis.look = (at) =>
    new Promise((done) => {
      // What watches sizes is told at the end of the frame.
      const { port1, port2 } = new MessageChannel();
      port1.onmessage = () => {
        port1.close();
        done(look(at));
      };
      globalThis.drawFrame(() => port2.postMessage(null));
    });
}
