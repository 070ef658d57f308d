// Where all that an overlay paints stands, frame by frame.

/** One thing that is painted: a text, or a ground under others. */
export interface Part {
  readonly id: number;
  readonly name: string;
  /** Empty for a ground. */
  readonly text: string;
  /** Of the nearest part that is painted under it. */
  readonly ground: number | null;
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
}

export interface Moment {
  /** Ms since the recording began. */
  readonly at: number;
  readonly spots: readonly Spot[];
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

  function isPainted(element: Element, style: CSSStyleDeclaration): boolean {
    if (['img', 'video', 'canvas', 'path', 'image'].includes(element.localName)) return true;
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
    const see = (
      element: Element,
      above: number,
      clip: { l: number; t: number; r: number; b: number },
      ground: number | null,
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
          parts.push({ id, name: nameOf(element), text, ground });
        }
        if (isPainted(element, style)) under = id;
        if (r > l && b > t && opacity > 0.01) {
          const size =
            (Number.parseFloat(style.fontSize) * rect.height) / (element as HTMLElement).offsetHeight;
          spots.push({ id, text, x: l, y: t, w: r - l, h: b - t, opacity, size: size || 0 });
        }
      }
      const isOpen = style.overflow === 'visible' && !style.clipPath.startsWith('inset');
      const inner = isOpen ? clip : { l, t, r, b };
      for (const child of element.children) see(child, opacity, inner, under);
    };
    const open = { l: -1e5, t: -1e5, r: 1e5, b: 1e5 };
    for (const root of document.querySelectorAll(selector)) {
      let above = 1;
      for (let at = root.parentElement; at; at = at.parentElement)
        above *= Number(getComputedStyle(at).opacity);
      see(root, above, open, null);
    }
    const moment = { at, spots };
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
