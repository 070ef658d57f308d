// What a graphic shows of a component: a group whose layers follow one version of it.
import type {
  ComponentLink,
  ComponentSpec,
  ElementGroup,
  GraphicDoc,
} from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { componentGroupOf } from '#common/document/groups/components.ts';
import { inGroup } from '../../doc/copiedGroups.ts';
import type { Refusal } from '../../doc/edit.ts';
import { changeHeld } from '../../doc/elements.ts';
import { groupMembers } from '../../doc/groups.ts';
import { newId } from '../../doc/newId.ts';
import { boundsOf, movedBy } from '../../doc/place/keptIn.ts';
import { scaledInside } from '../../doc/scale.ts';
import { subsetOf, withNeeds } from '../../doc/subset.ts';
import type { SavedTemplate } from '../../graphic/myTemplates.ts';
import { withOption } from './options.ts';
import { withProperties } from './properties.ts';

export const refused = (code: string): Refusal => ({ refused: `control.studio.component.error.${code}` });

export type Choice = Pick<ComponentLink, 'variant' | 'props'>;

export interface Instance {
  /** With the pictures and popups that the layers need. */
  readonly doc: GraphicDoc;
  /** By the slot in the component, in the order of the version. */
  readonly layers: ReadonlyMap<string, GraphicElement>;
  /** Of the version's size. */
  readonly scale: number;
}

/** The layers of a version as the group shows them while nobody has changed anything there. */
export function instanceOf(
  doc: GraphicDoc,
  group: ElementGroup,
  record: SavedTemplate,
  spec: ComponentSpec | undefined,
  choice: Choice,
): Instance | Refusal {
  const version = componentGroupOf(record);
  if (!version || group.component?.sourceId !== version.component.sourceId) return refused('sourceMissing');
  if (version.repeaterId !== undefined && group.repeaterId === undefined) return refused('needsRow');
  const subset = subsetOf(record.def, groupMembers(record.def, version));
  if (subset.isBroken) return refused('broken');
  const now = layersBySlot(doc, group);
  const place = placeOf(subset.elements, now);
  if (!place) return refused('size');
  const { scale, x, y } = place;
  const merged = withNeeds(doc, subset);
  const scaled = movedBy(scaledInside(merged.elements, { x: scale, y: scale, text: scale }), x, y);
  const layers = new Map(
    scaled.map((element) => {
      const chosen = withOption(element, element.id, spec, choice.variant, scale);
      const set = withProperties(chosen, element.id, spec, choice.props);
      return [element.id, inGroup(named(set, now.get(element.id)), version.id, group.id)];
    }),
  );
  return { doc: merged.doc, layers, scale };
}

/** What the graphic has in each slot of the component. */
export function layersBySlot(doc: GraphicDoc, group: ElementGroup): ReadonlyMap<string, GraphicElement> {
  const members = new Map(groupMembers(doc, group).map((element) => [element.id, element]));
  return new Map(
    group.component?.slots.flatMap(({ slotId, elementId }) => {
      const element = members.get(elementId);
      return element ? [[slotId, element] as const] : [];
    }),
  );
}

const scaleLimits = [0.1, 10] as const;

/**
 * How large the group shows the version, and where. Most of its layers tell the size: one that has grown with its words, or
 * was made larger in the component, doesn't change that of all. The largest one tells the place.
 */
function placeOf(version: readonly GraphicElement[], now: ReadonlyMap<string, GraphicElement>) {
  const pairs = version.flatMap((element) => {
    const shown = now.get(element.id);
    return shown ? [{ from: element.frame, to: shown.frame }] : [];
  });
  const [from, to] = [boundsOf(version), boundsOf([...now.values()])];
  if (!from || !to) return null;
  if (pairs.length === 0) pairs.push({ from, to });
  const scales = pairs.map((pair) => Math.min(pair.to.w / pair.from.w, pair.to.h / pair.from.h));
  const scale = scales.sort((a, b) => a - b)[Math.floor((scales.length - 1) / 2)] ?? 1;
  if (!(scale >= scaleLimits[0] && scale <= scaleLimits[1])) return null;
  const largest = pairs.reduce((a, b) => (b.from.w * b.from.h > a.from.w * a.from.h ? b : a));
  return {
    scale,
    x: largest.to.x - Math.round(largest.from.x * scale),
    y: largest.to.y - Math.round(largest.from.y * scale),
  };
}

/** With the ids that the graphic has for it, also deep inside: its quick settings go by them. */
function named(element: GraphicElement, now: GraphicElement | undefined): GraphicElement {
  const known = now?.type === element.type ? now : undefined;
  const held: GraphicElement[] = [];
  if (known)
    changeHeld(known, (child) => {
      held.push(child);
      return child;
    });
  let index = 0;
  const filled = changeHeld(element, (child) => {
    const match = held[index];
    index += 1;
    return named(child, match);
  });
  return { ...filled, id: now?.id ?? newId(element.type) };
}
