// A choice of one's own: the graphic is changed as the new option shall show it, and what has changed is the difference
// between its options.
import equal from 'fast-deep-equal';
import type { ControlOption, GraphicDoc, QuickControl } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { controlLimits } from '#common/document/format/limits.ts';
import { colourOf, fillOf } from '#common/document/format/paints.ts';
import type { StyleSpec } from '#common/document/format/style.ts';
import type { Edit } from '../../doc/edit.ts';
import { walkElements } from '../../doc/walk.ts';
import { createStore } from '../../state/store.ts';
import { setControls } from './manage.ts';
import type { Setting } from './settingEdits.ts';

interface NewOption {
  /** As it was when somebody began. */
  readonly before: GraphicDoc;
  /** The choice that gets another option; a new one without it. */
  readonly controlId?: string;
  /** The option that is changed; without it another one is made. */
  readonly optionId?: string;
}

/** It stays while other panels are open: there the graphic is changed. */
export const newOption = createStore<NewOption | null>(null);

type Fields = Readonly<Record<string, unknown>>;
type SetFields = ControlOption['patches'][number]['set'];

/** What counts where a style says nothing: an option has to say it, or the other's would stay. */
const atRest: Fields = {
  fill: { kind: 'solid', color: { raw: 'transparent' } },
  align: 'left',
  opacity: 1,
  radius: 0,
  borderWidth: 0,
  letterSpacing: 0,
  boxShadow: [],
};

/** With each colour in one field. */
function plainStyle(style: StyleSpec = {}): Fields {
  const { color, colorRaw, borderColor, borderColorRaw, background, backgroundRaw, ...rest } = style;
  return {
    ...rest,
    colorStyle: colourOf(style, 'text'),
    borderColorStyle: colourOf(style, 'border'),
    fill: fillOf(style),
  };
}

function lookOf(element: GraphicElement): Fields {
  return {
    off: element.off === true,
    frame: element.frame,
    ...(element.type === 'text' && { text: element.text }),
    ...(element.type === 'dataText' && { format: element.format }),
    ...(element.type === 'repeater' && { rowCount: element.rowCount }),
  };
}

const differing = (one: Fields, other: Fields) =>
  [...new Set([...Object.keys(one), ...Object.keys(other)])].filter((key) => !equal(one[key], other[key]));

/** Only what both sides can say. */
function sides(one: Fields, other: Fields, usual: Fields = {}): readonly [Fields, Fields] {
  const pairs = differing(one, other).flatMap((key) => {
    const [a, b] = [one[key] ?? usual[key], other[key] ?? usual[key]];
    return a === undefined || b === undefined ? [] : [[key, a, b] as const];
  });
  return [
    Object.fromEntries(pairs.map(([key, a]) => [key, a])),
    Object.fromEntries(pairs.map(([key, , b]) => [key, b])),
  ];
}

interface Difference {
  readonly elementId: string;
  readonly before: SetFields;
  readonly now: SetFields;
}

function differences(before: GraphicDoc, now: GraphicDoc): readonly Difference[] {
  const old = new Map(walkElements(before).map(({ element }) => [element.id, element]));
  return walkElements(now).flatMap(({ element }) => {
    const was = old.get(element.id);
    if (!was || was === element) return [];
    const [a, b] = sides(lookOf(was), lookOf(element));
    const [styleA, styleB] = sides(plainStyle(was.style), plainStyle(element.style), atRest);
    const hasStyle = Object.keys(styleA).length > 0;
    if (!hasStyle && Object.keys(a).length === 0) return [];
    const withStyle = (set: Fields, style: Fields): SetFields => ({ ...set, ...(hasStyle && { style }) });
    return [{ elementId: element.id, before: withStyle(a, styleA), now: withStyle(b, styleB) }];
  });
}

type Patches = ControlOption['patches'];

/** What the option says already counts more than `usual`. */
function filled(patches: Patches, usual: Patches): Patches {
  const ids = new Set([...patches, ...usual].map(({ elementId }) => elementId));
  const setOf = (list: Patches, id: string) => list.find(({ elementId }) => elementId === id)?.set ?? {};
  return [...ids].map((elementId) => {
    const [own, other] = [setOf(patches, elementId), setOf(usual, elementId)];
    const style = { ...(other.style as Fields), ...(own.style as Fields) };
    return {
      elementId,
      set: { ...other, ...own, ...(Object.keys(style).length > 0 && { style }) },
    };
  });
}

interface Words {
  readonly label: string;
  readonly option: (n: number) => string;
}

/** The option that shows the graphic as it is now; refused while nothing has changed that it could say. */
export const keepOption =
  ({ before, controlId, optionId }: NewOption, words: Words): Edit =>
  (doc, selection) => {
    const found = differences(before, doc);
    if (found.length === 0) return { refused: 'control.studio.quick.own.nothing' };
    const was: Patches = found.map(({ elementId, before: set }) => ({ elementId, set }));
    const now: Patches = found.map(({ elementId, now: set }) => ({ elementId, set }));
    // Its options as they were: those that place a layer have followed it since.
    const known = before.controls?.find(
      (control): control is Setting<'choice'> => control.id === controlId && control.kind === 'choice',
    );
    const options = known?.options ?? [{ id: 'option-1', label: words.option(1), patches: was }];
    const changed = options.find(({ id }) => id === optionId);
    const shown = changed ?? options.find(({ id }) => id === known?.value) ?? options[0];
    const id = changed?.id ?? freshId('option', new Set(options.map((option) => option.id)));
    const label = changed?.label ?? words.option(options.length + 1);
    const kept = { id, label, patches: filled(now, shown?.patches ?? []) };
    const next = {
      kind: 'choice' as const,
      options: [
        ...options.map((option) =>
          option === changed ? kept : { ...option, patches: filled(option.patches, was) },
        ),
        ...(changed ? [] : [kept]),
      ],
      value: id,
    };
    if (next.options.some(({ patches }) => patches.length > controlLimits.targets))
      return { refused: 'control.studio.quick.own.tooMuch' };
    return setControls((controls) => {
      // It may have been taken out since somebody began.
      if (known && controls.some((one) => one.id === known.id))
        return controls.map((one) => (one.id === known.id ? ({ ...one, ...next } as QuickControl) : one));
      const taken = new Set(controls.map((control) => control.id));
      return [...controls, { id: freshId('choice', taken), label: words.label, ...next }];
    })(doc, selection);
  };

function freshId(kind: string, taken: ReadonlySet<string>): string {
  let number = 1;
  while (taken.has(`${kind}-${number}`)) number += 1;
  return `${kind}-${number}`;
}
