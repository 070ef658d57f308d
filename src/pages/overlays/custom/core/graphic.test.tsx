/*
 * Draws small graphics, changes live data or the document under them, and checks which elements
 * stand in the page, which exits run and what they show. Data goes in through the hub client that
 * all tests share, so the topics are set back before each one. The checks depend on real layout,
 * computed styles and running CSS animations.
 */
import { flushSync } from 'react-dom';
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { rendered } from '../../../../../tests/setup/rendered.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { LayerOffContext, PartsLeaveContext } from '../../../core/frame/LayerOffContext.ts';
import { demoTopicPayload } from '../../../core/live/demoPayloads.ts';
import { getOverlayHubClient } from '../../../core/live/pageClient.ts';
import { preparePage } from '../../../core/page/lazyPage.ts';
import { SceneConfigOverrideContext } from '../../../core/scene/SceneConfigOverrideContext.ts';
import { elementLoaders } from '../elements/registry.ts';
import { Graphic } from './Graphic.tsx';
import { usePayloads } from './usePayloads.ts';

const client = getOverlayHubClient();
const { session, standings, liveData } = demoTopicPayload;
/**
 * Blamed on a car that is in the standings, so that the cautionCause selector has one to find.
 */
const caution = { flag: 'caution', cautionCausedBy: { carIdx: standings.cars[0]?.carIdx } } as Partial<
  typeof liveData
>;

/**
 * Each call starts from the demo payload, so changes of an earlier call don't add up. flushSync
 * has React commit before it returns, which lets a check follow without waiting.
 */
function tell(changes: Partial<typeof liveData>) {
  flushSync(() => client.injectPayload('liveData', { ...liveData, ...changes }));
}

// The element types drawn below load lazily; they are prepared once, ahead of all tests.
beforeAll(async () => {
  for (const load of [
    elementLoaders.panel,
    elementLoaders.text,
    elementLoaders.stack,
    elementLoaders.dataText,
  ])
    await preparePage(load);
});
beforeEach(() => {
  client.injectPayload('session', session);
  client.injectPayload('standings', standings);
  tell(caution);
});

const panel = (id: string, more: object = {}) =>
  ({ id, type: 'panel', frame: { x: 0, y: 0, w: 100, h: 40 }, ...more }) as GraphicElement;

const graphic = (elements: readonly GraphicElement[], more: Partial<GraphicDoc> = {}): GraphicDoc => ({
  id: 'g',
  slug: 'g',
  name: 'g',
  box: { w: 400, h: 100 },
  elements,
  ...more,
});

const underCaution = {
  all: [{ binding: { scope: 'session', field: 'flag' }, op: 'eq', value: 'caution' }],
};
const leaves = { exit: { kind: 'fade', durationMs: 300 } };
/**
 * In document order, nested parts included. An element that is still leaving counts, as it stays
 * in the page until its exit has ended.
 */
const ids = (host: HTMLElement) =>
  [...host.querySelectorAll<HTMLElement>('[data-el]')].map((element) => element.dataset.el);
/**
 * Expects nothing but CSS animations under the host: a transition has no animationName.
 */
const exits = (host: HTMLElement) =>
  host
    .getAnimations({ subtree: true })
    .filter((one) => (one as CSSAnimation).animationName.startsWith('qor-exit'));

/**
 * Finishing an animation settles its finished promise, on which ExitLayer waits before it lets go,
 * so no test has to sit out a duration.
 */
async function endExits(host: HTMLElement) {
  for (const exit of exits(host)) exit.finish();
  await rendered();
}

test('what leaves shows to the end what it was about, and comes back at once', async () => {
  const binding = { scope: 'car', field: 'classColor', selector: { type: 'cautionCause' } };
  const style = { fill: { kind: 'solid', color: { bind: binding } } };
  const def = graphic([panel('cause', { visible: underCaution, style, ...leaves })]);
  const { host } = show(<Graphic def={def} />);
  const colour = () => getComputedStyle(host.querySelector('[data-el]') as Element).backgroundColor;
  await vi.waitFor(() => expect(ids(host)).toEqual(['cause']));
  const before = colour();
  // Flag and cause go in one step: a live binding would find no car any more, so an unchanged
  // colour shows that the last seen values are in force.
  tell({ flag: 'green', cautionCausedBy: null });
  await rendered();
  expect(exits(host)).toHaveLength(1);
  expect(colour()).toBe(before);
  // Returns in the middle of the exit: the gate goes from 'leaving' straight to 'in', and the
  // unmounted ExitLayer no longer reports that it is gone.
  tell(caution);
  expect([ids(host), exits(host)]).toEqual([['cause'], []]);
  tell({ flag: 'green', cautionCausedBy: null });
  await endExits(host);
  expect(ids(host)).toEqual([]);
});

test('what leaves tells what it told last, not what it began with', async () => {
  const yes = { all: [{ binding: { scope: 'session', field: 'trackName' }, op: 'eq', value: 'Here' }] };
  const binding = { scope: 'session', field: 'flag' };
  const text = { type: 'dataText', binding, format: 'plain', visible: yes, ...leaves };
  const at = (trackName: string) =>
    flushSync(() => client.injectPayload('session', { ...session, trackName }));
  at('Here');
  const { host } = show(<Graphic def={graphic([panel('flag', text)])} />);
  await vi.waitFor(() => expect(ids(host)).toEqual(['flag']));
  // The condition reads only the track name, so it isn't evaluated for this change of flag. The
  // gate therefore has to collect the other topics when the condition ends, not when it was last
  // found true.
  tell({ flag: 'green' });
  const last = host.textContent;
  at('There');
  await rendered();
  expect(exits(host)).toHaveLength(1);
  expect(host.textContent).toBe(last);
});

test('a part of a stack leaves from its place', async () => {
  const children = [panel('first'), panel('second', { visible: underCaution, ...leaves })];
  const { host } = show(
    <Graphic def={graphic([panel('row', { type: 'stack', direction: 'row', children })])} />,
  );
  await vi.waitFor(() => expect(ids(host)).toEqual(['row', 'first', 'second']));
  // ExitLayer lies at the left edge by default; for a child of a stack it gets display: contents,
  // which keeps the element in its slot after 'first'.
  const left = () => host.querySelector('[data-el="second"]')?.getBoundingClientRect().left;
  const before = left();
  tell({ flag: 'green' });
  await rendered();
  expect(exits(host)).toHaveLength(1);
  expect(left()).toBe(before);
});

test('an element that came back while it left does not leave a second time', async () => {
  const [kept, other] = [panel('kept'), panel('other', leaves)];
  const all = graphic([kept, other]);
  const { host, update } = show(<Graphic def={all} />);
  await vi.waitFor(() => expect(ids(host)).toEqual(['kept', 'other']));
  update(<Graphic def={{ ...all, elements: [kept] }} />);
  expect(exits(host)).toHaveLength(1);
  update(<Graphic def={all} />);
  // The same id, now without an exit. Taken out next, it must vanish at once; were it still
  // remembered from its first leaving, the old version would show up again.
  update(<Graphic def={{ ...all, elements: [kept, panel('other')] }} />);
  update(<Graphic def={{ ...all, elements: [kept] }} />);
  expect(ids(host)).toEqual(['kept']);
});

test('a graphic leaves with what it shows, whatever the race does meanwhile', async () => {
  const underGreen = { all: [{ ...underCaution.all[0], value: 'green' }] };
  const def = graphic([
    panel('before', { visible: underCaution, ...leaves }),
    panel('late', { visible: underGreen, ...leaves }),
  ]);
  // The two contexts work together: LayerOffContext freezes the gates in their phase,
  // PartsLeaveContext has the elements drawn with their exits.
  const page = (off: boolean) => (
    <LayerOffContext value={off}>
      <PartsLeaveContext value={off}>
        <Graphic def={def} />
      </PartsLeaveContext>
    </LayerOffContext>
  );
  const { host, update } = show(page(false));
  await vi.waitFor(() => expect(ids(host)).toEqual(['before']));
  update(page(true));
  const [exit] = exits(host);
  // Both conditions flip while the graphic is off: 'before' goes to 'past' and stays drawn, 'late'
  // remains 'out'.
  tell({ flag: 'green' });
  await rendered();
  expect(ids(host)).toEqual(['before']);
  expect(exits(host)).toEqual([exit]);
  // On again, 'past' turns into 'out' without another exit, and 'late' comes in.
  update(page(false));
  expect([ids(host), exits(host)]).toEqual([['late'], []]);
});

test('what is kept after the moment of a car goes on telling of that car, without coming in anew', async () => {
  const ofCause = (field: string) => ({ scope: 'car', field, selector: { type: 'cautionCause' } });
  // The condition itself depends on the car, so it ends when the cause is cleared; holdMs then
  // keeps the element for two more seconds.
  const visible = { all: [{ binding: ofCause('carNumber'), op: 'isSet' }], holdMs: 2000 };
  const fill = { kind: 'solid', color: { bind: ofCause('classColor') } };
  const { host } = show(<Graphic def={graphic([panel('cause', { visible, style: { fill } })])} />);
  await vi.waitFor(() => expect(ids(host)).toEqual(['cause']));
  const element = host.querySelector('[data-el]') as Element;
  const before = getComputedStyle(element).backgroundColor;
  tell({ ...caution, cautionCausedBy: null });
  await rendered();
  // The very same node: the gate wraps its content in AsLastSeen before and after the change, so
  // nothing mounts anew and no entrance plays again.
  expect(host.querySelector('[data-el]')).toBe(element);
  expect(getComputedStyle(element).backgroundColor).toBe(before);
});

test('who has been on the radio is named until the graphic has left', async () => {
  const binding = { scope: 'car', field: 'classColor', selector: { type: 'radioTransmitter' } };
  const fill = { kind: 'solid', color: { bind: binding } };
  const def = graphic([panel('talk', { style: { fill } })]);
  tell({ radioTransmitCarIdx: 0 });
  const { host } = show(<Graphic def={def} />);
  const colour = () => getComputedStyle(host.querySelector('[data-el]') as Element).backgroundColor;
  await vi.waitFor(() => expect(ids(host)).toEqual(['talk']));
  const named = colour();
  tell({ radioTransmitCarIdx: null });
  expect(colour()).toBe(named);
  // The car is still named right after the radio falls silent, but the colour has to change within
  // 2000 ms.
  await vi.waitFor(() => expect(colour()).not.toBe(named), 2000);
});

test('what is taken out of a graphic moves out, all of its parts, unless it was not to be seen', async () => {
  const slow = { exit: { kind: 'fade', durationMs: 900 } };
  const group = { id: 'group', type: 'stack', direction: 'row', children: [panel('part', slow)], ...leaves };
  const kept = panel('kept');
  const all = graphic([
    kept,
    { ...panel('group'), ...group } as GraphicElement,
    panel('unseen', { visible: underCaution, ...leaves }),
    panel('still'),
  ]);
  const { host, update } = show(<Graphic def={all} />);
  await vi.waitFor(() => expect(ids(host)).toEqual(['kept', 'group', 'part', 'unseen', 'still']));
  // Sends 'unseen' out by its condition first. When it is then taken out of the document it has an
  // exit, yet its gate starts at 'out' and draws nothing.
  tell({ flag: 'green' });
  await endExits(host);
  update(<Graphic def={{ ...all, elements: [kept] }} />);
  await rendered();
  expect(ids(host)).toEqual(['kept', 'group', 'part']);
  // Group and part each have an exit of their own, 300 and 900 ms. With one finished the layer
  // must stay, as it waits for all of them.
  exits(host)[0]?.finish();
  await rendered();
  expect(ids(host)).toEqual(['kept', 'group', 'part']);
  await endExits(host);
  expect(ids(host)).toEqual(['kept']);

  update(<Graphic def={all} />);
  // With reduced motion nothing is kept for leaving: the elements go in the same render.
  update(<Graphic def={{ ...all, elements: [kept] }} motion="reduced" />);
  expect(ids(host)).toEqual(['kept']);
});

test('an element that can not be drawn takes no other with it', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const broken = panel('broken', { type: 'text', text: { not: 'a text' } });
  const { host } = show(<Graphic def={graphic([broken, panel('sound')])} />);
  await vi.waitFor(() => expect(ids(host)).toEqual(['sound']));
});

test('a component renders again only for what it has read', () => {
  const seen: unknown[] = [];
  function Reader() {
    const { standings: field, liveData: live } = usePayloads(['standings', 'liveData']);
    seen.push([field?.cars.length, live?.flag]);
    return null;
  }
  show(<Reader />);
  // The count is not among what Reader has read, so this change must not render it again.
  tell({ ...caution, cautionCount: 7 });
  expect(seen).toHaveLength(1);
  tell({ flag: 'green' });
  expect(seen).toEqual([
    [standings.cars.length, 'caution'],
    [standings.cars.length, 'green'],
  ]);
});

test('values speak the language that the preview around them shows, as the words do', async () => {
  const flag = { type: 'dataText', binding: { scope: 'session', field: 'flag' }, format: 'flagLabel' };
  const speaking = (language: 'en' | 'de') => {
    const { host } = show(
      <SceneConfigOverrideContext value={{ ...defaultSceneConfig, language }}>
        <Graphic def={graphic([panel('flag', flag)])} />
      </SceneConfigOverrideContext>,
    );
    return host;
  };
  // Both stand in the page at once, so each must take its language from the context around it.
  const [german, english] = [speaking('de'), speaking('en')];
  await expect.poll(() => german.textContent).toMatch(/gelbphase/i);
  await expect.poll(() => english.textContent).toMatch(/caution/i);
});

test('a font that the graphic has chosen keeps its width in themes that narrow theirs', async () => {
  const text = (id: string, style: object) =>
    ({ ...panel(id), type: 'text', text: 'Lap', style }) as GraphicElement;
  const def = graphic([text('own', { fontId: 'saira' }), text('theme', {})]);
  // themeScoped keeps the graphic from setting theme attributes of its own. The narrow width is
  // inherited from the surrounding element, and only the text with its own fontId goes back to
  // 100%.
  const { host } = show(
    <div style={{ fontStretch: '76%' }}>
      <Graphic def={def} themeScoped />
    </div>,
  );
  await vi.waitFor(() => expect(ids(host)).toEqual(['own', 'theme']));
  const widths = [...host.querySelectorAll('[data-el]')].map((el) => getComputedStyle(el).fontStretch);
  expect(widths).toEqual(['100%', '76%']);
});
