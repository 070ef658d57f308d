/*
 * Runs the publish menu and the publishing of a graphic in a real browser page. The first tests
 * give `PublishButton` a made-up model and work its keys by their text; the later ones call
 * `usePublishGraphic` through a small component, with `fetch` stubbed to play the server. Most
 * steps are polled, since rendering and publishing finish later than the click.
 */
import { expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { defaultThemeState } from '#common/domain/themes/defaultThemeState.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { demoTopicPayload } from '../../core/live/demoPayloads.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { newElement } from '../doc/newElement.ts';
import { BuilderContext } from '../graphic/builder.ts';
import { createBuilder } from '../graphic/createBuilder.ts';
import type { PublishModel } from './model.ts';
import { PublishButton } from './PublishButton.tsx';
import { usePublishGraphic } from './usePublishGraphic.tsx';

/**
 * Two lines share a group and one has none, so the menu counts 2 changes out of 3 lines.
 */
const model: PublishModel = {
  subject: 'look',
  isFirst: false,
  isOnAir: true,
  blockers: [],
  isBusy: false,
  tiles: [],
  changes: [
    { id: 'colour:accent', text: 'Accent', group: 'colours' },
    { id: 'colour:strip', text: 'Strip', group: 'colours' },
    { id: 'teams', text: 'Teams' },
  ],
  onPublish: async () => {},
};
const menu = () => document.querySelector<HTMLElement>('[role="dialog"]');
/**
 * Compares the full text, so 'Publish' doesn't find 'Publishing…'. The cast hides that there may
 * be no such key, in which case the result is undefined; the polls for the next step rely on that.
 */
const keyNamed = (name: string) =>
  [...document.querySelectorAll('button')].find((key) => key.textContent === name) as HTMLButtonElement;

test('the menu says what changes, and stays until all is sent', async () => {
  // Replaced by the promise's own resolver once `onPublish` is called, so the test decides how
  // long the sending takes.
  let finish = () => {};
  const onPublish = vi.fn(() => new Promise<void>((done) => (finish = done)));
  show(<PublishButton model={{ ...model, onPublish }} />);
  keyNamed('Publish').click();
  await expect.poll(() => menu()?.textContent).toContain('2 changes.');
  // The grouped texts run together, followed by the number of lines in the group; the line without
  // a group has no number.
  expect([...(menu()?.querySelectorAll('.pub-changes > li') ?? [])].map((line) => line.textContent)).toEqual([
    'AccentStrip2',
    'Teams',
  ]);

  keyNamed('Go live').click();
  await expect.poll(() => onPublish.mock.calls.length).toBe(1);
  // Escape, a press outside and a second click on the key all come while the promise is pending.
  // None may close the menu or send again.
  await userEvent.keyboard('{Escape}');
  document.body.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true }));
  keyNamed('Publishing…').click();
  expect(menu()).not.toBeNull();
  expect(onPublish).toHaveBeenCalledOnce();
  finish();
  await expect.poll(menu).toBeNull();
});

test('what viewers will see and the key to send it stay in sight, however much stands between them', async () => {
  // Enough paragraphs to make the content much taller than the menu.
  const findings = Array.from({ length: 60 }, (_, n) => <p key={n}>Finding {n}</p>);
  show(<PublishButton model={{ ...model, extra: () => findings }} />);
  keyNamed('Publish').click();
  await expect.poll(() => document.activeElement?.textContent).toBe('Go live');
  // Asks which element is on top at the centre of the given one. If it is covered there or lies
  // outside the window, the answer is another element or null, and `contains` gives false.
  const isSeen = (element: Element) => {
    const { x, y, width, height } = element.getBoundingClientRect();
    return element.contains(document.elementFromPoint(x + width / 2, y + height / 2));
  };
  // Exactly three are expected: the heading, the bold line on what viewers see, and the key. A
  // missing one fails the comparison as well.
  const ends = [...document.querySelectorAll('.pub-menu h2, .pub-air > b'), keyNamed('Go live')];
  await expect.poll(() => ends.map(isSeen)).toEqual([true, true, true]);
  // Equal widths mean that nothing can be scrolled sideways.
  const { scrollWidth, clientWidth } = document.querySelector('.pub-menu') as HTMLElement;
  expect(scrollWidth).toBe(clientWidth);
});

test('what must be fixed first keeps the key shut', async () => {
  show(<PublishButton model={{ ...model, blockers: ['A picture is missing.'] }} />);
  keyNamed('Publish').click();
  await expect.poll(() => menu()?.textContent).toContain('A picture is missing.');
  expect(keyNamed('Go live').disabled).toBe(true);
  await userEvent.keyboard('{Escape}');
  await expect.poll(menu).toBeNull();
});

/** A key that publishes the graphic, and says what is to be done then. */
function showPublishing(id: string) {
  const builder = createBuilder({
    id,
    slug: id,
    name: 'Held',
    box: { w: 1920, h: 1080 },
    elements: [newElement('panel')],
  });
  // `told` receives the messages of the hook, and `isPublic` what `publish` resolves to, so a test
  // can see that a failure was reported and the graphic is public all the same.
  const told = vi.fn();
  const isPublic = vi.fn();
  // Hooks need a component to run in. The text of the key is the next step that the hook offers,
  // or 'Go' while there is none, which lets tests read `next` from the page.
  function Key() {
    const { next, publish } = usePublishGraphic(told, {
      blockers: [],
      lacksData: false,
      onCheck() {},
      ofLook: 0,
      onLook() {},
      onPicture() {},
    });
    return (
      <button type="button" onClick={() => void publish().then(isPublic)}>
        {next ?? 'Go'}
      </button>
    );
  }
  show(
    <BuilderContext value={builder}>
      <Key />
    </BuilderContext>,
  );
  return { told, isPublic };
}

test('a graphic that the disk refuses is on air all the same, and the next step is offered', async () => {
  // The server answers, but refuses to write.
  vi.stubGlobal('fetch', async () => Response.json({ ok: false, error: 'write_failed' }));
  const { told, isPublic } = showPublishing('held');
  keyNamed('Go').click();
  await expect.poll(() => keyNamed('board')).toBeDefined();
  // The failure is told once, and `publish` still resolves to true.
  expect([told.mock.calls, isPublic.mock.calls]).toEqual([[['write_failed']], [[true]]]);
});

test.each([
  ['waits for that', {}, 'look'],
  ['is there already when that is on air', { leaderboard: 'tower' }, 'Go'],
])('a graphic of a look %s: nobody switches it on by itself', async (_, sceneOverrides, next) => {
  vi.stubGlobal('fetch', async () => Response.json({ ok: true, updatedAt: '2027-01-02' }));
  const theme = { ...defaultThemeState, sceneOverrides };
  // The graphic counts as linked in both cases. What differs is whether the theme on air puts it
  // in the place of an overlay: without that the next step is 'look', with it the key stays 'Go'.
  const session = { ...demoTopicPayload.session, theme, themeLinkedDocIds: ['tower'] };
  getOverlayHubClient().injectPayload('session', session);
  const { isPublic } = showPublishing('tower');
  keyNamed('Go').click();
  await expect.poll(() => isPublic.mock.calls).toEqual([[true]]);
  expect(keyNamed(next)).toBeDefined();
});
