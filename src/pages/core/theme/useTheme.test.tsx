/*
 * Drives the theme from session payload to computed style. A test renders a small page, injects
 * payloads into the page's shared hub client and reads the variables, attributes and styles that
 * reach the elements. The page holds a graphic that takes the look on air and a scoped one that
 * must not. As the client outlives each test, the default theme is broadcast before every one.
 */
import { flushSync } from 'react-dom';
import { beforeEach, expect, test, vi } from 'vitest';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { defaultThemeState } from '#common/domain/themes/defaultThemeState.ts';
import type { ThemeState } from '#common/domain/themes/state.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { demoTopicPayload } from '../live/demoPayloads.ts';
import { getOverlayHubClient } from '../live/pageClient.ts';
import { MotionFeelOverride, MotionFeelProvider, useMotionFeel } from './motionFeel.tsx';
import { SlotStateStyles } from './SlotStateStyles.tsx';
import { useTheme } from './useTheme.ts';

const root = document.documentElement;

/**
 * Each call starts from the demo session and the default theme, so whatever it leaves out goes
 * back to its default. The flush makes React's updates visible before the next line.
 */
function broadcast(theme: Partial<ThemeState>, session: object = {}) {
  const payload = { ...demoTopicPayload.session, ...session, theme: { ...defaultThemeState, ...theme } };
  flushSync(() => getOverlayHubClient().injectPayload('session', payload));
}

/**
 * What the hook returned at the latest render; tests call its setters from outside the component.
 */
let page: ReturnType<typeof useTheme>;

/** A graphic in its frame, and one in an editor that brings a look of its own. */
function Page() {
  page = useTheme();
  return (
    <>
      <div className="lay-themed" data-theme="qor-daylight" data-overlay="leaderboard">
        <i data-slot="row" />
        <i data-slot="row" className="is-followed" />
        <i data-slot="row" className="is-followed" data-fhl="bar" />
      </div>
      <div className="lay-themed" data-theme="qor-daylight" data-theme-scope="" />
      <SlotStateStyles theme={page.theme} config={defaultSceneConfig} />
    </>
  );
}

beforeEach(() => broadcast({}));

function showPage() {
  const { host } = show(<Page />);
  // In the order of the markup: the graphic first, the scoped one second.
  const [graphic, draft] = host.querySelectorAll('.lay-themed') as Iterable<Element> as [Element, Element];
  const variable = (element: Element, name: string) => getComputedStyle(element).getPropertyValue(name);
  return { graphic, draft, row: host.querySelector('[data-slot="row"]') as Element, variable };
}

test("the operator's colours reach every graphic but a draft, over the theme's own", async () => {
  const { graphic, draft, variable } = showPage();
  broadcast({ themeId: 'qor-daylight' });
  await vi.waitFor(() => expect(variable(graphic, '--panel')).toBe('#f5f7fa'));
  // "nonsense()" is no colour, so its variable is removed and the accent below is the theme's own.
  // The font is the default state's, as only the override is switched on.
  broadcast({ themeId: 'qor-daylight', colors: { panel: 'navy', accent: 'nonsense()' }, fontOverride: true });
  expect(variable(graphic, '--panel')).toBe('navy');
  expect(variable(graphic, '--bc-accent')).toBe('#0b57d0');
  expect(variable(graphic, '--qor-font')).toContain('Saira');
  // The scope attribute takes this element out of the selector for the look on air.
  expect(variable(draft, '--panel')).toBe('#f5f7fa');
  broadcast({ themeId: 'qor-daylight' });
  expect(variable(graphic, '--panel')).toBe('#f5f7fa');
});

test('the root says which theme is on', () => {
  showPage();
  // Theme id sent, then the two attributes expected: an empty id falls back to "qor" and leaves no
  // id of its own.
  for (const [themeId, family, own] of [
    ['f1-2026', 'qor-open-wheel', 'f1-2026'],
    ['kelp-road', 'kelp', 'kelp-road'],
    ['', 'qor', null],
  ] as const) {
    broadcast({ themeId, logoScale: 10, brand: { focusTeam: null, teamColor: 'red' } });
    for (const element of [root, document.body]) {
      expect([element.dataset.theme, element.getAttribute('data-theme-id')]).toEqual([family, own]);
    }
  }
  // The 10 that was sent is limited to 4.
  expect(root.style.getPropertyValue('--qor-logo-scale')).toBe('4');
  expect(root.style.getPropertyValue('--team-hl')).toBe('red');
  broadcast({});
  expect(root.style.getPropertyValue('--team-hl')).toBe('');
});

test('a choice shows at once, and is sent as it was made', () => {
  const { graphic, variable } = showPage();
  // Nothing is sent, so what shows below comes from the page's own state and not from an answer.
  const send = vi.spyOn(getOverlayHubClient(), 'setTheme').mockReturnValue(true);
  flushSync(() => page.setColors({ panel: 'navy', text: 'white' }));
  // An empty colour takes its key out; the panel set just before stays.
  flushSync(() => page.setColors({ text: '' }));
  expect(variable(graphic, '--panel')).toBe('navy');
  flushSync(() => page.setThemeId('road'));
  expect(page.theme).toMatchObject({ themeId: 'road', colors: { panel: 'navy' } });
  // Each message holds only what that call changes: a new theme goes out without the colours,
  // though the page keeps them.
  expect(send.mock.calls.map(([theme]) => theme)).toEqual([
    { colors: { panel: 'navy', text: 'white' } },
    { colors: { panel: 'navy' } },
    { themeId: 'road', customThemeId: '', motionFeel: 'broadcast' },
  ]);
});

test('parts take the look that the theme gives them, and another while the race says so', async () => {
  const { row } = showPage();
  // Holds while the session's track has this name, so changing the track switches the row's look
  // on and off.
  const glow = { binding: { scope: 'session' as const, field: 'trackName' }, op: 'eq', value: 'Hoshikawa' };
  const theme = {
    sceneStyles: { leaderboard: { row: { color: 'rgb(1, 2, 3)', 'letter-spacing': '2px' } } },
    slotStates: { leaderboard: { row: [{ when: { all: [glow] }, decls: { color: 'rgb(9, 9, 9)' } }] } },
  };
  const colour = () => getComputedStyle(row).color;
  broadcast(theme, { trackName: 'Port Kestrel' });
  await vi.waitFor(() => expect(colour()).toBe('rgb(1, 2, 3)'));
  // The spacing is handed on as a variable too.
  expect(getComputedStyle(row).getPropertyValue('--qor-letter-spacing')).toBe('2px');
  broadcast(theme, { trackName: 'Hoshikawa' });
  await vi.waitFor(() => expect(colour()).toBe('rgb(9, 9, 9)'));
  broadcast(theme, { trackName: 'Port Kestrel' });
  expect(colour()).toBe('rgb(1, 2, 3)');
  // With no condition met, the element for state styles is gone, not merely empty.
  expect(document.getElementById('qor-slot-states')).toBeNull();
  broadcast({});
  expect(document.getElementById('qor-scene-styles')).toBeNull();
});

test('the row of the car in the picture keeps its ground and its letters, where it has some', async () => {
  const { graphic } = showPage();
  const row = { 'background-color': 'rgb(1, 2, 3)', color: 'rgb(4, 5, 6)', opacity: '0.5' };
  broadcast({ sceneStyles: { leaderboard: { row } } });
  // For each row: whether ground and letters are the scene's, and its opacity. The plain row has
  // both. The followed one has neither, yet keeps the scene's opacity. The followed one marked
  // "bar" has both again.
  const looks = () =>
    [...graphic.querySelectorAll('[data-slot="row"]')].map((one) => {
      const { backgroundColor, color, opacity } = getComputedStyle(one);
      return [backgroundColor === row['background-color'], color === row.color, opacity];
    });
  await vi.waitFor(() =>
    expect(looks()).toEqual([
      [true, true, '0.5'],
      [false, false, '0.5'],
      [true, true, '0.5'],
    ]),
  );
});

test('motion follows the theme on air, or the one that is being edited', () => {
  const Pace = () => useMotionFeel().duration;
  // Three paces in a row: under an inactive override without a provider, in a provider, and in a
  // provider within an active override.
  const { host } = show(
    <MotionFeelOverride feel="calm" active={false}>
      <Pace />{' '}
      <MotionFeelProvider>
        <Pace />{' '}
      </MotionFeelProvider>
      <MotionFeelOverride feel="calm">
        <MotionFeelProvider>
          <Pace />
        </MotionFeelProvider>
      </MotionFeelOverride>
    </MotionFeelOverride>,
  );
  broadcast({ motionFeel: 'punchy' });
  // The first stays neutral at 1, the second takes 0.8 from the "punchy" broadcast, and the third
  // keeps the 1.25 of "calm", as the active override outranks the provider inside it.
  expect(host.textContent).toBe('1 0.8 1.25');
});
