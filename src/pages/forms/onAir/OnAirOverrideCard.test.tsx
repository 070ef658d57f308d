/*
 * Runs the card in a browser against a hand-made store and bridge, to check that typed text
 * outlasts a change of league, a change of driver and a write from elsewhere. The store merges
 * each patch and then tells its listeners, which is how the card learns of it.
 */
import { flushSync } from 'react-dom';
import { afterEach, expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { replaceBridges } from '../../core/bridge/getBridge.ts';
import { type SceneStore, SceneStoreContext } from '../../core/scene/sceneStore.ts';
import { announceChange } from '../../core/windows/leagueChanges.ts';
import { OnAirOverrideCard } from './OnAirOverrideCard.tsx';

// The bridge is shared by the whole module, so it is put back after each test.
afterEach(() => replaceBridges(null));

test('what is typed for a driver waits in its league, beside what another window stores for him', async () => {
  // The fake bridge reads this variable when asked, so assigning it switches the league.
  let league = 'red';
  replaceBridges({ qor: { activeDataScope: async () => league } });
  let config = defaultSceneConfig;
  const heard = new Set<() => void>();
  const store: SceneStore = {
    read: () => config,
    subscribe(onChange) {
      heard.add(onChange);
      return () => void heard.delete(onChange);
    },
    change(patch) {
      config = mergeSceneConfig(config, patch);
      for (const onChange of heard) onChange();
      return true;
    },
  };
  const card = (custId: number) => (
    <SceneStoreContext value={store}>
      <OnAirOverrideCard custId={custId} />
    </SceneStoreContext>
  );
  const { host, update } = show(card(7));
  const names = () => [...host.querySelectorAll('input')].map(({ value }) => value);
  // The inputs stand in the order of onAirFields, so the skipped second one is the number.
  const [name, , team] = host.querySelectorAll('input');
  if (!name || !team) expect.fail('no field');
  await userEvent.fill(name, 'Ann Lee');
  // Typed and taken back: no wish that he has no team.
  await userEvent.fill(team, 'Blue');
  await userEvent.clear(team);
  // The draft has to vanish in the other league and return in its own; the check polls because the
  // bridge answers asynchronously.
  for (const [next, isTyped] of [
    ['blue', false],
    ['red', true],
  ] as const) {
    league = next;
    announceChange('leagues');
    await expect.poll(() => names().includes('Ann Lee')).toBe(isTyped);
  }
  flushSync(() => store.change({ onAirOverrides: { 7: { team: 'Red', setAt: 'then' } } }));
  // Going to driver 8 and back shows that the draft belongs to the driver.
  update(card(8));
  update(card(7));
  expect(names()).toContain('Ann Lee');
  await userEvent.click(host.querySelector('.primary') as Element);
  // Had the emptied team stayed in the draft as '', it would have covered the stored 'Red' and
  // been left out on saving.
  expect(config.onAirOverrides[7]).toMatchObject({ name: 'Ann Lee', team: 'Red' });
});
