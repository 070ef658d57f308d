// What viewers see of the letters of a graphic, measured on the page that OBS shows. It knows nothing of the rules that it
// is held against.
import type { Frame } from 'playwright-core';

/** Which texts are looked at. */
export interface Looked {
  /** Selector of the pictures that they stand in. */
  readonly pictures: string;
  /** The attribute of what draws them. */
  readonly drawnBy: string;
  /** Each picture has edges of its own; else it has those of the page. */
  readonly isFramed: boolean;
}

export const ownGraphic: Looked = { pictures: '.custom-overlay', drawnBy: 'data-el', isFramed: false };

export interface DrawnText {
  /** Of the element that draws it. */
  readonly id: string;
  /** Which of the pictures it stands in. */
  readonly picture: number;
  readonly text: string;
  /** Its letters, px of the page. */
  readonly box: Box;
  readonly fontPx: number;
  readonly font: string;
  /** The same for texts that stand below each other in a list; empty outside of lists. */
  readonly column: string;
  readonly weight: number;
  readonly lines: number;
  /** Words of one phrase stand in several elements: which one on the page. */
  readonly phrase: number;
  /** An ancestor cuts letters off. */
  readonly isCut: boolean;
  /** It cuts all of them off: the text waits beside its place. */
  readonly isAway: boolean;
  /** An ancestor cuts off a part of its last letter, which leans out of its place. */
  readonly isShaved: boolean;
  /** It ends in dots, or lacks lines. */
  readonly isShortened: boolean;
  /** What lies over some of its letters: another text's words, or "" for a ground. Only known within the window. */
  readonly under: string | null;
  /** Letters lie beside the picture. */
  readonly isOutside: boolean;
  /** It brings what makes it stand out: a shadow, an outline. */
  readonly isSetOff: boolean;
  /** Of 1, with all that it stands in. */
  readonly opacity: number;
  /** Of 1: how solid its fill or its outline is. */
  readonly ink: number;
}

interface Box {
  readonly x: number;
  readonly y: number;
  readonly w: number;
  readonly h: number;
}

export const drawnTexts = (frame: Frame, looked = ownGraphic): Promise<readonly DrawnText[]> =>
  frame.evaluate(readTexts, looked);

/** Runs in the page, so it uses only what it declares itself. */
export function readTexts({ pictures, drawnBy, isFramed }: Looked): readonly DrawnText[] {
  const SHAVED_PX = 1;
  const boxOf = (rects: readonly DOMRect[]) => {
    const [x, y] = [Math.min(...rects.map((r) => r.left)), Math.min(...rects.map((r) => r.top))];
    const [right, bottom] = [Math.max(...rects.map((r) => r.right)), Math.max(...rects.map((r) => r.bottom))];
    return { x, y, w: right - x, h: bottom - y };
  };
  const ownTexts = (node: Element) =>
    [...node.childNodes].filter((child): child is Text => child instanceof Text && child.data.trim() !== '');
  const wordsOf = (node: Element) =>
    ownTexts(node)
      .map(({ data }) => data.trim())
      .join(' ');
  /** Asked again and again. */
  const once = <T>(ask: (node: Element) => T) => {
    const known = new Map<Element, T>();
    return (node: Element): T => {
      if (!known.has(node)) known.set(node, ask(node));
      return known.get(node) as T;
    };
  };
  const rectsOf = once((node) =>
    ownTexts(node).flatMap((text) => {
      const range = document.createRange();
      range.selectNodeContents(text);
      return [...range.getClientRects()].filter(({ width }) => width > 0);
    }),
  );
  // Gradients lie over whole cards as a shine.
  const isOpaque = once((node) => {
    const { backgroundColor } = getComputedStyle(node);
    return node instanceof HTMLImageElement || !/, 0(\.[0-7]\d*)?\)$|^transparent$/.test(backgroundColor);
  });
  const alphaOf = (colour: string) => Number(/, ([\d.]+)\)$/.exec(colour.replace(/^rgb\(.*/, ''))?.[1] ?? 1);
  /** What lies over the letters in the middle of their line. */
  const coverOf = (node: Element, { x, y, w, h }: ReturnType<typeof boxOf>) => {
    const steps = Math.min(24, Math.ceil((2 * w) / h));
    for (let step = 0; step < steps; step++) {
      const [left, top] = [x + ((step + 0.5) * w) / steps, y + h / 2];
      const stack = document.elementsFromPoint(left, top);
      for (const above of stack.slice(0, Math.max(0, stack.indexOf(node)))) {
        if (above.contains(node) || node.contains(above)) continue;
        if (!above.checkVisibility({ opacityProperty: true })) continue;
        const isOnWords = rectsOf(above).some(
          (line) => left > line.left && left < line.right && top > line.top && top < line.bottom,
        );
        if (isOnWords) return wordsOf(above);
        if (isOpaque(above)) return '';
      }
    }
    return null;
  };
  const canvas = document.createElement('canvas').getContext('2d');
  /** Px by which slanted letters reach beyond their width. */
  const leansBy = (
    node: Element,
    { fontStyle, fontWeight, fontSize, fontFamily, textTransform }: CSSStyleDeclaration,
  ) => {
    const last = wordsOf(node).at(-1) ?? '';
    if (fontStyle === 'normal' || !canvas) return 0;
    canvas.font = `${fontStyle} ${fontWeight} ${fontSize} ${fontFamily}`;
    const shown = canvas.measureText(textTransform === 'uppercase' ? last.toUpperCase() : last);
    return Math.max(0, shown.actualBoundingBoxRight - shown.width);
  };
  const lists: (Element | null)[] = [];
  const columnOf = (node: Element) => {
    const row = node.closest('li, [data-slot="row"]');
    if (!row?.parentElement || row === node) return '';
    // A surname stands where its first name ends.
    const name = node.closest('[data-slot="driverName"]');
    const isPart = name && name !== node && name.textContent?.trim() !== node.textContent?.trim();
    if (!lists.includes(row.parentElement)) lists.push(row.parentElement);
    const slot = isPart ? 'nameParts' : (node.closest<HTMLElement>('[data-slot]')?.dataset.slot ?? '');
    return [lists.indexOf(row.parentElement), slot, node.localName, node.parentElement?.localName].join(' ');
  };
  const phrases: Element[] = [];
  const phraseOf = (node: Element) => {
    let whole = node.closest('[data-slot="driverName"]') ?? node;
    while (whole.parentElement && getComputedStyle(whole).display.startsWith('inline'))
      whole = whole.parentElement;
    if (!phrases.includes(whole)) phrases.push(whole);
    return phrases.indexOf(whole);
  };
  return [...document.querySelectorAll(pictures)].flatMap((picture, index) => {
    const { left, top, right, bottom } = isFramed
      ? picture.getBoundingClientRect()
      : new DOMRect(0, 0, document.documentElement.clientWidth, document.documentElement.clientHeight);
    return [...picture.querySelectorAll('*')].flatMap((node) => {
      const holder = node.closest(`[${drawnBy}]`);
      if (ownTexts(node).length === 0 || !holder || (node.closest('svg') && !isFramed)) return [];
      const style = getComputedStyle(node);
      let opacity = 1;
      let isSetOff = style.textShadow !== 'none' || Number.parseFloat(style.webkitTextStrokeWidth) > 0;
      for (let at: Element | null = node; at && at !== picture; at = at.parentElement) {
        const around = getComputedStyle(at);
        if (around.display === 'none' || around.visibility === 'hidden') opacity = 0;
        opacity *= Number(around.opacity);
        isSetOff ||= around.filter !== 'none';
      }
      const rects = rectsOf(node);
      // Graphics are drawn smaller or larger than their style sheets say.
      const [line] = rects;
      const { offsetWidth = 0, offsetHeight = 0 } = node as HTMLElement;
      const { width, height } = node.getBoundingClientRect();
      // The sizes without scaling come in whole pixels.
      const isScaled = Math.abs(width - offsetWidth) > 0.5 || Math.abs(height - offsetHeight) > 0.5;
      const scale =
        isScaled && offsetWidth && offsetHeight
          ? Math.sqrt((width * height) / (offsetWidth * offsetHeight))
          : 1;
      const fontPx = Number.parseFloat(style.fontSize) * scale;
      if (opacity < 0.01 || rects.length === 0) return [];
      const whole = boxOf(rects);
      const isUpright = style.writingMode !== 'horizontal-tb';
      // Lines are higher than letters.
      const air = Math.max(0, ((isUpright ? line?.width : line?.height) ?? 0) - 0.72 * fontPx) / 2;
      const box = isUpright
        ? { ...whole, x: whole.x + air, w: Math.max(1, whole.w - 2 * air) }
        : { ...whole, y: whole.y + air, h: Math.max(1, whole.h - 2 * air) };
      let isCut = false;
      let isAway = false;
      let isShaved = false;
      const end = box.x + box.w + leansBy(node, style) * scale;
      let isShortened = style.textOverflow === 'ellipsis' && node.scrollWidth > node.clientWidth + 1;
      for (let at: Element | null = node; at && at !== picture.parentElement; at = at.parentElement) {
        const { overflowX, overflowY, webkitLineClamp } = getComputedStyle(at);
        const edge = at.getBoundingClientRect();
        if (webkitLineClamp !== 'none' && at.scrollHeight > at.clientHeight + fontPx / 2) isShortened = true;
        const isWider = box.x < edge.left - 1.5 || box.x + box.w > edge.right + 1.5;
        const isHigher = box.y < edge.top - 0.2 * fontPx || box.y + box.h > edge.bottom + 0.2 * fontPx;
        if ((overflowX !== 'visible' && isWider) || (overflowY !== 'visible' && isHigher)) isCut = true;
        const isBeside = box.x >= edge.right || box.x + box.w <= edge.left;
        const isBelow = box.y >= edge.bottom || box.y + box.h <= edge.top;
        if ((overflowX !== 'visible' && isBeside) || (overflowY !== 'visible' && isBelow)) isAway = true;
        if (overflowX !== 'visible' && end > edge.right + SHAVED_PX) isShaved = true;
      }
      const shownWidth = isShortened ? Math.max(1, node.getBoundingClientRect().right - box.x) : box.w;
      return [
        {
          id: holder.getAttribute(drawnBy) ?? '',
          picture: index,
          text: wordsOf(node),
          box: { ...box, w: Math.min(box.w, shownWidth) },
          fontPx,
          font: style.fontFamily.split(',')[0] ?? '',
          column: columnOf(node),
          weight: Number(style.fontWeight),
          lines: new Set(rects.map((rect) => Math.round(rect.top / (0.6 * fontPx)))).size,
          phrase: phraseOf(node),
          isCut: isCut && !isShortened,
          isAway,
          isShaved: isShaved && !isCut && !isShortened,
          isShortened,
          under: node.closest('svg') ? null : coverOf(node, box),
          isOutside:
            box.x < left - 2 ||
            box.y < top - 2 ||
            box.x + Math.min(box.w, shownWidth) > right + 2 ||
            box.y + box.h > bottom + 2,
          isSetOff,
          opacity,
          ink: style.backgroundClip.includes('text')
            ? 1
            : Math.max(
                alphaOf(style.webkitTextFillColor),
                Number.parseFloat(style.webkitTextStrokeWidth) > 0 ? alphaOf(style.webkitTextStrokeColor) : 0,
              ),
        },
      ];
    });
  });
}

/** What flashes or is on its way is taken for what it will be. */
export const endMovement = (frame: Frame): Promise<void> =>
  frame.evaluate(() => {
    for (const animation of document.getAnimations()) {
      const { endTime } = animation.effect?.getComputedTiming() ?? {};
      if (Number.isFinite(endTime)) animation.finish();
    }
  });

/** Takes all letters away, and nothing else; called again with false they are back. */
export const hideLetters = (frame: Frame, hide: boolean, looked = ownGraphic): Promise<void> =>
  frame.evaluate(
    ({ isHidden, pictures }) => {
      document.getElementById('no-letters')?.remove();
      for (const node of document.querySelectorAll('[data-letters-only]'))
        node.removeAttribute('data-letters-only');
      if (!isHidden) return;
      for (const node of document.querySelectorAll(`${pictures} *`))
        if (getComputedStyle(node).backgroundClip.includes('text'))
          node.setAttribute('data-letters-only', '');
      const sheet = document.createElement('style');
      sheet.id = 'no-letters';
      sheet.textContent = `${pictures} :not(svg, svg *) { color: transparent !important; transition: none !important;
      -webkit-text-fill-color: transparent !important; -webkit-text-stroke-color: transparent !important;
      text-shadow: none !important } ${pictures} svg text { fill: transparent !important; stroke: transparent !important }
      [data-letters-only] { background: none !important }`;
      document.head.append(sheet);
    },
    { isHidden: hide, pictures: looked.pictures },
  );
