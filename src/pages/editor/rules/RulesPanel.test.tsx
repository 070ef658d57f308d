/*
 * Runs the rule panels in a browser against a real builder and compares the draft with what was
 * clicked and typed. Each test calls `open`, which creates a new document, selects the card and
 * renders the panel; the test then works through accessible names and reads the result from
 * `builder`. The cases cover the limit on live values, unfinished tests, conditions shared by
 * several layers, and previews that must leave the draft alone.
 */
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { docLimits } from '#common/document/format/limits.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { demoTopicPayload } from '../../core/live/demoPayloads.ts';
import { BuilderContext, type BuilderController } from '../graphic/builder.ts';
import { createBuilder } from '../graphic/createBuilder.ts';
import { shownRace } from '../graphic/shownRace.ts';
import { PreviewValues } from '../preview/race/PreviewValues.tsx';
import { GraphicShowWhenPanel } from './GraphicShowWhenPanel.tsx';
import { RulesPanel } from './RulesPanel.tsx';

/**
 * Replaced by each `open`, so helpers that read it must be called after that.
 */
let builder: BuilderController;
/**
 * Gives each document an id of its own, so that nothing stored under an id can carry over from one
 * test to the next.
 */
let opened = 0;

// Every request gets an answer that says it failed, so no test depends on a server.
beforeEach(() => {
  vi.stubGlobal('fetch', async () => Response.json({ ok: false, error: 'away' }));
});

const frame = { x: 0, y: 0, w: 200, h: 40 };
const card: GraphicElement = { id: 'card', type: 'panel', frame };
/**
 * A text layer that uses up exactly one live value by its binding.
 */
const value = (id: string): GraphicElement => ({
  id,
  type: 'dataText',
  frame,
  binding: { scope: 'session', field: 'trackName' },
});

/**
 * The card is selected here because `RulesPanel` works on the selection. A test that needs several
 * layers selects again afterwards.
 */
function open(elements: readonly GraphicElement[], content = <RulesPanel />): void {
  const doc: GraphicDoc = {
    id: `rules-${opened++}`,
    slug: 'a',
    name: 'A',
    box: { w: 1920, h: 1080 },
    elements,
  };
  builder = createBuilder(doc);
  builder.select(['card']);
  show(<BuilderContext value={builder}>{content}</BuilderContext>);
}
/**
 * Matches the name exactly, as "When" would otherwise also find longer labels that contain it.
 */
const choose = (name: string, option: string) =>
  page.getByRole('combobox', { name, exact: true }).selectOptions(option);
const cardNow = () => builder.draft.elements.find(({ id }) => id === 'card');

// Each of the 80 texts counts twice, for its binding and for the flag in its rule, which makes 160
// and fills the document. The rule for the card would need one more. Removing the last text frees
// two, and a second click on Add is enough because the fields were not cleared.
test('without room for another live value a rule is refused, and stays typed until there is', async () => {
  const texts = Array.from({ length: 80 }, (_, index) => value(`text-${index}`));
  const when = { all: [{ binding: { scope: 'session', field: 'flag' }, op: 'eq', value: 'red' }] } as const;
  const full = texts.map((text) => ({ ...text, states: [{ when, hide: true }] }));
  expect(full.length * 2).toBe(docLimits.bindings);
  open([card, ...full]);
  await page.getByRole('button', { name: 'Add a rule' }).click();
  await choose('When', 'In the pits');
  await choose('Then', 'Hide');
  const add = page.getByRole('button', { name: 'Add', exact: true });
  await add.click();
  await expect.element(page.getByText(/160 live values/)).toBeVisible();
  expect(cardNow()?.states).toBeUndefined();

  builder.change((doc) => ({ ...doc, elements: doc.elements.slice(0, -1) }));
  await add.click();
  expect(cardNow()?.states).toMatchObject([{ hide: true }]);
  expect(page.getByRole('alert').query()).toBeNull();
  // It opens: how much and which colour come next.
  await expect.element(page.getByRole('button', { name: 'Delete the rule' })).toBeVisible();
});

// Emptying the word must leave the stored condition as it was; typing "smi" then replaces it.
test('a test for a part of a word is never stored without one', async () => {
  open([card]);
  await page.getByRole('button', { name: 'Own conditions' }).click();
  await page.getByRole('button', { name: 'Add a condition' }).click();
  await page.getByRole('button', { name: 'What is asked' }).click();
  await userEvent.keyboard('driver name{Enter}');
  await choose('How it is compared', 'contains');
  const before = cardNow()?.visible;
  const word = page.getByRole('combobox', { name: 'Value', exact: true });
  await word.fill('');
  await userEvent.keyboard('{Enter}');
  expect(cardNow()?.visible).toEqual(before);
  await word.fill('smi');
  await userEvent.keyboard('{Enter}');
  expect(cardNow()?.visible).toMatchObject({
    all: [{ binding: { field: 'driverName' }, op: 'contains', value: 'smi' }],
  });

  // What comes up in its place is shown as it is stored.
  await page.getByRole('button', { name: 'Add a condition' }).click();
  // There are two tests now, hence `first()`. Emptying the word again marks the first one as
  // unfinished while its comparison still reads "contains". Once it is removed, the second test
  // moves into its row and has to show its own "lte", not what was left there.
  await word.first().fill('');
  await userEvent.keyboard('{Enter}');
  const compared = page.getByRole('combobox', { name: 'How it is compared', exact: true });
  await expect.element(compared.first()).toHaveValue('contains');
  await page.getByRole('button', { name: 'Remove the condition' }).first().click();
  await expect.element(compared).toHaveValue('lte');
});

// "Is empty" is a comparison without a value, so it can be asked of a picture, which has no text
// to compare.
test('it can be asked whether there is a picture', async () => {
  open([card]);
  await page.getByRole('button', { name: 'Own conditions' }).click();
  await page.getByRole('button', { name: 'Add a condition' }).click();
  await page.getByRole('button', { name: 'What is asked' }).click();
  await userEvent.keyboard('team logo{Enter}');
  await choose('How it is compared', 'is empty');
  expect(cardNow()?.visible).toMatchObject({ all: [{ binding: { field: 'teamLogo' }, op: 'isEmpty' }] });
});

// The card brings a condition of its own and the text has none. Green is put in front of the
// card's test and becomes the only one of the text. "Always" takes away just the shared part, so
// the card ends with the condition it began with.
test('the whole graphic waits for a moment on top of those of its layers', async () => {
  const pits = {
    binding: { scope: 'car', selector: { type: 'focused' }, field: 'onPitRoad' },
    op: 'eq',
  } as const;
  const own = { all: [{ ...pits, value: true }] };
  open([{ ...card, visible: own }, value('text')], <GraphicShowWhenPanel />);
  await expect.element(page.getByText(/^1 of 2 layers/)).toBeVisible();
  await choose('Show the graphic', 'Green flag waved (start, restart)');
  const green = { all: [{ binding: { scope: 'session', field: 'flag' }, op: 'eq', value: 'green' }] };
  const shown = () => builder.draft.elements.map(({ visible }) => visible);
  expect(shown()).toEqual([{ all: [...green.all, ...own.all] }, green]);
  await choose('Show the graphic', 'Always');
  expect(shown()).toEqual([own, undefined]);
});

// The card and one text are selected, the second text is not. Both selected layers get the green
// flag, but the hold of 900 ms stays with the card alone. A single undo has to bring back both
// layers, so the change must be one step.
test('several selected layers wait for one moment; the others stay as they are', async () => {
  const red = { all: [{ binding: { scope: 'session', field: 'flag' }, op: 'eq', value: 'red' }] } as const;
  open([{ ...card, visible: { ...red, holdMs: 900 } }, value('name'), value('team')]);
  builder.select(['card', 'name']);
  await expect.element(page.getByText(/^1 of 2 layers/)).toBeVisible();
  await choose('Show layers', 'Green flag waved (start, restart)');
  const green = { all: [{ ...red.all[0], value: 'green' }] };
  const shown = () => builder.draft.elements.map(({ visible }) => visible);
  expect(shown()).toEqual([{ ...green, holdMs: 900 }, green, undefined]);
  builder.undo();
  expect(shown()).toEqual([{ ...red, holdMs: 900 }, undefined, undefined]);
});

// The hold is typed in seconds and stored in milliseconds: 2 becomes 2000. Comparing the two
// layers shows that tests and hold reach both.
test('all layers take conditions that have no name, and hold equally long', async () => {
  open([card, value('text')], <GraphicShowWhenPanel />);
  await page.getByRole('button', { name: 'Own conditions' }).click();
  await page.getByRole('button', { name: 'Add a condition' }).click();
  await page.getByRole('spinbutton', { name: 'Stays for' }).fill('2');
  await userEvent.keyboard('{Enter}');
  const [first, second] = builder.draft.elements.map(({ visible }) => visible);
  expect(first).toMatchObject({ all: [{ op: 'lte' }], holdMs: 2000 });
  expect(second).toEqual(first);
});

// Hovering puts the rule into `tried` with an empty `all`, which has no test that could fail.
// After the pointer leaves, the whole builder state must equal the earlier one, so neither the
// draft nor the preview keeps a trace.
test('a ready-made rule shows under the pointer as if it held', async () => {
  open([card]);
  const before = builder.get();
  const preset = page.getByRole('button', { name: 'Dim in the pits' });
  await userEvent.hover(preset);
  const always = { when: { all: [] }, style: { opacity: expect.any(Number) } };
  await vi.waitFor(() => expect(builder.get().tried?.elements[0]?.states).toMatchObject([always]));
  await userEvent.unhover(preset);
  await vi.waitFor(() => expect(builder.get()).toEqual(before));
});

// The shown race is at caution, which would meet the card's condition, and still the note has to
// say hidden: it doesn't go by `shownRace`. That store is shared between tests, so it is reset
// even if this one fails.
test('whether a layer shows now is told of the race that runs, while the canvas shows the moment that it waits for', async () => {
  const { liveData } = demoTopicPayload;
  shownRace.set({ ...demoTopicPayload, liveData: { ...liveData, flag: 'caution' } });
  onTestFinished(() => shownRace.set(null));
  const isCaution = { binding: { scope: 'session', field: 'flag' }, op: 'eq', value: 'caution' } as const;
  const content = (
    <PreviewValues>
      <RulesPanel />
    </PreviewValues>
  );
  open([{ ...card, visible: { all: [isCaution] } }], content);
  await expect.element(page.getByText(/^Now: hidden/)).toBeVisible();
});
