/*
 * Runs the stings panel and a time field in a browser, pressing buttons as a user would. The tests
 * share one `config`: a change that is sent through the client is caught, merged into it and
 * injected again as a session payload. The tests can therefore check `config` right after a press,
 * and the panel shows the new state. Before each test the config goes back to its default.
 */
import { useState } from 'react';
import { flushSync } from 'react-dom';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { mediaItem } from '#common/domain/scene/media/item.ts';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { defaultSceneConfig, type ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import { read } from '#common/domain/scene/section.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { demoTopicPayload } from '../../core/live/demoPayloads.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { preparePage } from '../../core/page/lazyPage.ts';
import { LeadField } from './MsField.tsx';
import { partnerPieces } from './partnerPieces.ts';
import { StingsDockPanel } from './StingsDockPanel.tsx';

const client = getOverlayHubClient();
let config = defaultSceneConfig;

/**
 * Patches add up within a test, since each is merged into the result of the one before. Because of
 * flushSync the page is up to date when this returns.
 */
function configure(patch: ScenePatch) {
  config = mergeSceneConfig(config, patch);
  flushSync(() => client.injectPayload('session', { ...demoTopicPayload.session, sceneConfig: config }));
}

beforeEach(() => {
  localStorage.setItem('qor.panel.block.stings.studio', '1');
  config = defaultSceneConfig;
  // Takes the place of the service: without it a press would change neither `config` nor what is
  // shown.
  vi.spyOn(client, 'setSceneConfig').mockImplementation((patch) => {
    configure(patch);
    return true;
  });
});
afterEach(() => vi.restoreAllMocks());

/** By its words or its name; of several the last. */
function press(name: string) {
  const named = [...document.querySelectorAll('button')].filter(
    (button) => button.textContent === name || button.ariaLabel === name,
  );
  // Without this check a wrong name would press nothing and go unnoticed, as `?.` skips a missing
  // button.
  expect(named, name).not.toEqual([]);
  flushSync(() => named.at(-1)?.click());
}

// The replay choice 'c' becomes null but stays armed, and the live choice 'other' is left alone.
// The same goes for a deleted preset: only the choice that named it is emptied.
test('what is deleted is chosen nowhere any more', () => {
  const clip = read(mediaItem, { id: 'c', name: 'C', role: 'sting', mediaUrl: '/c.webm' });
  configure({
    media: { items: [clip], replaySting: { armed: true, stingId: 'c' }, liveSting: { stingId: 'other' } },
    stings: { replayTakeover: 'tk-timecode', liveTakeover: 'tk-crt' },
  });
  show(<StingsDockPanel />);
  press('Delete');
  press('Delete');
  expect(config.media).toMatchObject({
    items: [],
    replaySting: { armed: true, stingId: null },
    liveSting: { stingId: 'other' },
  });
  press('Delete this sting');
  press('Delete');
  expect(config.stings).toMatchObject({ replayTakeover: null, liveTakeover: 'tk-crt' });
  expect(config.stings.takeoverPresets).toHaveLength(9);
});

// Two causes are removed one after the other: first the pop-up, then the feature. Each has a
// button with the same words, so the last line proves that no cause is left.
test('stings that are armed but can not play say why, and are switched on there', () => {
  configure({ popups: { stings: false } });
  show(<StingsDockPanel />);
  expect(document.body.textContent).toContain('“Replay stings” is off among the pop-ups');
  press('Switch on');
  expect(config.popups.stings).toBe(true);
  expect(document.body.textContent).toContain('their graphic is off');
  press('Switch on');
  expect(config.features.stings).toBe(true);
  expect(document.body.textContent).not.toContain('Switch on');
});

test('partners can be placed while their sting is edited', async () => {
  // The editor is a lazy import and the presses below don't wait, so it has to be loaded first.
  await preparePage(partnerPieces.placements);
  configure({ partners: [{ id: 'p', name: 'P', logo: '/p.png', knockout: true }] });
  show(<StingsDockPanel />);
  press('Edit');
  press('Place a partner');
  press('Save');
  expect(config.stings.takeoverPresets[0]).toMatchObject({ sponsors: [{ partnerId: 'p', slot: 'corner' }] });
});

test('an upload goes on while the panel is closed, which then says how it has ended', async () => {
  let finish = () => {};
  let answer: object = { ok: false, error: 'disk_full' };
  vi.stubGlobal(
    'XMLHttpRequest',
    class {
      upload = {};
      status = 200;
      /**
       * Read when a request is created, so `answer` must be set before the upload that shall get
       * it.
       */
      responseText = JSON.stringify(answer);
      onloadend = () => {};
      open() {}
      setRequestHeader() {}
      send() {
        // A request ends only when the test calls `finish`, which leaves time to close the panel
        // in between.
        finish = () => this.onloadend();
      }
    },
  );
  const old = { id: 'c', name: 'C', role: 'sting', mediaUrl: '/old.webm', durationMs: 5000 };
  configure({ media: { items: [read(mediaItem, old)] } });
  const { host, update } = show(<StingsDockPanel />);
  flushSync(() => host.querySelector<HTMLElement>('.stg-name ~ .stg-set [aria-label=Edit]')?.click());
  const upload = async () => {
    await userEvent.upload(host.querySelector('input[type=file]') as Element, new File(['film'], 'new.webm'));
    // Takes the panel off the page while the request is still under way.
    update(null);
  };
  const failure = () => host.querySelector('.stg-editor [role=alert]')?.textContent;
  await upload();
  finish();
  update(<StingsDockPanel />);
  await expect.poll(failure).toBeTruthy();
  answer = { ok: true, url: '/new.webm', info: { durationMs: 900.4 } };
  await upload();
  update(<StingsDockPanel />);
  // The new upload has cleared the old failure, though it hasn't ended yet; until then saving is
  // disabled.
  expect(failure()).toBeUndefined();
  const save = () => host.querySelector<HTMLButtonElement>('.stg-editor .stg-keys button:last-child');
  expect(save()?.disabled).toBe(true);
  finish();
  await expect.poll(() => save()?.disabled).toBe(false);
  flushSync(() => save()?.click());
  // The length comes from the answer, rounded from 900.4, and replaces the old 5000.
  expect(config.media.items).toMatchObject([{ mediaUrl: '/new.webm', durationMs: 900 }]);
});

test('a rehearsal is none on air', () => {
  configure({ stings: { fire: { id: 'builtin:live', nonce: 4 } } });
  show(<StingsDockPanel />);
  press('Rehearse');
  // The fire on air keeps its nonce 4, while the preview counts for itself and starts at 1.
  expect(config.stings).toMatchObject({
    fire: { id: 'builtin:live', nonce: 4 },
    previewFire: { id: 'takeover:tk-timecode', nonce: 1, dir: 'replay' },
  });
});

test('arrow keys step a time, also from what is being typed', async () => {
  function Time() {
    const [ms, setMs] = useState<number | undefined>(1100);
    return <LeadField label="Time" value={ms} onChange={setMs} />;
  }
  const { host } = show(<Time />);
  const [seconds, rest] = host.querySelectorAll('input');
  if (!seconds || !rest) throw new Error('there are no fields');
  await userEvent.click(rest);
  await userEvent.keyboard('{ArrowUp}');
  await userEvent.fill(seconds, '4');
  await userEvent.keyboard('{ArrowDown}{ArrowDown}');
  // 1100 ms stand as 1 and 100. One step up makes the rest 110, and the typed 4 less two steps is
  // 2.
  expect([seconds.value, rest.value]).toEqual(['2', '110']);
  await userEvent.fill(seconds, '1.5');
  await userEvent.keyboard('{Enter}');
  // A fraction of a second moves to the other field: 1.5 becomes 1 and 500.
  expect([seconds.value, rest.value]).toEqual(['1', '500']);
});
