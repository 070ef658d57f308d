// Which graphics stand on the program page, and where.
import type { Page } from 'playwright-core';
import type { Rect } from '#common/lib/rects.ts';

export interface Graphic {
  readonly key: string;
  /** Around all its elements. */
  readonly area: Rect;
  readonly isSeen: boolean;
  /** For which one it makes room; absent for none. */
  readonly coveredBy?: string | undefined;
}

/** The lowest first. `within`: selector of the picture that they stand in. */
export const graphicsOn = (page: Page, within: string): Promise<readonly Graphic[]> =>
  page.evaluate(readGraphics, within);

/** Runs in the page, so it uses only what it declares itself. */
function readGraphics(within: string): readonly Graphic[] {
  return [...document.querySelectorAll<HTMLElement>(`${within} .layout-root`)].flatMap((root) => {
    const { overlay: key = '', covered, coveredBy } = root.dataset;
    const rects = [...root.querySelectorAll('*')]
      .map((element) => element.getBoundingClientRect())
      .filter(({ width, height }) => width > 0 && height > 0);
    if (rects.length === 0) return [];
    const [x, y] = [Math.min(...rects.map(({ left }) => left)), Math.min(...rects.map(({ top }) => top))];
    const w = Math.max(...rects.map(({ right }) => right)) - x;
    const h = Math.max(...rects.map(({ bottom }) => bottom)) - y;
    const isCovered = covered !== undefined;
    return {
      key,
      area: { x, y, w, h },
      isSeen: !isCovered && root.checkVisibility({ opacityProperty: true }),
      ...(isCovered && { coveredBy }),
    };
  });
}
