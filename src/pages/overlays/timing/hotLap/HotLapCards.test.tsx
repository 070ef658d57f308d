/*
 * Draws the cards with set theme, scene settings and live topics, and reads which car numbers
 * stand in the DOM. Each case changes one of these inputs: by an update of the mounted component
 * where what it remembers or fades out matters, else by a new mount.
 */
import { expect, test, vi } from 'vitest';
import type { TopicPayloads } from '#common/domain/live/payloads.ts';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { demoShowcaller, demoTopicPayload } from '../../../core/live/demoPayloads.ts';
import { LiveDataOverrideContext } from '../../../core/live/LiveDataOverrideContext.ts';
import { SceneConfigOverrideContext } from '../../../core/scene/SceneConfigOverrideContext.ts';
import { ThemeIdOverrideContext } from '../../../core/theme/ThemeIdOverrideContext.ts';
import { HotLapCards } from './HotLapCards.tsx';

const { director, standings } = demoTopicPayload;
const live = { ...demoTopicPayload, showcaller: demoShowcaller };

function draw(payloads: Partial<TopicPayloads>, { enabled = true, theme = 'qor-broadcast' } = {}) {
  return (
    <ThemeIdOverrideContext value={theme}>
      <SceneConfigOverrideContext value={mergeSceneConfig(defaultSceneConfig, { showcaller: { enabled } })}>
        <LiveDataOverrideContext value={payloads}>
          <HotLapCards />
        </LiveDataOverrideContext>
      </SceneConfigOverrideContext>
    </ThemeIdOverrideContext>
  );
}
/**
 * Car numbers in DOM order, so comparing two lists also compares the order of the cards.
 */
const numbers = (host: HTMLElement) =>
  [...host.querySelectorAll('[data-slot="carNumber"]')].map(({ textContent }) => textContent);

test('shows laps while they are driven: not in a replay, not while nobody calls them', async () => {
  // Anything but 'live' counts as a replay.
  const replay = { ...director, replay: { ...director.replay, state: 'playing' as const } };
  const idle = { ...demoShowcaller, qualifying: null };
  const { host, update } = show(draw(live));
  const shown = numbers(host);
  expect(shown).toHaveLength(2);
  // A driver who leaves during his lap keeps his card.
  update(draw({ ...live, standings: { cars: standings.cars.slice(3) } }));
  // The rows kept from the first draw still answer for cars that the standings have dropped.
  expect(numbers(host)).toEqual(shown);
  update(draw({ ...live, director: replay }));
  // Cards that leave stay in the DOM until their exit animation is over, hence the wait.
  await vi.waitFor(() => expect(numbers(host)).toEqual([]));
  // A new mount has nothing to fade out, so the list is empty at once.
  expect(numbers(show(draw({ ...live, showcaller: idle })).host)).toEqual([]);
  expect(numbers(show(draw(live, { enabled: false })).host)).toEqual([]);
  // This look can't do without them.
  expect(numbers(show(draw(live, { enabled: false, theme: 'ferro-signal' })).host)).toEqual(shown);
});
