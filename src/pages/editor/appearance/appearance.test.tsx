/*
 * Mounts the appearance sections around a real builder, works their controls through DOM events
 * and checks what ends up in the document. The first test feeds one new element of each listed
 * type through `handleAll`, which operates what it finds while the test watches the notice store
 * after each step. The other three pin down single behaviours: how a text fits its frame, the tile
 * size of a pattern, and stepping a value that differs between selected elements. Each test
 * creates its own builder and selects elements before mounting, because the sections draw their
 * content from the selection.
 */
import { flushSync } from 'react-dom';
import { beforeEach, expect, test, vi } from 'vitest';
import type { GraphicElement } from '#common/document/format/elements.ts';
import type { ElementType } from '#common/document/format/elementTypes.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { faultOf } from '../doc/check.ts';
import { newElement } from '../doc/newElement.ts';
import { BuilderContext } from '../graphic/builder.ts';
import { createBuilder } from '../graphic/createBuilder.ts';
import { notice } from '../state/notice.ts';
import { AngleSection } from './AngleSection.tsx';
import { CutSection } from './cut/CutSection.tsx';
import { EffectsSection } from './effects/EffectsSection.tsx';
import { LettersSection } from './LettersSection.tsx';
import { LookSection } from './LookSection.tsx';
import { CameraSection, MediaSection } from './media/MediaSection.tsx';
import { OverlayPartsSection } from './parts/OverlaySection.tsx';
import { StackSection } from './stacks/StackSection.tsx';
import { TextFit } from './TextFit.tsx';

// The notice store lives at module level, so a message left by one test would fail the null check
// of the next. Requests get a refusal as their answer, which keeps the tests off the network.
beforeEach(() => {
  vi.stubGlobal('fetch', async () => Response.json({ ok: false, error: 'away' }));
  notice.set(null);
});

/**
 * Carried as the only asset of the documents in the first test, so that `PictureChoice` has a
 * picture to list and not just its upload button.
 */
const picture = {
  id: 'p',
  dataUrl:
    'data:image/png;base64,iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==',
};

/**
 * The sections of one type are mounted together under one builder, so a control in one can change
 * what another shows. Types without an entry are not run.
 */
const sections: Readonly<Partial<Record<ElementType, readonly (() => React.ReactNode)[]>>> = {
  text: [LettersSection, LookSection, AngleSection, CutSection, EffectsSection],
  stack: [StackSection, LookSection],
  driverPhoto: [MediaSection, CutSection],
  cameraFrame: [CameraSection, MediaSection],
  carRender: [MediaSection, EffectsSection],
  leaderboard: [OverlayPartsSection],
};

/** Whatever is set with a press, a choice or a slider, one after the other; what opens thereby, too. */
function* handleAll(host: HTMLElement): Generator<string> {
  // Names of the steps already taken. This is what ends the loop: a step counts once, however
  // often its control is rendered again, and two controls with the same name count as one.
  const done = new Set<string>();
  const nameOf = (control: Element, value = '') => `${control.getAttribute('aria-label')} ${value}`.trim();
  const write = (control: HTMLInputElement | HTMLSelectElement, value: string) => {
    // React remembers the last value set on an input instance and ignores an event that brings no
    // difference. Going through the setter of the prototype bypasses that memory, so `onChange`
    // fires.
    Object.getOwnPropertyDescriptor(Object.getPrototypeOf(control), 'value')?.set?.call(control, value);
    // React listens for `change` on a select but for `input` on a slider. A slider then gets
    // `change` as well, as a browser sends it when the drag ends.
    control.dispatchEvent(new Event(control.matches('select') ? 'change' : 'input', { bubbles: true }));
    if (control.matches('input')) control.dispatchEvent(new Event('change', { bubbles: true }));
  };
  // Queried anew before each step, since the step before may have opened a fold or mounted further
  // controls. Folds, toggles and chips that are already on are left out, so a press here turns
  // something on. A slider gives two steps, one for its least and one for its greatest value.
  const steps = () => [
    ...[
      ...host.querySelectorAll<HTMLElement>('.ui-fold:not(.on), .ui-toggle:not(.on), .ui-chip:not(.on)'),
    ].map((key) => ({
      name: `${nameOf(key)}${key.getAttribute('aria-labelledby')}${key.textContent}`,
      run: () => key.click(),
    })),
    ...[...host.querySelectorAll('select')].flatMap((select) =>
      [...select.options]
        .filter(({ disabled }) => !disabled)
        .map(({ value }) => ({ name: nameOf(select, value), run: () => write(select, value) })),
    ),
    ...[...host.querySelectorAll<HTMLInputElement>('input[type=range]')].flatMap((slider) =>
      [slider.min, slider.max].map((value) => ({
        name: nameOf(slider, value),
        run: () => write(slider, value),
      })),
    ),
  ];
  for (;;) {
    // Takes the first step not yet done, so controls that have just appeared are reached on a
    // later round. Yielding after each run lets the test wait and check before the DOM is queried
    // again.
    const next = steps().find(({ name }) => !done.has(name));
    if (!next) return;
    done.add(next.name);
    next.run();
    yield next.name;
  }
}

test.each(Object.entries(sections))(
  'whatever is set about a %s, the graphic can be stored',
  async (type, parts) => {
    const element = newElement(type as ElementType) as GraphicElement;
    const box = { w: 1920, h: 1080 };
    const doc = { id: `look-${type}`, slug: 'a', name: 'A', box, elements: [element], assets: [picture] };
    // The document has to be valid before anything is touched; otherwise a later failure would say
    // nothing about the controls.
    expect(faultOf(doc)).toBeNull();
    const builder = createBuilder(doc);
    builder.select([element.id]);
    const { host } = show(
      <BuilderContext value={builder}>
        {parts.map((Section) => (
          <Section key={Section.name} />
        ))}
      </BuilderContext>,
    );
    const used: string[] = [];
    for (const step of handleAll(host)) {
      // Lets pending microtasks run, so that updates can reach the DOM before the generator looks
      // for its next step.
      await Promise.resolve();
      used.push(step);
      // The name of the step is the message of the assertion, so a failure tells which control and
      // value caused it.
      expect(notice.get(), step).toBeNull();
    }
    // Without this the test would also pass if the selectors matched nothing. The history check
    // below shows that the steps changed the document too, not just the DOM.
    expect(used.length).toBeGreaterThan(5);
    expect(builder.get().history.past.length).toBeGreaterThan(5);
  },
);

test('a text that breaks in lines keeps them when it is to shrink', async () => {
  const frame = { x: 0, y: 0, w: 200, h: 80 };
  const text = { id: 'a', type: 'text' as const, frame, text: 'Championship standings after nine rounds' };
  const doc = { id: 'fit', slug: 'a', name: 'A', box: { w: 400, h: 300 }, elements: [text] };
  const builder = createBuilder(doc);
  builder.select(['a']);
  const { host } = show(
    <BuilderContext value={builder}>
      <TextFit />
    </BuilderContext>,
  );
  // Assigning `value` directly is enough here, because React keeps no memory of the last value for
  // a select. Returns the element as it stands in the history after the choice.
  const choose = (fit: string) => {
    const select = host.querySelector('select') as HTMLSelectElement;
    select.value = fit;
    select.dispatchEvent(new Event('change', { bubbles: true }));
    return builder.get().history.now.elements[0];
  };
  // Shrinking brings a line limit with it. Returning to `clip` has to remove both settings again,
  // so the element equals the one the test began with.
  expect(choose('shrink')).toMatchObject({ fit: 'shrink', maxLines: expect.any(Number) });
  // The two inputs come with a later render, hence the polling.
  await expect.poll(() => host.querySelectorAll('input').length).toBe(2);
  expect(choose('clip')).toEqual(text);
});

test('the squares of a finish strip are as large as somebody types', () => {
  const fill = { kind: 'image', assetId: 'builtin:chequer', mode: 'tile' } as const;
  const strip = { id: 'a', type: 'panel' as const, frame: { x: 0, y: 0, w: 400, h: 12 }, style: { fill } };
  const builder = createBuilder({
    id: 'strip',
    slug: 'a',
    name: 'A',
    box: { w: 400, h: 300 },
    elements: [strip],
  });
  builder.select(['a']);
  const { host } = show(
    <BuilderContext value={builder}>
      <LookSection />
    </BuilderContext>,
  );
  // Looked up at each use, as a render may replace the input.
  const size = () => host.querySelector<HTMLInputElement>('[aria-label="Pattern size"]');
  const type = (text: string) => {
    size()?.focus();
    Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value')?.set?.call(size(), text);
    size()?.dispatchEvent(new Event('input', { bubbles: true }));
    // The typed text is taken over on blur; `flushSync` makes React finish that update before the
    // draft is read.
    flushSync(() => size()?.blur());
    return builder.draft.elements[0]?.style?.fill;
  };
  // With no `scale` the field shows 22, the size at scale 1. Typing 12 therefore stores 12 / 22,
  // about 0.55, and typing 22 leaves the fill without a scale again.
  expect(size()?.value).toBe('22');
  expect(type('12')).toEqual({ ...fill, scale: 12 / 22 });
  expect(type('22')).toEqual(fill);
});

test('texts of several sizes show none, and a step changes each from its own', () => {
  // The `style` replaces the one from `newElement` as a whole, so the font size is the only thing
  // set in it.
  const text = (id: string, fontSize: number) => ({ ...newElement('text'), id, style: { fontSize } });
  const builder = createBuilder({
    ...{ id: 'sizes', slug: 'sizes', name: 'Sizes', box: { w: 1920, h: 1080 } },
    elements: [text('name', 38), text('team', 24)],
  });
  builder.select(['name', 'team']);
  const { host } = show(
    <BuilderContext value={builder}>
      <LettersSection />
    </BuilderContext>,
  );
  const size = host.querySelector<HTMLInputElement>('[aria-label="Size"]');
  expect(size?.value).toBe('');
  const press = () =>
    flushSync(() => size?.dispatchEvent(new KeyboardEvent('keydown', { key: 'ArrowUp', bubbles: true })));
  press();
  press();
  // Each press adds 1 to the size each text has itself: 38 becomes 40 and 24 becomes 26 after two.
  // The empty field is not taken as a common starting value.
  expect(builder.draft.elements.map(({ style }) => style?.fontSize)).toEqual([40, 26]);
});
