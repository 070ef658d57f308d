// What tools are made of. Each family of elements has a table of its own; `tools.ts` says where they stand.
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

/** Null: it means nothing for this element. */
export type MakeItem = (at: ToolbarContext) => ToolbarItem | null;
export type ToolbarItems = { readonly [id: string]: MakeItem };
