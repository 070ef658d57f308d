/*
 * Takes a list of rules through adding, switching, opening and removing by pressing the drawn
 * controls. The client's `setSceneConfig` is replaced: each patch is merged into a local
 * configuration and injected as a session payload, so the component gets its own change back as
 * live data. After the presses, the test compares the stored rules and which rows are open.
 */
import { flushSync } from 'react-dom';
import { expect, test, vi } from 'vitest';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { defaultSceneConfig, type ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { demoTopicPayload } from '../../core/live/demoPayloads.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { AutoHideRules } from './AutoHideRules.tsx';
import './sequenceTexts.ts';

test('a new rule opens; each is switched, closed and removed alone', () => {
  const client = getOverlayHubClient();
  // Stands in for the store: each patch is merged into what the earlier ones left.
  let config = defaultSceneConfig;
  const configure = (patch: ScenePatch) => {
    config = mergeSceneConfig(config, patch);
    // `flushSync` has React render before it returns, so the next query already sees the new rows.
    flushSync(() => client.injectPayload('session', { ...demoTopicPayload.session, sceneConfig: config }));
  };
  vi.spyOn(client, 'setSceneConfig').mockImplementation((patch) => {
    configure(patch);
    return true;
  });
  configure({ autoHideRules: [{ when: 'grid', hide: ['ticker'], enabled: true }] });
  const { host } = show(<AutoHideRules />);
  const press = (selector: string) => flushSync(() => host.querySelector<HTMLElement>(selector)?.click());
  const rules = () => config.autoHideRules.map(({ when, enabled }) => [when, enabled]);
  // One flag per row, in order: `[false, true]` means two rows with the second open.
  const openRows = () => [...host.querySelectorAll('li')].map((row) => row.classList.contains('open'));

  press('button[aria-label="Add a rule"]');
  expect(openRows()).toEqual([false, true]);
  // The added rule starts switched on, so one press turns it off; the first must keep its `true`.
  press('li:nth-child(2) input[type="checkbox"]');
  expect(rules()).toEqual([
    ['grid', true],
    ['results', false],
  ]);
  press('li:first-child .ui-when-words');
  expect(openRows()).toEqual([true, false]);
  // The other rule moves from index 1 to 0, the index that was open. Removing clears the open
  // index, or that rule would now appear open.
  press('li:first-child button[aria-label^="Remove"]');
  expect(rules()).toEqual([['results', false]]);
  expect(openRows()).toEqual([false]);

  // It would take the leaderboard from the viewers at once.
  configure({ features: { results: true } });
  press('button[aria-label="Add a rule"]');
  expect(rules().at(-1)).toEqual(['results', false]);
});
