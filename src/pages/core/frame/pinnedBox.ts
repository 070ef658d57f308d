import type { LayoutBox } from '#common/domain/scene/layout.ts';

/** The box of an overlay that must fill the stage: nothing may move or resize it. */
export function pinnedBox({ opacity, bgOpacity, fgOpacity, headerOpacity, hidden }: LayoutBox): LayoutBox {
  const kept = { opacity, bgOpacity, fgOpacity, headerOpacity, hidden };
  return Object.fromEntries(Object.entries(kept).filter(([, value]) => value !== undefined));
}
