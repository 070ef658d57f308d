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

declare global {
  /** Waits until the page has drawn, then notes where everything stands. Answers how much of it is seen. */
  var look: ((at: number) => Promise<number>) | undefined;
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

  function look(at: number): number {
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
      const l = Math.max(clip.l, rect.left);
      const t = Math.max(clip.t, rect.top);
      const r = Math.min(clip.r, rect.right);
      const b = Math.min(clip.b, rect.bottom);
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
      const inner = style.overflow === 'visible' ? clip : { l, t, r, b };
      for (const child of element.children) see(child, opacity, inner, under);
    };
    const open = { l: -1e5, t: -1e5, r: 1e5, b: 1e5 };
    for (const root of document.querySelectorAll(selector)) {
      let above = 1;
      for (let at = root.parentElement; at; at = at.parentElement)
        above *= Number(getComputedStyle(at).opacity);
      see(root, above, open, null);
    }
    moments.push({ at, spots });
    return spots.length;
  }

  globalThis.recording = { parts, moments };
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
