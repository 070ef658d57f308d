import type { ReactNode } from 'react';
import { afterEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { defaultSceneConfig, type ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import { listeners } from '#common/lib/listeners.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { demoTopicPayload } from '../../../core/live/demoPayloads.ts';
import { LiveDataOverrideContext } from '../../../core/live/LiveDataOverrideContext.ts';
import { type SceneStore, SceneStoreContext } from '../../../core/scene/sceneStore.ts';
import type { LeagueSetups } from '../../../settings/setups/useLeagueSetups.ts';
import { StudioContext } from '../StudioContext.ts';
import { DockCard } from './race/DockCard.tsx';
import { RaceRecapCard } from './race/OwnCards.tsx';
import { TowerCards } from './race/TowerCards.tsx';
import { CardVideoCard } from './sponsors/CardVideo.tsx';
import { StateWipeVideo } from './sponsors/StateWipeVideo.tsx';
import { StagesEditor } from './tower/StagesEditor.tsx';

// A stubbed XMLHttpRequest would otherwise stay in place for the tests that follow.
afterEach(() => vi.unstubAllGlobals());

/**
 * Shows the content on a store that begins with the default config plus the patch. The config is
 * replaced at each change, so tests ask the store or dock() again instead of keeping an earlier
 * result.
 */
function open(patch: ScenePatch, content: ReactNode) {
  const changes = listeners<void>();
  let config = mergeSceneConfig(defaultSceneConfig, patch);
  const store: SceneStore = {
    read: () => config,
    subscribe: changes.subscribe,
    // The new config is in place before the listeners hear of it, so whoever reads on the signal
    // gets the new values. A part is merged in: what it doesn't name stays as it was.
    change(part) {
      config = mergeSceneConfig(config, part);
      changes.emit();
      return true;
    },
  };
  const { host } = show(<SceneStoreContext value={store}>{content}</SceneStoreContext>);
  // Finds a button by its aria-label, and by its text only where it has no such label. The cast
  // hides that a name nobody bears gives undefined.
  const key = (name: string) =>
    [...host.querySelectorAll('button')].find(
      (button) => (button.getAttribute('aria-label') ?? button.textContent) === name,
    ) as HTMLButtonElement;
  return { store, host, key, dock: () => config.ovalPylon.dock };
}

test('a card of the tower is called, held and taken off', async () => {
  const { host, key, dock, store } = open(
    { ovalPylon: { dock: { items: ['telemetry'] } } },
    <DockCard kind="chaseTop" isEmpty={false} />,
  );
  // Taken by position in the group: fire, hold, clear. The elements are kept for the whole test,
  // so each later look at "disabled" shows their state at that moment.
  const [fire, hold, clear] = [...host.querySelectorAll<HTMLButtonElement>('[role="group"] button')];
  // Only telemetry is among the items so far, so this card can be neither called, held nor
  // cleared.
  expect([fire, hold, clear].map((button) => button?.disabled)).toEqual([true, true, true]);
  // The card's own switch adds it to the items. It lands before telemetry although it was switched
  // on later.
  await userEvent.click(key('Top of the championship'));
  // Their order is always the same.
  expect(dock().items).toEqual(['chaseTop', 'telemetry']);
  await userEvent.click(fire as Element);
  await userEvent.click(hold as Element);
  // toMatchObject leaves other fields of the dock, such as the nonce of the call, out of the
  // comparison.
  expect(dock()).toMatchObject({ fire: { kind: 'chaseTop' }, held: 'chaseTop' });

  // Switched off it stays where it is held, and can be let go.
  await userEvent.click(key('Top of the championship'));
  expect(dock().held).toBe('chaseTop');
  // It can't be called any more, but the hold and clear keys stay open because the card is still
  // held.
  expect([fire, hold, clear].map((button) => button?.disabled)).toEqual([true, false, false]);
  await userEvent.click(clear as Element);
  // Clearing ends both the call and the hold.
  expect(dock()).toMatchObject({ fire: null, held: null });

  // What another card does is none of its business.
  store.change({ ovalPylon: { dock: { fire: { kind: 'telemetry', nonce: 1 } } } });
  // The store was changed outside a click, so the card may render a little later. The call names
  // telemetry, hence this card has nothing to clear.
  await vi.waitFor(() => expect(clear?.disabled).toBe(true));
});

/**
 * The least that the context asks for: no dock, no popout and no setups.
 */
const studio = {
  setups: {} as LeagueSetups,
  isPopout: false,
  open() {},
  has: () => false,
  dock: null,
  fill: null,
};

test('a card that viewers would see nothing of is not called, nor the next one to come', async () => {
  // Without a pit cycle the card of those who stayed out has nothing to show. The rest of the demo
  // data is kept.
  const session = { ...demoTopicPayload.session, pitCycle: null };
  const { host, key, dock } = open(
    {
      overlayThemes: { leaderboard: 'kelp' },
      ovalPylon: { dock: { items: ['spotlight', 'stayedOut', 'telemetry'] } },
      // Nobody is picked yet.
      onesToWatch: { source: 'manual' },
    },
    <LiveDataOverrideContext value={{ ...demoTopicPayload, session }}>
      <StudioContext value={studio}>
        <TowerCards />
      </StudioContext>
    </LiveDataOverrideContext>,
  );
  const card = (name: string) => host.querySelector(`section[aria-label="${name}"]`);
  // The first button of the group is the one that calls the card.
  const canCall = (name: string) =>
    !card(name)?.querySelector<HTMLButtonElement>('[role="group"] button')?.disabled;
  expect(['Driver spotlight', 'Stayed out', 'Telemetry'].map(canCall)).toEqual([false, false, true]);
  expect(card('Stayed out')?.textContent).toContain('Nothing to show yet');
  // Spotlight and stayedOut come first in the items but are both empty, so the next one to come is
  // telemetry.
  await userEvent.click(key('Next'));
  expect(dock().fire?.kind).toBe('telemetry');
});

test('the recap is called only where it waits for that', async () => {
  // With the default config the recap doesn't wait to be fired, so its key starts out disabled.
  const { host, store } = open({}, <RaceRecapCard />);
  const fire = host.querySelector('[role="group"] button') as HTMLButtonElement;
  expect(fire.disabled).toBe(true);
  store.change({ ovalPylon: { raceRecapShow: { show: 'fired' } } });
  await vi.waitFor(() => expect(fire.disabled).toBe(false));
  await userEvent.click(fire);
  // One click does two things: it switches the overlay on and raises the number that fires it
  // above zero.
  expect(store.read().features['race-recap']).toBe(true);
  expect(store.read().ovalPylon.raceRecapShow.fire).toBeGreaterThan(0);
});

/** The answer comes when the test gives it. */
function holdUpload(): (body: object) => void {
  // Does nothing until a request is sent; send() then puts the real answer here. A test must
  // therefore have picked its file before it answers.
  let end = (_: object) => {};
  vi.stubGlobal(
    'XMLHttpRequest',
    class {
      /**
       * Only as much of a request as the upload touches. The status is fixed at 200, so whether it
       * went well is told by the body alone.
       */
      upload = {};
      status = 200;
      responseText = '';
      onloadend = () => {};
      open() {}
      setRequestHeader() {}
      send() {
        // An arrow function, so "this" is still the request when the test answers later. The text
        // has to be set before onloadend, which is where it is read.
        end = (body) => {
          this.responseText = JSON.stringify(body);
          this.onloadend();
        };
      }
    },
  );
  // Wrapped because "end" is replaced on sending: handing out "end" itself would hand out the
  // empty function it holds now.
  return (body) => end(body);
}

const film = new File(['film'], 'flag.webm', { type: 'video/webm' });
/**
 * The default of 900 stands in for undefined only. A null given on purpose goes through and means
 * that the length is unknown.
 */
const stored = (url: string, durationMs: number | null = 900) => ({ ok: true, url, info: { durationMs } });
const upload = (host: HTMLElement) =>
  userEvent.upload(host.querySelector('input[type="file"]') as HTMLInputElement, film);

test('what another window changes during an upload survives it', async () => {
  const answer = holdUpload();
  const { host, store } = open({}, <StateWipeVideo state="green" label="Green flag" />);
  await upload(host);
  const caution = { url: '/assets/bumper/c', durationMs: 500 };
  // Comes between the pick and the answer. The video of another state and a value beside the map
  // must both still be there once the green one is stored.
  store.change({ ovalPylon: { stateWipeVideos: { caution }, panes: { top: 5 } } });
  answer(stored('/assets/bumper/g'));
  const green = { url: '/assets/bumper/g', durationMs: 900 };
  await vi.waitFor(() => expect(store.read().ovalPylon.stateWipeVideos).toEqual({ caution, green }));
  expect(store.read().ovalPylon.panes.top).toBe(5);
});

test('a video that doesn’t say how long it is joins no list', async () => {
  const answer = holdUpload();
  const clip = (name: string) => ({ url: `/assets/bumper/${name}`, durationMs: 900 });
  const { host, store, key } = open(
    { driverCard: { sponsorVideo: { clips: [clip('a'), clip('b'), clip('c')], fire: 3 } } },
    <CardVideoCard />,
  );
  // Shortens the list to the last letter of each url, so three clips read "abc".
  const names = () =>
    store
      .read()
      .driverCard.sponsorVideo?.clips.map(({ url }) => url.at(-1))
      .join('');
  await upload(host);
  // The upload itself succeeds; it is the missing length that brings the alert and keeps the list
  // at three.
  answer(stored('/assets/bumper/d', null));
  await vi.waitFor(() => expect(host.querySelector('[role="alert"]')).not.toBeNull());
  expect(names()).toBe('abc');
  // The label counts from 1, so this takes out index 1, which is "b".
  await userEvent.click(key('Remove video 2'));
  expect(names()).toBe('ac');
  // Removing a clip sends the clips alone, so the count of plays stays at 3.
  expect(store.read().driverCard.sponsorVideo?.fire).toBe(3);
});

test('only a whole plan of stages is stored, and another window’s is taken over', async () => {
  const { host, store, key } = open({ ovalPylon: { stageMode: 'auto' } }, <StagesEditor />);
  const laps = () => store.read().ovalPylon.stageLaps;
  // In the automatic mode there is nothing to choose from.
  expect(host.querySelector('select')).toBeNull();
  await userEvent.click(key('Enter laps of my own'));
  expect(store.read().ovalPylon.stageMode).toBe('manual');
  await userEvent.click(key('Add a stage'));
  await userEvent.click(key('Add a stage'));
  const fields = () => [...host.querySelectorAll<HTMLInputElement>('ol input')];
  // The second field is still empty, so the plan isn't whole: 40 stays in its field, the empty one
  // is marked, and nothing is stored.
  await userEvent.type(fields()[0] as Element, '40{Enter}');
  expect(laps()).toEqual([]);
  expect(fields().map((field) => field.ariaInvalid)).toEqual([null, 'true']);
  await userEvent.type(fields()[1] as Element, '20{Enter}');
  // Both are filled in now, and they are stored in rising order although 40 was typed first.
  expect(laps()).toEqual([20, 40]);
  store.change({ ovalPylon: { stageLaps: [15] } });
  // The two fields give way to the one stage that the other window stored.
  await vi.waitFor(() => expect(fields().map(({ value }) => value)).toEqual(['15']));
});
