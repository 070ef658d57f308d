// Panels below texts that stand on the race picture.
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement, PanelElement } from '#common/document/format/elements.ts';
import type { Frame, Size } from '#common/document/format/style.ts';
import type { ThemeColourKey } from '#common/domain/themes/colours.ts';
import { clamp } from '#common/lib/clamp.ts';
import { mapSame } from '#common/lib/mapSame.ts';
import { patched } from '#common/lib/patched.ts';
import { union } from '#common/lib/rects.ts';
import { changeHeld, withElements } from '../../doc/elements.ts';
import { newId } from '../../doc/newId.ts';
import { type AnyText, isText } from '../../doc/place/textRoles.ts';
import type { TextRuler } from '../../doc/place/textRuler.ts';
import { rowBox } from '../../doc/siblings.ts';
import { textsOnRace } from '../onRace.ts';
import type { Backing, BackingOf } from './backing.ts';
import { withShadow } from './textShadow.ts';

/** Of the texts that get one, by their ids. */
type Backs = ReadonlyMap<string, Backing>;
type Siblings = readonly GraphicElement[];

/** One panel for texts that stand together. In a stack, which has no room behind its layers, texts get a shadow. */
export function placePanelsBehind(
  doc: GraphicDoc,
  ids: readonly string[],
  { backingOf, ...how }: Omit<Panels, 'backs' | 'box'> & { readonly backingOf: BackingOf },
): GraphicDoc {
  // Ids that `textsOnRace` doesn't return get neither panel nor shadow. The colours are settled
  // here, before anything changes.
  const free = textsOnRace(doc).filter(({ element }) => ids.includes(element.id));
  const backs: Backs = new Map(free.map(({ element }) => [element.id, backingOf(element)]));
  const inHeld = (element: GraphicElement): GraphicElement => {
    // The stack's wanted children get their shadow here, and the others are searched further for
    // stacks and rows within them.
    if (element.type === 'stack') {
      return changeHeld(element, (child) => {
        const back = backs.get(child.id);
        return back ? withShadow(child, back.shadow) : inHeld(child);
      });
    }
    // An element without a row box holds nothing more to look into and stays as it is.
    const box = rowBox(element);
    if (!box || !('row' in element)) return element;
    // Inner elements are done first, then the row gets its own panels, kept within the row's box
    // rather than the graphic's.
    return patched(element, { row: withPanels(mapSame(element.row, inHeld), { ...how, backs, box }) });
  };
  const elements = mapSame(doc.elements, inHeld);
  // `withPanels` looks at the texts directly in the list it is given, so those in rows, handled
  // above, don't get a second panel.
  return withElements(doc, withPanels(elements, { ...how, backs, box: doc.box }));
}

interface Panels {
  readonly backs: Backs;
  readonly radius: number;
  readonly texts: TextRuler;
  readonly box: Size;
}

function withPanels(elements: Siblings, { backs, radius, box, texts: ruler }: Panels): Siblings {
  const groups = groupTextsForPanels(elements, backs);
  if (groups.length === 0) return elements;
  const panels = new Map(
    groups.map((texts) => {
      // A group isn't in drawing order, as the text added last stands first in it. So its earliest
      // member is looked up in the list, and the panel goes right before that one, below all texts
      // of the group.
      const lowest = elements.find((element) => texts.some(({ id }) => id === element.id));
      // Grouping requires the same panel colour, so the first text speaks for all.
      const background = backs.get(texts[0]?.id ?? '')?.panel ?? 'panel';
      return [lowest, panelForTexts(texts, { background, radius, box, ruler })] as const;
    }),
  );
  return elements.flatMap((element) => {
    // The keys are the element objects themselves, so the list mustn't be copied between building
    // the map and this lookup.
    const panel = panels.get(element);
    return panel ? [panel, element] : [element];
  });
}

/** Texts that near to each other get one panel, px. */
const TOGETHER = 24;

/** Those that show at the same time, and stand near each other, directly or by way of others. */
function groupTextsForPanels(elements: Siblings, backs: Backs): readonly (readonly AnyText[])[] {
  const texts = elements.filter(isText).filter(({ id }) => backs.has(id));
  return texts.reduce<readonly (readonly AnyText[])[]>((groups, text) => {
    // Neighbours with different panel colours or different conditions stay apart, however near
    // they are.
    const belongs = (other: AnyText) =>
      backs.get(other.id)?.panel === backs.get(text.id)?.panel &&
      showsWhen(other) === showsWhen(text) &&
      isNear(other.frame, text.frame);
    // A text may link groups that were separate so far. With texts at 0 to 40 and 100 to 140 down,
    // one at 60 to 80 is 20 px from both, and all three end up in one group.
    const joined = groups.filter((group) => group.some(belongs));
    return [...groups.filter((group) => !joined.includes(group)), [text, ...joined.flat()]];
  }, []);
}

/**
 * Conditions are compared as written: the same ones with their keys in another order count as
 * different, which merely costs an extra panel. No condition counts as null.
 */
const showsWhen = ({ visible }: GraphicElement) => JSON.stringify(visible ?? null);

function isNear(a: Frame, b: Frame): boolean {
  // The gap has to be under 24 px both across and down; exactly 24 is too far. Overlapping frames
  // are near as well.
  return (
    a.x < b.x + b.w + TOGETHER &&
    b.x < a.x + a.w + TOGETHER &&
    a.y < b.y + b.h + TOGETHER &&
    b.y < a.y + a.h + TOGETHER
  );
}

interface PanelSpec {
  readonly background: ThemeColourKey;
  readonly radius: number;
  readonly ruler: TextRuler;
  readonly box: Size;
}

/** Around all of them with some room, within the box. It comes and goes with them. */
function panelForTexts(
  texts: readonly AnyText[],
  { background, radius, box, ruler }: PanelSpec,
): PanelElement {
  // The largest text sets the room for all. At 20 px the limits lift 9 and 5 to 10 and 6; at 80 px
  // they cut 36 and 20 to 28 and 16.
  const size = Math.max(...texts.map((text) => ruler.styleOf(text).fontSize));
  const aside = clamp(Math.round(size * 0.45), 10, 28);
  const above = clamp(Math.round(size * 0.25), 6, 16);
  const around = texts.map(({ frame }) => frame).reduce((all, frame) => union(all, frame));
  const x = Math.max(0, around.x - aside);
  const y = Math.max(0, around.y - above);
  // The right and lower edges are found first and the start taken off after, so a panel cut at the
  // left doesn't jut out at the right: texts from 4 to 104 with 10 px aside give x 0 and w 114.
  // Neither side falls below 1.
  const frame = {
    x,
    y,
    w: Math.max(1, Math.min(box.w, around.x + around.w + aside) - x),
    h: Math.max(1, Math.min(box.h, around.y + around.h + above) - y),
  };
  // The group shares one condition, so any member's will do.
  const visible = texts[0]?.visible;
  // Both motions come from one text, the first that has either, so that they aren't mixed from
  // two.
  const { enter, exit } = texts.find((text) => text.enter || text.exit) ?? {};
  return {
    id: newId('panel'),
    type: 'panel',
    frame,
    style: { background, radius },
    ...(visible && { visible }),
    ...(enter && { enter }),
    ...(exit && { exit }),
  };
}
