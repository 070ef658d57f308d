// What the toolbar shows of the selected element, and the essentials in "All settings": a table for each family of
// elements.
import type { ComponentType } from 'react';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import type { Translate } from '#common/lib/translateType.ts';
import type { IconName } from '../../core/ui/icons.ts';
import type { FontOption } from '../brand/useFonts.ts';
import type { SelectionKind } from '../doc/selectionKind.ts';
import type { BuilderController } from '../graphic/builder.ts';
import type { BrandKit } from '../look/brandKit.ts';
import type { PanelId } from '../state/panels.ts';
import { generalItems } from './generalItems.ts';
import { carItems } from './items/carItems.ts';
import { chartItems } from './items/chartItems.ts';
import { flagItems } from './items/flagItems.ts';
import { listItems } from './items/listItems.ts';
import { mediaItems } from './items/mediaItems.ts';
import { stackItems } from './items/stackItems.ts';
import { textItems } from './items/textItems.ts';
import { tickerItems } from './items/tickerItems.ts';
import { vectorItems } from './items/vectorItems.ts';
import { ruleItems } from './ruleItems.ts';

export interface ToolbarContext {
  readonly builder: BuilderController;
  readonly draft: GraphicDoc;
  readonly kind: SelectionKind;
  readonly element: GraphicElement | undefined;
  readonly inRow: boolean;
  readonly look: BrandKit;
  readonly fonts: readonly FontOption[];
  readonly t: Translate;
}

export interface ToolbarItem {
  /** Also what is read out while only the icon shows. */
  readonly label: string;
  readonly icon?: IconName;
  /** A colour in place of the icon. */
  readonly swatch?: string;
  readonly hasWords?: true;
  readonly pressed?: boolean;
  /** The label is what is chosen now: it always takes the whole room of its entry. "list": out of a long list. */
  readonly value?: 'plain' | 'list';
  /** In place of the key: a number, the chip of a live value. */
  readonly Field?: ComponentType;
  /** What a press does; without it the press opens `panel`. */
  readonly run?: () => void;
  /** Beside the key. It reads what it changes from `useBuilder`. */
  readonly panel?: () => Promise<ComponentType>;
  /** The studio's panel that `run` opens. */
  readonly opens?: PanelId;
}

/** Null: it means nothing for this element, and the next table is asked. */
export type MakeItem = (at: ToolbarContext) => ToolbarItem | null;
export type ToolbarItems = { readonly [id: string]: MakeItem | undefined };

const toolbarItems: readonly ToolbarItems[] = [
  ...[generalItems, ruleItems, stackItems],
  ...[textItems, listItems, mediaItems, carItems, vectorItems, chartItems, tickerItems, flagItems],
];

/** The first table that answers wins. */
export function toolbarItem(id: string, at: ToolbarContext): ToolbarItem | null {
  for (const table of toolbarItems) {
    const item = table[id]?.(at);
    if (item) return item;
  }
  return null;
}
