// How tools of one kind of element are written down.
import type { ComponentType } from 'react';
import type { GraphicElement } from '#common/document/format/elements.ts';
import type { MakeItem, ToolbarContext, ToolbarItem } from '../items.ts';

type Type = GraphicElement['type'];
type ElementOf<T extends Type> = Extract<GraphicElement, { type: T }>;
type More<T extends Type> =
  Partial<ToolbarItem> | ((element: ElementOf<T>, at: ToolbarContext) => Partial<ToolbarItem>);

/** A tool of some types of elements; for all others there is none. Its name is the text of its id. */
export const toolOf =
  <T extends Type>(types: readonly T[], id: string, more: More<T>): MakeItem =>
  (at) => {
    const { element, t } = at;
    if (!element || !types.some((type) => type === element.type)) return null;
    const label = t(`control.studio.toolbar.${id}`);
    return { label, ...(typeof more === 'function' ? more(element as ElementOf<T>, at) : more) };
  };

/** A key with its name, that opens a panel of its own. */
export const opens = (icon: NonNullable<ToolbarItem['icon']>, panel: () => Promise<ComponentType>) =>
  ({ icon, panel, hasWords: true }) as const;
