/*
 * Draws a small overlay on air and inside looks, and reads back its computed styles and its text.
 * The theme on air comes in through the session topic of the page's hub client, while the looks
 * come in through LookScope around the overlay. Each test broadcasts first, so that it doesn't
 * start from the theme that another left there.
 */
import { flushSync } from 'react-dom';
import { expect, test, vi } from 'vitest';
import { defaultThemeState } from '#common/domain/themes/defaultThemeState.ts';
import type { ThemeState } from '#common/domain/themes/state.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { demoTopicPayload } from '../../core/live/demoPayloads.ts';
import { LiveDataOverrideContext } from '../../core/live/LiveDataOverrideContext.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useSceneMotion } from '../../core/theme/useSceneMotion.ts';
import { useTheme } from '../../core/theme/useTheme.ts';
import type { CustomTheme } from '../state/look.ts';
import { LookScope } from './LookScope.tsx';

/**
 * Fields that aren't given come from the default theme. flushSync makes React take the payload in
 * before the test goes on.
 */
function broadcast(theme: Partial<ThemeState>) {
  const payload = { ...demoTopicPayload.session, theme: { ...defaultThemeState, ...theme } };
  flushSync(() => getOverlayHubClient().injectPayload('session', payload));
}

/** An overlay in its frame, which tells what it has been given. */
function Overlay() {
  const { theme } = useTheme();
  const team = useTopic('session', (session) => session.theme?.teamTable.byCarNumber?.[7]?.color);
  const grid = useSceneValue((config) => config.grid.style);
  // The class and `data-theme` are what the rules of a scope select by; the overlay and slot names
  // match the keys under `sceneStyles`. join() writes a missing team colour as nothing, which
  // gives two commas in a row.
  return (
    <div className="lay-themed" data-theme={theme.themeId} data-overlay="leaderboard">
      <i data-slot="row">{[theme.brand.leagueName, team, grid, useSceneMotion().scale.duration].join()}</i>
    </div>
  );
}

const harbour: CustomTheme = {
  id: 'harbour',
  name: 'Harbour',
  base: 'qor-daylight',
  colors: { accent: 'teal' },
  brand: { leagueName: 'Harbour Cup', leagueLogo: null },
  teamTable: { byCarNumber: { 7: { color: 'gold' } } },
  sceneStyles: { leaderboard: { row: { color: 'rgb(1, 2, 3)' } } },
  sceneVariants: { 'grid.style': 'lanes' },
  motionFeel: 'calm',
};
const inRain: CustomTheme = {
  id: 'rain',
  name: 'Rain',
  base: 'qor-broadcast',
  slotStates: {
    leaderboard: {
      row: [
        {
          when: {
            all: [{ binding: { scope: 'session', field: 'trackName' }, op: 'eq', value: 'Hoshikawa' }],
          },
          decls: { color: 'rgb(4, 5, 6)' },
        },
      ],
    },
  },
};
/**
 * Sets no colours, brand or motion, so whatever it shows comes from its base or leaks in from the
 * page.
 */
const plain: CustomTheme = { id: 'plain', name: 'Plain', base: 'qor-broadcast', fontOverride: false };

test('looks stand side by side, and nothing of the one on air reaches into the others', async () => {
  const logo = 'data:image/png;base64,AAAA';
  broadcast({
    colors: { accent: 'red', panel: 'navy' },
    brand: { focusTeam: null, leagueName: 'On air', leagueLogo: logo },
    sceneStyles: { leaderboard: { row: { color: 'rgb(9, 9, 9)', opacity: '0.5' } } },
    motionFeel: 'punchy',
  });
  const { host } = show(
    <>
      <Overlay />
      <LookScope look={harbour}>
        <Overlay />
      </LookScope>
      <LookScope look={plain}>
        <Overlay />
      </LookScope>
    </>,
  );
  // In page order: on air, harbour, plain. Computed styles are live, so the same objects can be
  // read again while waiting.
  const rows = [...host.querySelectorAll('[data-slot="row"]')].map((row) => getComputedStyle(row));
  const read = (name: string) => rows.map((row) => row.getPropertyValue(name));
  // Harbour restyles the same row but gives no opacity; 0.5 there would mean that the rule on air
  // reached in.
  await vi.waitFor(() => expect(read('opacity')).toEqual(['0.5', '1', '1']));
  expect(rows[1]?.color).toBe('rgb(1, 2, 3)');
  expect(read('--bc-accent')).toEqual(['red', 'teal', '#f0f000']);
  expect(read('--panel')).toEqual(['navy', '#f5f7fa', '#0c1016']);
  // Harbour's logo is null and must stay empty, whereas plain has no brand at all and takes the
  // one on air.
  expect(read('--league-logo')).toEqual([`url("${logo}")`, '', `url("${logo}")`]);
  // League name, colour of car 7, grid style and motion scale: punchy gives 0.8, calm 1.25 and no
  // feel 1.
  expect(host.textContent).toBe('On air,,intro,0.8' + 'Harbour Cup,gold,lanes,1.25' + 'On air,,intro,1');
});

test("a look's rules follow the race around its pictures", async () => {
  broadcast({});
  const race = (trackName: string) => ({ session: { ...demoTopicPayload.session, trackName } });
  // The race goes around the scope, because the look's rules are judged by the data that surrounds
  // them.
  const { host } = show(
    ['Hoshikawa', 'Port Kestrel'].map((track) => (
      <LiveDataOverrideContext key={track} value={race(track)}>
        <LookScope look={inRain}>
          <Overlay />
        </LookScope>
      </LiveDataOverrideContext>
    )),
  );
  const rows = [...host.querySelectorAll('[data-slot="row"]')].map((row) => getComputedStyle(row));
  // The part that writes these rules is loaded on demand, so the colour comes late. Only once the
  // first row has it does the check on the second mean anything.
  await vi.waitFor(() => expect(rows[0]?.color).toBe('rgb(4, 5, 6)'));
  expect(rows[1]?.color).not.toBe('rgb(4, 5, 6)');
});
