import type { Point } from '#common/document/format/style.ts';
import type { Rect } from '#common/lib/rects.ts';
import type { TextRuler } from './textRuler.ts';

export interface Source {
  readonly id: string;
  /** Where its corner lies on the picture. */
  readonly corner: Point;
}

/** Where what comes into a graphic belongs. */
export interface Spot {
  /** Where their middle lies, whatever is there already. */
  readonly at?: Point | null;
  /** What is seen of the graphic: there they belong. */
  readonly view?: Rect | null;
  /** Where the pointer rests on it: as near to that as there is room. */
  readonly pointer?: Point | null;
  /** The graphic that they are copied from: they keep the place that they have in it, where nothing else stands there. */
  readonly from?: Source;
  /** How texts are set here. With it a single text takes its place among the others, in their style. */
  readonly texts?: TextRuler;
  /** A text keeps its own style, whatever stands beside it. One with a ground or a gradient of its own always does. */
  readonly keepsStyle?: boolean;
  /** Never into the row of a list, also while one is edited. */
  readonly besideLists?: boolean;
  /** Nobody has said whose data they show: in the row of a list it is that of the row. */
  readonly followsRow?: boolean;
}
