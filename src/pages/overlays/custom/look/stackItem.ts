import type { CSSProperties } from 'react';
import type { GraphicElement, StackElement, StackItem } from '#common/document/format/elements.ts';

/** What a stack tells its children; it goes along when they are copied, and never into a document. */
export interface StackPlace {
  readonly direction: 'row' | 'column';
  readonly align: NonNullable<StackElement['align']>;
  readonly item: StackItem;
}

const place = Symbol('place in a stack');

export function inStack<E extends GraphicElement>(
  el: E,
  direction: 'row' | 'column',
  align: StackPlace['align'],
): E {
  return { ...el, [place]: { direction, align, item: el.item ?? {} } satisfies StackPlace };
}

/** Null for an element that isn't a stack's child. */
export function stackItemOf(el: GraphicElement): StackPlace | null {
  return (el as { [place]?: StackPlace })[place] ?? null;
}

export const flexAlign = {
  start: 'flex-start',
  center: 'center',
  end: 'flex-end',
  stretch: 'stretch',
} as const;

/** The size of a stack's child, which has no place of its own; undefined for other elements. */
export function stackItemStyle(el: GraphicElement): CSSProperties | undefined {
  const stack = stackItemOf(el);
  if (!stack) return undefined;
  const { direction, align, item } = stack;
  const { w, h } = el.frame;
  const isRow = direction === 'row';
  const hugs = item.hug ?? (el.type === 'text' || el.type === 'dataText');
  const stretches = (item.alignSelf ?? align) === 'stretch';
  const main = hugs ? 'auto' : isRow ? w : h;
  const cross = stretches ? 'auto' : isRow ? h : w;
  return {
    position: 'relative',
    flexGrow: item.grow ? 1 : 0,
    flexShrink: item.shrink === false ? 0 : 1,
    flexBasis: main,
    ...(isRow ? { width: main, height: cross, minWidth: 0 } : { width: cross, height: main, minHeight: 0 }),
    ...(item.alignSelf && { alignSelf: flexAlign[item.alignSelf] }),
  };
}
