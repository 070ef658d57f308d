// What viewers see of the letters of a graphic, measured on the page that OBS shows. It knows nothing of the rules that it
// is held against.
import type { Frame } from 'playwright-core';

export interface DrawnText {
  /** Of the element that draws it. */
  readonly id: string;
  readonly text: string;
  /** Its letters, px of the page. */
  readonly box: Box;
  readonly fontPx: number;
  readonly weight: number;
  /** An ancestor cuts letters off. */
  readonly isCut: boolean;
  /** It ends in dots, or lacks lines. */
  readonly isShortened: boolean;
  /** Letters lie beside the picture. */
  readonly isOutside: boolean;
  /** It brings what makes it stand out: a shadow, an outline. */
  readonly isSetOff: boolean;
  /** Of 1, with all that it stands in. */
  readonly opacity: number;
}

interface Box {
  readonly x: number;
  readonly y: number;
  readonly w: number;
  readonly h: number;
}

export const drawnTexts = (frame: Frame): Promise<readonly DrawnText[]> =>
  frame.evaluate(() => {
    const picture = document.querySelector('.custom-overlay');
    if (!picture) return [];
    const { clientWidth, clientHeight } = document.documentElement;
    const boxOf = (rects: readonly DOMRect[]) => {
      const [x, y] = [Math.min(...rects.map((r) => r.left)), Math.min(...rects.map((r) => r.top))];
      const [right, bottom] = [
        Math.max(...rects.map((r) => r.right)),
        Math.max(...rects.map((r) => r.bottom)),
      ];
      return { x, y, w: right - x, h: bottom - y };
    };
    return [...picture.querySelectorAll('*')].flatMap((node) => {
      const own = [...node.childNodes].filter(
        (child): child is Text => child instanceof Text && child.data.trim() !== '',
      );
      const holder = node.closest<HTMLElement>('[data-el]');
      if (own.length === 0 || !holder || node.closest('svg')) return [];
      const style = getComputedStyle(node);
      let opacity = 1;
      let isSetOff = style.textShadow !== 'none' || Number.parseFloat(style.webkitTextStrokeWidth) > 0;
      for (let at: Element | null = node; at && at !== picture; at = at.parentElement) {
        const around = getComputedStyle(at);
        if (around.display === 'none' || around.visibility === 'hidden') opacity = 0;
        opacity *= Number(around.opacity);
        isSetOff ||= around.filter !== 'none';
      }
      const fontPx = Number.parseFloat(style.fontSize);
      const rects = own.flatMap((text) => {
        const range = document.createRange();
        range.selectNodeContents(text);
        return [...range.getClientRects()].filter(({ width }) => width > 0);
      });
      if (opacity < 0.01 || rects.length === 0) return [];
      const whole = boxOf(rects);
      // Lines are higher than letters.
      const air = Math.max(0, (rects[0]?.height ?? 0) - 0.72 * fontPx) / 2;
      const box = { ...whole, y: whole.y + air, h: Math.max(1, whole.h - 2 * air) };
      let isCut = false;
      let isShortened = style.textOverflow === 'ellipsis' && node.scrollWidth > node.clientWidth + 1;
      for (let at: Element | null = node; at && at !== picture.parentElement; at = at.parentElement) {
        const { overflowX, overflowY, webkitLineClamp } = getComputedStyle(at);
        const edge = at.getBoundingClientRect();
        if (webkitLineClamp !== 'none' && at.scrollHeight > at.clientHeight + fontPx / 2) isShortened = true;
        const isWider = box.x < edge.left - 1.5 || box.x + box.w > edge.right + 1.5;
        const isHigher = box.y < edge.top - 0.2 * fontPx || box.y + box.h > edge.bottom + 0.2 * fontPx;
        if ((overflowX !== 'visible' && isWider) || (overflowY !== 'visible' && isHigher)) isCut = true;
      }
      const isOutside =
        box.x < -2 || box.y < -2 || box.x + box.w > clientWidth + 2 || box.y + box.h > clientHeight + 2;
      return [
        {
          id: holder.dataset.el ?? '',
          text: own.map(({ data }) => data.trim()).join(' '),
          box,
          fontPx,
          weight: Number(style.fontWeight),
          isCut: isCut && !isShortened,
          isShortened,
          isOutside,
          isSetOff,
          opacity,
        },
      ];
    });
  });

/** What flashes or is on its way is taken for what it will be. */
export const endMovement = (frame: Frame): Promise<void> =>
  frame.evaluate(() => {
    for (const animation of document.getAnimations()) {
      const { endTime } = animation.effect?.getComputedTiming() ?? {};
      if (Number.isFinite(endTime)) animation.finish();
    }
  });

/** Takes all letters away, and nothing else; called again with false they are back. */
export const hideLetters = (frame: Frame, hide: boolean): Promise<void> =>
  frame.evaluate((isHidden) => {
    document.getElementById('no-letters')?.remove();
    for (const node of document.querySelectorAll('[data-letters-only]'))
      node.removeAttribute('data-letters-only');
    if (!isHidden) return;
    for (const node of document.querySelectorAll('.custom-overlay *'))
      if (getComputedStyle(node).backgroundClip.includes('text')) node.setAttribute('data-letters-only', '');
    const sheet = document.createElement('style');
    sheet.id = 'no-letters';
    sheet.textContent = `.custom-overlay :not(svg, svg *) { color: transparent !important; transition: none !important;
      -webkit-text-fill-color: transparent !important; -webkit-text-stroke-color: transparent !important;
      text-shadow: none !important } [data-letters-only] { background: none !important }`;
    document.head.append(sheet);
  }, hide);
