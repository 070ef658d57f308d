/*
 * Tests the form kit, partly as rendered forms in a real browser page and partly as plain function
 * calls. The form tests that change settings share one pattern: `sceneStore` gives a config in
 * memory, the form is shown inside its context, and the test clicks or types and then reads the
 * store. Other tests feed live payloads to the page's client, or check image scaling, camera
 * rules, box moves and width ranges directly.
 */
import { expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { demoTopicPayload } from '../../core/live/demoPayloads.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { type SceneStore, SceneStoreContext } from '../../core/scene/sceneStore.ts';
import { CameraRuleRows } from './CameraRuleRows.tsx';
import { cameraRuleFromForm, cameraRuleView } from './cameraRuleForm.ts';
import { FormRows, RowsAboveContext } from './FormRows.tsx';
import { isReplaced } from './isReplaced.ts';
import { LayoutBoxEditor, movedBox } from './LayoutBoxEditor.tsx';
import { logoToPng } from './logoToPng.ts';
import { overlayWidthRange } from './overlayWidthRange.ts';
import { RecordRows } from './RecordRows.tsx';
import { refusedLogoText } from './refusedLogoText.ts';
import type { FormRow, RecordRow } from './rows.ts';
import { atMostEvery } from './useAtMostEvery.ts';

/**
 * Each call starts from the default config, so no test sees the changes of another.
 */
function sceneStore(): SceneStore {
  let config = defaultSceneConfig;
  const heard = new Set<() => void>();
  return {
    read: () => config,
    subscribe(onChange) {
      heard.add(onChange);
      return () => void heard.delete(onChange);
    },
    change(patch) {
      // The new config is in place before the listeners run, since they read it again through
      // `read`.
      config = mergeSceneConfig(config, patch);
      for (const onChange of heard) onChange();
      return true;
    },
  };
}

const columns: FormRow = {
  kind: 'order',
  labelKey: 'Columns',
  items: ['gap', 'last', 'best'].map((value) => ({ value, labelKey: value })),
  // The config may hold no list, which the row takes as an empty one.
  get: ({ quickToggles }) => quickToggles ?? [],
  set: (value, { setQuickToggles }) => setQuickToggles([...value]),
};
const relative: FormRow = {
  kind: 'check',
  labelKey: 'Under caution',
  get: ({ relative: { hideUnderCaution } }) => hideUnderCaution,
  set: (hideUnderCaution, { setRelative }) => setRelative({ hideUnderCaution }),
  // Left aside by default; tests that need a working row override this.
  unused: () => true,
};

test('a changed setting shows the way back to its usual value', async () => {
  const store = sceneStore();
  // The check of `kind` narrows the row's union type, so that `get` can be called with a config.
  const usual = relative.kind === 'check' && relative.get(defaultSceneConfig);
  const { host } = show(
    <SceneStoreContext value={store}>
      <FormRows overlayKey="relative" rows={[{ ...relative, unused: () => false }]} />
    </SceneStoreContext>,
  );
  // Looks the button up anew each time, since it comes and goes with the value.
  const back = () => host.querySelector('[aria-label^="Under caution:"]');
  expect(back()).toBeNull();
  await userEvent.click(host.querySelector('.ui-toggle') as Element);
  expect(store.read().relative.hideUnderCaution).toBe(!usual);
  await userEvent.click(back() as Element);
  expect(store.read().relative.hideUnderCaution).toBe(usual);
  expect(back()).toBeNull();
});

test('a graphic is led back to its usual place only from another one', async () => {
  const store = sceneStore();
  const { host } = show(
    <SceneStoreContext value={store}>
      <LayoutBoxEditor overlayKey="relative" />
    </SceneStoreContext>,
  );
  // Relies on the last line of the editor holding the hide box and the reset button.
  const back = host.querySelector('.ui-line:last-child button') as HTMLButtonElement;
  const usual = store.read().layout.relative;
  await userEvent.click(host.querySelector('input[type=checkbox]') as Element);
  expect(store.read().layout.relative).toEqual({ ...usual, hidden: true });
  // Hiding alone doesn't count as a move, so there is nothing to lead back yet.
  expect(back.disabled).toBe(true);
  // The first number field is the size, so this press changes the scale.
  await userEvent.click(host.querySelector('.ui-num button') as Element);
  expect(store.read().layout.relative).not.toEqual({ ...usual, hidden: true });
  await userEvent.click(back);
  // The reset brings back the place but leaves the graphic hidden.
  expect(store.read().layout.relative).toEqual({ ...usual, hidden: true });
  expect(back.disabled).toBe(true);
});

test('a form takes items in, in the order of the presses, and leaves out what stands above it', async () => {
  const store = sceneStore();
  // Starts from an empty list, so that the result holds nothing but what is pressed.
  store.change({ quickToggles: [] });
  const { host } = show(
    <SceneStoreContext value={store}>
      <RowsAboveContext value={[relative]}>
        <FormRows overlayKey="relative" rows={[columns, relative]} />
      </RowsAboveContext>
    </SceneStoreContext>,
  );
  const press = (words: string) =>
    userEvent.click(
      [...host.querySelectorAll('label')].find((one) => one.textContent === words) as HTMLElement,
    );
  await press('last');
  await press('gap');
  // Pressed against the order of `items`, which has `gap` first, to show that the presses decide.
  expect(store.read().quickToggles).toEqual(['last', 'gap']);
  // The row is passed to the form as well, yet is dropped because the context names it as standing
  // above.
  expect(host.textContent).not.toContain('Under caution');
});

test('what the look leaves aside can be read, but not set', () => {
  const { host } = show(<FormRows overlayKey="relative" rows={[relative]} />);
  expect(host.querySelector('fieldset:disabled button')).not.toBeNull();
});

test('a design leaves the settings aside, but not where it holds the built-in graphic itself', async () => {
  const client = getOverlayHubClient();
  const { session } = demoTopicPayload;
  const row = { ...relative, unused: isReplaced };
  // Shows the row under a design whose single element has the given type, and tells whether its
  // fieldset is disabled. The type also serves as the graphic's id and as the theme's override for
  // `relative`.
  const isOff = async (type: string) => {
    const document = { elements: [{ id: 'one', type, frame: { x: 0, y: 0, w: 9, h: 9 } }] };
    // Answers any request with the design, so no server is needed.
    vi.stubGlobal('fetch', async () => Response.json({ document }));
    const theme = { ...session.theme, sceneOverrides: { relative: type } };
    client.injectPayload('graphics', { graphics: [{ id: type, revision: '1' }] } as never);
    client.injectPayload('session', { ...session, theme } as typeof session);
    const { host } = show(<FormRows overlayKey="relative" rows={[row]} />);
    // The design arrives through promises after the first render, so the fieldset is read only
    // after a short wait.
    await new Promise((resolve) => setTimeout(resolve, 100));
    return host.querySelector('fieldset:disabled') !== null;
  };
  try {
    // A `panel` replaces the graphic and its settings are left aside; a `relative` element is the
    // built-in graphic, which still follows them.
    expect([await isOff('panel'), await isOff('relative')]).toEqual([true, false]);
  } finally {
    // The client is shared by the page, so the demo session is put back even when the expectation
    // fails.
    client.injectPayload('session', session);
    vi.unstubAllGlobals();
  }
});

test('rows set any record, with the bounds that the rest of it gives, under the name of their line', async () => {
  interface Shadow {
    readonly blur: number;
    readonly size: number;
  }
  const rows: readonly RecordRow<Shadow, (change: Partial<Shadow>) => void>[] = [
    {
      kind: 'stepper',
      labelKey: 'Blur',
      min: 0,
      max: 50,
      get: ({ blur }) => blur,
      set: (blur, change) => change({ blur }),
      // Narrows the fixed bound of 50 to the record's own size, here 6.
      depends: ({ size }) => ({ max: size }),
    },
    { kind: 'check', labelKey: 'Inset', get: () => false, set: () => {}, show: ({ blur }) => blur > 9 },
  ];
  const change = vi.fn();
  const { host } = show(<RecordRows rows={rows} record={{ blur: 4, size: 6 }} to={change} />);
  // A blur of 4 is not above 9, so the second row's `show` keeps it out.
  expect(host.textContent).not.toContain('Inset');
  const field = host.querySelector('[aria-label="Blur"]') as HTMLInputElement;
  await userEvent.fill(field, '40');
  // Leaving the field commits what was typed.
  field.blur();
  // 40 is cut to 6, the bound taken from the record, and is reported just once.
  expect(change.mock.calls).toEqual([[{ blur: 6 }]]);
});

test('a moving control calls at the pace, and last with where it was let go', () => {
  vi.useFakeTimers();
  const called: number[] = [];
  const paced = atMostEvery(100, (value: number) => called.push(value));
  // One value every 10 ms for 250 ms. The first goes out at once; at 100 and 200 ms the latest so
  // far follow, 9 and 19.
  for (let value = 0; value < 25; value++) {
    paced.call(value);
    vi.advanceTimersByTime(10);
  }
  // Comes while 24 is still waiting and takes its place, so 24 is never called.
  paced.callNow(99);
  // Runs well past the pace, to show that nothing is left to follow.
  vi.advanceTimersByTime(1000);
  expect(called).toEqual([0, 9, 19, 99]);
  vi.useRealTimers();
});

test('no rule for cameras is stored where the overlay has none of its own', () => {
  expect(cameraRuleFromForm('relative', '', 'cockpit')).toBeNull();
  // This overlay has a rule of its own, so being free of it has to be stored as `off`; null would
  // let that rule count again.
  expect(cameraRuleFromForm('hot-lap-cards', '', 'cockpit')).toEqual({ mode: 'off', match: [] });
  const rule = cameraRuleFromForm('relative', 'hide', ' cockpit, ,nose ');
  // Parts are trimmed, and the blank one between the commas is dropped.
  expect(rule).toEqual({ mode: 'hide', match: ['cockpit', 'nose'] });
  const off = { cameraRules: { 'hot-lap-cards': { mode: 'off', match: [] } } } as const;
  // An `off` rule shows as no mode, with the overlay's usual words offered as text. It isn't the
  // default, since it is stored.
  expect(cameraRuleView(off, 'hot-lap-cards')).toEqual({ mode: '', matchText: 'cockpit', isDefault: false });
  expect(cameraRuleView({ cameraRules: {} }, 'hot-lap-cards')).toMatchObject({
    mode: 'only',
    isDefault: true,
  });
});

test('a graphic that goes with no camera any more goes with all of them', async () => {
  const store = sceneStore();
  store.change({ cameraRules: { relative: { mode: 'only', match: ['cockpit'] } } });
  const { host } = show(
    <SceneStoreContext value={store}>
      <CameraRuleRows overlayKey="relative" />
    </SceneStoreContext>,
  );
  // Only blanks and a comma, so no part of a camera name is left.
  await userEvent.fill(host.querySelector('input') as Element, ' , ');
  await userEvent.keyboard('{Enter}');
  // The whole entry goes, rather than staying as an `only` rule that matches nothing.
  expect(store.read().cameraRules).toEqual({});
});

test('a large logo is made smaller until it fits', async () => {
  const canvas = new OffscreenCanvas(400, 100);
  const context = canvas.getContext('2d') as OffscreenCanvasRenderingContext2D;
  const noise = context.createImageData(400, 100);
  // A repeatable pattern in place of random noise, so each run draws the same picture.
  for (let i = 0; i < noise.data.length; i++) noise.data[i] = (i * 7919) % 251;
  context.putImageData(noise, 0, 0);
  const file = new File([await canvas.convertToBlob()], 'logo.png', { type: 'image/png' });
  const url = await logoToPng(file, { maxW: 200, maxH: 200, maxBytes: 20_000 });
  const image = new Image();
  image.src = url;
  await image.decode();
  // The limit is held against the length of the data URL, the same measure that `LogoLine` uses.
  expect(url.length).toBeLessThanOrEqual(20_000);
  expect(image.naturalWidth).toBeLessThanOrEqual(200);
  // The source is 400 by 100, so the ratio stays near 4; whole pixels at small sizes allow only a
  // rough match.
  expect(image.naturalWidth / image.naturalHeight).toBeCloseTo(4, 0);
});

test('a picture with too many pixels is told apart from a file that is none', async () => {
  // Just the start of a PNG, with no pixel data. Its width and height claim 24,000 each, which
  // makes 576 million pixels without a large file.
  const header = new DataView(new ArrayBuffer(33));
  // `setUint32` writes the high byte first by default, the order that PNG uses.
  for (const [at, value] of [0x89504e47, 0x0d0a1a0a, 13, 0x49484452, 24_000, 24_000].entries())
    header.setUint32(4 * at, value);
  // Passes keys through in place of texts, so the result names the reason itself.
  const reasonOf = (file: File) =>
    logoToPng(file, { maxW: 9, maxH: 9, maxBytes: 999 }).catch((error: unknown) =>
      refusedLogoText((key) => key, error),
    );
  expect(await reasonOf(new File([header.buffer], 'huge.png', { type: 'image/png' }))).toBe(
    'control.upload.pixels',
  );
  // Null means that there are no special words for it; `LogoLine` then shows its message for a
  // wrong type.
  expect(await reasonOf(new File(['words'], 'none.png', { type: 'image/png' }))).toBeNull();
});

test('a graphic moves with its place on the stage, where that is known', () => {
  expect(movedBox({ x: 10, ax: 110 }, 'x', 200)).toEqual({ x: 100, ax: 200 });
  // With no `ay` in the box, only the shift is written.
  expect(movedBox({ y: 10 }, 'y', 40)).toEqual({ y: 40 });
});

// Each row gives overlay, theme, road style and the expected range in px; null stands for an
// overlay whose width can't be set, where the editor shows no width row.
test.each([
  ['leaderboard', 'road', 'imsa', null],
  ['leaderboard', 'norvane', 'card', null],
  // As it is drawn without one: the next step mustn't make it jump.
  ['relative', 'qor-mono', 'card', { usual: 350, min: 280, max: 840 }],
  ['leaderboard', 'oval-pylon', 'card', { usual: 400, min: 200, max: 600 }],
  ['leaderboard', 'qor-mono', 'card', { usual: 420, min: 210, max: 630 }],
  ['championship-standings', 'road', 'card', { usual: 1380, min: 1000, max: 1820 }],
  ['penalty', 'oval-pylon', 'card', null],
])('%s under %s (%s) can be so wide', (key, theme, roadStyle, range) => {
  expect(overlayWidthRange(key, theme, roadStyle)).toEqual(range);
});
