// What publishing a graphic changes for viewers, as short sentences.
import equal from 'fast-deep-equal';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import type { MotionSpec } from '#common/document/format/motion.ts';
import type { Point } from '#common/document/format/style.ts';
import { migrateGraphicDoc } from '#common/document/migrateGraphicDoc.ts';
import { oncePer } from '#common/lib/oncePer.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { movedBy } from '../../doc/place/keptIn.ts';
import { drawnOf } from '../../graphic/isSameDesign.ts';
import { layerName } from '../../values/useElementName.ts';
import type { ChangeLine } from '../model.ts';

/** `published`: what viewers have. */
export function graphicChanges(
  published: GraphicDoc | undefined,
  draft: GraphicDoc,
  t: Translate,
): readonly ChangeLine[] {
  // With nothing published there is nothing to compare, so one line stands for the whole graphic.
  if (!published) return [{ id: 'doc:new', text: t('control.publish.chg.new', { name: draft.name }) }];
  const after = readable(draft);
  const last = readable(published);
  const way = wayOfAll(last, after);
  // Where all layers went the same way, the old ones are moved along first. The comparison by
  // layer then finds no difference in place: with both layers going from x 0 to x 5 there is one
  // "docPlace" and no "moved", while a new name or size still shows.
  const before = way ? { ...last, elements: movedBy(last.elements, way.x, way.y) } : last;
  const old = new Map(before.elements.map((element) => [element.id, element]));
  const now = new Set(after.elements.map(({ id }) => id));
  const layer = (element: GraphicElement, kind: 'added' | 'removed'): ChangeLine => ({
    id: `${element.id}:${kind}`,
    group: `layer:${element.id}`,
    text: t(`control.publish.chg.${kind}`, { name: layerName(element, t) }),
  });
  // Only layers that both sides have, in the order of the given side. Adding or removing one is
  // thus no change of order: a, b against b, c compares [b] with [b].
  const idsOfBoth = ({ elements }: GraphicDoc) =>
    elements.flatMap(({ id }) => (old.has(id) && now.has(id) ? [id] : []));
  // A changed anchor already gives "doc:place" through `docChanges`. Asking that the anchors are
  // equal keeps that id and sentence from coming twice.
  return [
    ...(way && equal(last.anchor, after.anchor) ? [{ id: 'doc:place', text: t(placeKey) }] : []),
    ...docChanges(before, after, t),
    ...after.elements.flatMap((element) => {
      const known = old.get(element.id);
      return known ? layerChanges(known, element, t) : [layer(element, 'added')];
    }),
    ...before.elements.filter(({ id }) => !now.has(id)).map((element) => layer(element, 'removed')),
    ...(equal(idsOfBoth(before), idsOfBoth(after))
      ? []
      : [{ id: 'doc:order', text: t('control.publish.chg.order') }]),
  ];
}

/** Which way all of its layers have moved together: that is one change, however many they are. */
function wayOfAll(before: GraphicDoc, after: GraphicDoc): Point | null {
  const old = new Map(before.elements.map(({ id, frame }) => [id, frame]));
  // A layer that is new in the draft has no former place and is passed over, so adding one doesn't
  // hide that the others moved together.
  const ways = after.elements.flatMap(({ id, frame }) => {
    const from = old.get(id);
    return from ? [{ x: frame.x - from.x, y: frame.y - from.y }] : [];
  });
  const [first] = ways;
  // A single shared layer is left to its own "moved" line. `first` is undefined where the two have
  // no layer in common.
  const isOne = first && ways.length > 1 && ways.every((way) => equal(way, first));
  return isOne && (first.x !== 0 || first.y !== 0) ? first : null;
}

/** In the present format. What viewers have is asked for with every change. */
const readable = oncePer((doc: GraphicDoc) => drawnOf(migrateGraphicDoc(doc) as GraphicDoc));

/** Every save changes them; `name` has a sentence of its own. */
const bookkeeping = ['id', 'slug', 'schemaVersion', 'createdAt', 'updatedAt', 'name', 'elements'] as const;

const placeKey = 'control.publish.chg.docPlace';
/**
 * Each row makes at most one line, however many of its members changed. Its first part becomes the
 * id, such as "doc:size".
 */
const docKinds: readonly (readonly [kind: string, key: string, members: readonly string[]])[] = [
  ['size', 'control.publish.chg.docSize', ['box']],
  ['place', placeKey, ['anchor']],
  ['motion', 'control.publish.chg.docMotion', ['stagger', 'motion']],
  ['images', 'control.publish.chg.docImages', ['assets']],
];

/**
 * `before` may already have its layers moved. That has no effect here, as `elements` is among the
 * members passed over.
 */
function docChanges(before: GraphicDoc, after: GraphicDoc, t: Translate): readonly ChangeLine[] {
  const changed = new Set(changedMembers(before, after));
  const named = docKinds.filter(([, , members]) => members.some((member) => changed.has(member)));
  // Whatever is in neither list counts as "other". A member added to the format later is thus
  // reported in general words until it gets a row.
  const known = new Set<string>([...bookkeeping, ...docKinds.flatMap(([, , members]) => members)]);
  const hasOther = [...changed].some((member) => !known.has(member));
  return [
    ...(changed.has('name')
      ? [{ id: 'doc:name', text: t('control.publish.chg.docName', { name: after.name }) }]
      : []),
    ...named.map(([kind, key]) => ({ id: `doc:${kind}`, text: t(key) })),
    ...(hasOther ? [{ id: 'doc:other', text: t('control.publish.chg.docOther') }] : []),
  ];
}

/** By member what has changed, where that isn't seen from its name. */
const memberKinds: Readonly<Record<string, 'text' | 'data' | undefined>> = {
  text: 'text',
  versions: 'text',
  prefix: 'text',
  suffix: 'text',
  items: 'text',
  binding: 'data',
  car: 'data',
  format: 'data',
  fallback: 'data',
  range: 'data',
};
/**
 * Members that `layerChanges` handles one by one, or that make no sentence. They must be kept from
 * `kindOf`, which would call them "other" or "rows" and add a second line.
 */
const ownSteps: ReadonlySet<string> = new Set([
  ...['id', 'name', 'frame', 'style', 'enter', 'exit', 'emphasis', 'visible', 'locked'],
]);
const colourMembers: ReadonlySet<string> = new Set([
  ...['color', 'background', 'borderColor', 'colorRaw', 'backgroundRaw', 'borderColorRaw'],
  ...['colorStyle', 'borderColorStyle', 'fill', 'textGradient', 'borderGradient'],
]);

function layerChanges(before: GraphicElement, after: GraphicElement, t: Translate): readonly ChangeLine[] {
  if (equal(before, after)) return [];
  const name = layerName(after, t);
  const lines: ChangeLine[] = [];
  // The kind makes the id, so it must be used once per layer. The name is that of the draft: a
  // renamed layer goes by its new name in every line.
  const say = (kind: string, key: string, vars: Record<string, string | number> = {}) =>
    lines.push({
      id: `${after.id}:${kind}`,
      group: `layer:${after.id}`,
      text: t(`control.publish.chg.${key}`, { name, ...vars }),
    });

  const changed = new Set(changedMembers(before, after));
  if (changed.has('name')) say('name', 'renamed');
  if (changed.has('frame')) {
    // A new size outweighs a new place: x from 0 to 5 together with h from 20 to 5 says only
    // "resized".
    const isResized = before.frame.w !== after.frame.w || before.frame.h !== after.frame.h;
    say('frame', isResized ? 'resized' : 'moved');
  }
  // A set, so that a changed text and prefix make one "text" line and not two.
  const kinds = new Set(
    [...changed].filter((member) => !ownSteps.has(member)).map((member) => kindOf(after, member)),
  );
  for (const kind of ['text', 'data', 'image'] as const) if (kinds.has(kind)) say(kind, kind);

  if (changed.has('style')) sayStyle(before, after, say);
  for (const side of ['enter', 'exit'] as const) {
    if (!changed.has(side)) continue;
    // An absent motion reads as "none". Where both words are the same, something else in the
    // motion differs, such as its duration, and the sentence for fine tuning is used.
    const [from, to] = [motionWord(before[side], t), motionWord(after[side], t)];
    if (from === to) say(side, `${side}Tune`);
    else say(side, side, { from, to });
  }
  if (changed.has('emphasis')) say('emphasis', 'emphasis');
  if (changed.has('visible')) say('show', 'show');
  if (kinds.has('rows')) say('rows', 'rows');
  // A layer that differs but has no line yet gets the general sentence, so it can't go
  // unmentioned. The exception is a change of `locked` alone.
  if (kinds.has('other') || (lines.length === 0 && !isLockedOnly(changed))) say('other', 'other');
  return lines;
}

/** Only editors ask whether an element is locked. */
function isLockedOnly(changed: ReadonlySet<string>): boolean {
  return changed.size === 1 && changed.has('locked');
}

/**
 * The source counts as the picture only on an image. `memberKinds` comes before the type, so
 * `items` is "text" on a repeater too, and just its remaining members are "rows".
 */
function kindOf({ type }: GraphicElement, member: string): 'text' | 'data' | 'image' | 'rows' | 'other' {
  if (type === 'image' && member === 'source') return 'image';
  return memberKinds[member] ?? (type === 'repeater' ? 'rows' : 'other');
}

function sayStyle(
  { style: before = {} }: GraphicElement,
  { style: after = {} }: GraphicElement,
  say: (kind: string, key: string, vars?: Record<string, string | number>) => void,
): void {
  const changed = new Set(changedMembers(before, after));
  const [from, to] = [before.fontSize, after.fontSize];
  // Up or down can be told only where both sides have a size. If one has none, `fontSize` stays in
  // the set and falls under "style" below.
  if (from !== undefined && to !== undefined && from !== to) {
    say('size', to > from ? 'sizeUp' : 'sizeDown', { from, to });
    // Taken out once told, or going from 20 to 24 would give a "style" line as well.
    changed.delete('fontSize');
  }
  // Both lines may come: a new fill and a new radius give "colour" and "style".
  if ([...changed].some((member) => colourMembers.has(member))) say('colour', 'colour');
  if ([...changed].some((member) => !colourMembers.has(member))) say('style', 'style');
}

function motionWord(motion: MotionSpec | undefined, t: Translate): string {
  return t(`control.publish.motion.${motion?.kind ?? 'none'}`);
}

/** An absent member is the same as one without a value. */
function changedMembers(before: object, after: object): readonly string[] {
  const [a, b] = [before, after] as Record<string, unknown>[];
  // The members of both sides are joined, so one that was taken away is found too. Null and
  // undefined are the same here, but 0, "" and false differ from an absent member.
  return [...new Set([...Object.keys(before), ...Object.keys(after)])].filter(
    (member) => !equal(a?.[member] ?? null, b?.[member] ?? null),
  );
}
