/*
 * Shows single controls of the studio in a browser and checks what they write and what they tell.
 * The forms work on a small scene store in memory: a choice in a select becomes a patch, the store
 * merges it and tells its listeners, and the test reads the merged scene. The key that explains
 * why a card doesn't show gets its facts as props instead, and the test renders it again with
 * other facts.
 */
import { expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { defaultSceneConfig, type ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import { listeners } from '#common/lib/listeners.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { blockedBy } from '../../../control/availability/reasons.ts';
import type { BoardFacts } from '../../../control/board/boardCell.ts';
import { type SceneStore, SceneStoreContext } from '../../../core/scene/sceneStore.ts';
import { settingsForm } from '../../../forms/kit/settingsForm.tsx';
import { AirKey } from './AirKey.tsx';
import { headToHeadRows } from './historyRows.tsx';
import { LeagueDataMapping } from './LeagueDataMapping.tsx';

/**
 * Starts from the default scene with `patch` merged in, and hands back the store beside the page
 * so that a test can compare both sides.
 */
function openWith(patch: ScenePatch, form: React.ReactNode) {
  const changes = listeners<void>();
  let config = mergeSceneConfig(defaultSceneConfig, patch);
  const store: SceneStore = {
    read: () => config,
    subscribe: changes.subscribe,
    change(part) {
      // The new scene is in place before the listeners are called, as they read the store when
      // told.
      config = mergeSceneConfig(config, part);
      changes.emit();
      return true;
    },
  };
  const { host } = show(<SceneStoreContext value={store}>{form}</SceneStoreContext>);
  const select = (name: string) => host.querySelector(`select[aria-label="${name}"]`) as HTMLSelectElement;
  return { store, host, select };
}

test('figures of the league keep their order, and none stands twice', async () => {
  const { store, host, select } = openWith(
    {
      norvaneLeagueData: {
        driverCard: [
          { source: 'profile', key: 'team', label: 'CREW' },
          { source: 'field', key: 'custom.text.cd-old.cd-gone' },
        ],
      },
    },
    <LeagueDataMapping />,
  );
  const cells = () => store.read().norvaneLeagueData?.driverCard;
  const [first, second, third] = [1, 2, 3].map((n) => select(`Figure ${n}`));
  expect(host.textContent).toContain('no longer exists');
  // The field is gone from the league, yet its saved cell keeps an option of its own; otherwise
  // the select would seem to show another choice.
  expect(second?.selectedOptions[0]?.text).toBe('The saved field');
  // The first figure already uses the team, so it can't be picked again here.
  expect(third?.querySelector<HTMLOptionElement>('[value="profile:team"]')?.disabled).toBe(true);
  await userEvent.selectOptions(first as Element, 'record:wins');
  expect(cells()?.[0]).toEqual({ source: 'record', key: 'wins' });
  // An empty choice takes the cell out and the next one moves up, so no gap is saved.
  await userEvent.selectOptions(first as Element, '');
  expect(cells()).toEqual([{ source: 'field', key: 'custom.text.cd-old.cd-gone' }]);
});

test('a change of one card leaves the others, and what was chosen before stays on offer', async () => {
  const Form = settingsForm(headToHeadRows);
  const { store, select } = openWith(
    { norvaneHistory: { leagueId: 'own', career: { holdSec: 30 }, headToHead: { pair: 'pick', a: 7 } } },
    <Form overlayKey="norvane-head-to-head" />,
  );
  // No list of drivers or leagues has been given here, so both values can come from the saved
  // settings alone; the number 7 is the string '7' in a select.
  expect(select('First driver').value).toBe('7');
  expect(select('League').selectedOptions[0]?.text).toBe('The saved league');
  await userEvent.selectOptions(select('Seasons'), 'latest');
  await userEvent.selectOptions(select('Layout'), 'wide');
  // Two patches in a row have each added one key to `headToHead` and replaced neither `pair` nor
  // the settings beside it.
  expect(store.read().norvaneHistory).toMatchObject({
    leagueId: 'own',
    career: { holdSec: 30 },
    headToHead: { pair: 'pick', a: 7, seasons: 'latest', layout: 'wide' },
  });
});

test('why a card doesn’t show is told no longer once it shows, and not by itself when it stops', async () => {
  const facts: BoardFacts = {
    config: mergeSceneConfig(defaultSceneConfig, { features: { sponsors: true } }),
    blockOf: () => blockedBy('sponsorsOff'),
    heldOf: () => null,
    picture: {},
    seen: new Set(),
    waiting: new Set(['sponsors']),
    t: (key) => key,
    kind: 'race',
    regions: null,
    pinned: [],
  };
  // The facts differ in `seen` alone, which says whether the card is on the picture.
  const key = (seen: string[]) => (
    <AirKey overlay="sponsors" title="Partners" facts={{ ...facts, seen: new Set(seen) }} />
  );
  const { host, update } = show(key([]));
  const isTold = () => host.querySelector('.qcs-why') !== null;
  const ask = () => userEvent.click(host.querySelector('[aria-label^="Why"]') as Element);
  await ask();
  expect(isTold()).toBe(true);
  update(key(['sponsors']));
  expect(isTold()).toBe(false);
  // Being seen has closed the explanation and not merely covered it, so it takes another click to
  // open it.
  update(key([]));
  expect(isTold()).toBe(false);
  await ask();
  expect(isTold()).toBe(true);
});
