/*
 * Plays takeovers through `AnyBoardTakeover` and checks the plate that is marked active.
 * `configure` injects a session payload with the wanted settings, as if the service had sent it. A
 * raised `fire` number starts a play, so tests that fire mount the component first and raise the
 * number afterwards.
 */
import { flushSync } from 'react-dom';
import { beforeAll, expect, test } from 'vitest';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { defaultSceneConfig, type ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import { rendered } from '../../../../../tests/setup/rendered.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { demoTopicPayload } from '../../../core/live/demoPayloads.ts';
import { getOverlayHubClient } from '../../../core/live/pageClient.ts';
import { preparePage } from '../../../core/page/lazyPage.ts';
import { AnyBoardTakeover, loadTakeover } from './AnyBoardTakeover.tsx';

// The takeover is imported lazily, so it is loaded before any test shows it.
beforeAll(() => preparePage(loadTakeover));

/**
 * The clip of 'b' does not exist and never gets ready. 'p' has no label and takes no event from
 * the session, which leaves the partner's name as its only text.
 */
const presets = [
  { id: 'a', name: 'A', label: 'First' },
  { id: 'b', name: 'B', style: 'video', label: 'Clip', video: { url: 'missing.mp4', durationMs: 9000 } },
  { id: 'r', name: 'R', style: 'ribbon' },
  { id: 'p', name: 'P', eventFromSession: false, sponsors: [{ partnerId: 'oils', slot: 'plate' }] },
] as const;

const partners = [{ id: 'oils', name: 'Kessel Oils' }];

/**
 * Each call starts from the default config, so settings of an earlier call do not carry over. The
 * settings given come last and can override `anyBoard`.
 */
async function configure(boardTakeover: ScenePatch['boardTakeover'], themeId = 'qor-broadcast') {
  const sceneConfig = mergeSceneConfig(defaultSceneConfig, {
    partners,
    boardTakeover: { presets, anyBoard: true, ...boardTakeover },
  });
  const theme = { ...demoTopicPayload.session.theme, themeId };
  flushSync(() =>
    getOverlayHubClient().injectPayload('session', {
      ...demoTopicPayload.session,
      sceneConfig,
      theme,
    } as never),
  );
  await rendered();
}

const plate = () => document.querySelector<HTMLElement>('.board-takeover.is-active');

test('a play keeps the preset that it began with; a video that is not there yet leaves it to a plate', async () => {
  await configure({ fireTarget: 'a', fire: 4 });
  show(<AnyBoardTakeover />);
  await rendered();
  // The number found at mounting is no request; only the step from 4 to 5 plays.
  expect(plate()).toBeNull();
  await configure({ fireTarget: 'a', fire: 5 });
  expect(plate()?.textContent).toBe('FIRST');
  await configure({ fireTarget: 'b', fire: 5 });
  // The target is now 'b', but `fire` is still 5, so the running play keeps 'a'.
  expect(plate()?.textContent).toBe('FIRST');
  await configure({ fireTarget: 'b', fire: 6 });
  expect(plate()?.textContent).toBe('CLIP');
  // In place of a video the plate takes the 'wipe' look and the clip's own 9000 ms.
  expect(plate()?.dataset.style).toBe('wipe');
  expect(plate()?.style.getPropertyValue('--bt-duration')).toBe('9000ms');
});

test('a partner without a logo is named', async () => {
  await configure({ fireTarget: 'p', fire: 4 });
  show(<AnyBoardTakeover />);
  await rendered();
  await configure({ fireTarget: 'p', fire: 5 });
  expect(plate()?.textContent).toBe('Kessel Oils');
});

test('only on boards that have no takeover of their own, and only if the operator wants it', async () => {
  await configure({ held: true });
  show(<AnyBoardTakeover />);
  await rendered();
  expect(plate()).not.toBeNull();
  await configure({ held: true }, 'oval-pylon');
  expect(plate()).toBeNull();
  // The theme goes back to the default one here, so `anyBoard` alone keeps the plate away.
  await configure({ held: true, anyBoard: false });
  expect(plate()).toBeNull();
});

test('what stands beside a board goes while its rows are covered, but not for a ribbon along its foot', async () => {
  await configure({});
  const { host } = show(
    <section>
      <i data-beside="" />
      <AnyBoardTakeover />
    </section>,
  );
  await rendered();
  const beside = host.querySelector('[data-beside]') as Element;
  const opacityAfter = async (fireTarget: string, fire: number) => {
    await configure({ fireTarget, fire });
    // Read before the fade has ended, the opacity would lie somewhere between 0 and 1.
    await Promise.all(beside.getAnimations().map(({ finished }) => finished));
    return getComputedStyle(beside).opacity;
  };
  // The calls run one after the other, as `fire` has to rise from 1 to 2.
  expect([await opacityAfter('r', 1), await opacityAfter('a', 2)]).toEqual(['1', '0']);
});
