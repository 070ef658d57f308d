import type { GraphicDoc } from '#common/document/format/document.ts';
import type { TextVars } from '#common/lib/translateType.ts';
import type { Selection } from './elements.ts';

/** The key of a text, and what it names. */
export interface Refusal {
  readonly refused: string;
  readonly vars?: TextVars;
}

/** The very same graphic when nothing changed. */
export type Edited =
  | GraphicDoc
  /** With what is selected afterwards. `note`: the key of a text that says what went otherwise than wanted. */
  | { readonly doc: GraphicDoc; readonly selection: Selection; readonly note?: string }
  | Refusal;

/** An operation on a graphic. It holds no state, and knows neither the page nor the service. */
export type Edit = (doc: GraphicDoc, selection: Selection) => Edited;
