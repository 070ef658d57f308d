import { useState } from 'react';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import type { RacePhase, SessionKind, SimFlag } from '#common/domain/enums.ts';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { simCar } from '../../../../../tests/lib/simCar.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { CoverProvider, useCoverReport } from '../../../core/frame/covers.tsx';
import { demoTopicPayload } from '../../../core/live/demoPayloads.ts';
import { LiveDataOverrideContext } from '../../../core/live/LiveDataOverrideContext.ts';
import { SceneConfigOverrideContext } from '../../../core/scene/SceneConfigOverrideContext.ts';
import { DraftPacks } from './DraftPacks.tsx';

/** Seconds behind the leader, on a lap of 50 s. */
const cars = [0, 0.4, 0.8, 5, 5.5, 5.9, 12].map((behind, index) =>
  simCar(index, { lapDistPct: 0.9 - behind / 50, avgLapTimeSec: 50 }),
);

/**
 * Renders the packs for one situation; the defaults describe a green-flag race in English, so a
 * test names just what it changes.
 */
function words(
  trackType: string,
  showOnAllTracks = false,
  language: 'en' | 'de' = 'en',
  flag: SimFlag = 'green',
  racePhase: RacePhase = 'racing',
  sessionKind: SessionKind = 'race',
) {
  const { host } = show(
    <SceneConfigOverrideContext
      value={mergeSceneConfig(defaultSceneConfig, { language, draftPacks: { showOnAllTracks } })}
    >
      <LiveDataOverrideContext
        value={{
          session: { ...demoTopicPayload.session, trackType, sessionKind, racePhase },
          liveData: { ...demoTopicPayload.liveData, flag },
          standings: { cars },
        }}
      >
        <DraftPacks />
      </LiveDataOverrideContext>
    </SceneConfigOverrideContext>,
  );
  // Gives back a reader instead of the words, so that a test can look again after a later render.
  return () => [...host.querySelectorAll('.draft-pack')].map(({ textContent }) => textContent);
}

test('tells the packs of a superspeedway, and of other tracks only where the operator wants them', async () => {
  // The cars at 0, 0.4 and 0.8 s form the lead pack, those at 5, 5.5 and 5.9 s the second, and the
  // one at 12 s is left over. The gap runs from the last car ahead to the next leader: 5 - 0.8 =
  // 4.2.
  const packs = ['Lead pack3 cars', '+4.2s2nd pack3 cars', '1 straggler'];
  expect(words('super speedway')()).toEqual(packs);
  expect(words('road course')()).toEqual([]);
  expect(words('road course', true)()).toEqual(packs);
  const german = words('super speedway', false, 'de');
  // The German words may arrive after the first render, so this waits for them where the English
  // ones are read at once.
  await vi.waitFor(() => expect(german()[1]).toBe('+4.2s2. Gruppe3 Autos'));
});

test.each<[SimFlag, RacePhase, SessionKind]>([
  ['caution', 'racing', 'race'],
  ['green', 'pre', 'race'],
  ['checkered', 'checkered', 'race'],
  ['green', 'racing', 'qualifying'],
])('a field that lines up, comes home or isn’t racing runs in no packs: %s, %s, %s', (flag, phase, kind) => {
  // The track is the one that shows packs in the test above, so the empty list is due to the flag,
  // phase or session.
  expect(words('super speedway', false, 'en', flag, phase, kind)()).toEqual([]);
});

test.each([
  ['short', 400, 1032],
  ['long', 760, null],
])('packs stand in the middle of their place, and clear of a driver’s card: %s', async (_, width, middle) => {
  // The component reckons with a picture 1920 px wide, so the page needs that width for the pixel
  // figures to fit.
  await page.viewport(1920, 1080);
  const { host } = show(
    <SceneConfigOverrideContext
      value={mergeSceneConfig(defaultSceneConfig, { draftPacks: { showOnAllTracks: true } })}
    >
      <LiveDataOverrideContext
        value={{
          session: { ...demoTopicPayload.session, sessionKind: 'race', racePhase: 'racing' },
          liveData: { ...demoTopicPayload.liveData, flag: 'green' },
          standings: { cars },
        }}
      >
        <CoverProvider>
          <Card width={width} />
          <DraftPacks />
        </CoverProvider>
      </LiveDataOverrideContext>
    </SceneConfigOverrideContext>,
  );
  // The empty rectangle stands for packs that aren't there yet; its zeros fail both checks, so the
  // waiting goes on.
  const place = () => host.querySelector('.draft-packs')?.getBoundingClientRect() ?? new DOMRect();
  // The short card ends at 48 + 400 = 448, well before the packs' place at 720, and they keep
  // their middle. The long one ends at 808, so with a gap of 12 they may not begin before 820.
  if (middle) await vi.waitFor(() => expect(place().x + place().width / 2).toBeCloseTo(middle, 0));
  else await vi.waitFor(() => expect(place().x).toBeGreaterThanOrEqual(48 + width + 12));
});

/**
 * Stands in for the driver's card and reports its element as a cover. The element is held in
 * state, not in a ref, so that setting it renders again and the report gets the real element
 * instead of null.
 */
function Card({ width }: { width: number }) {
  const [host, setHost] = useState<Element | null>(null);
  useCoverReport('driver-shown', host, true);
  return (
    <div ref={setHost} style={{ position: 'absolute', bottom: 50, left: 48 }}>
      <div style={{ width, height: 152 }} />
    </div>
  );
}
