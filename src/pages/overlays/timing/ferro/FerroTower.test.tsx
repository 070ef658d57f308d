/*
 * Draws the whole tower from demo payloads and checks what stands in the page, down to measured
 * places and running animations. The tests show a Tower under one flag, then update the same tree
 * with another, because the news come from the change and not from a fresh start. What appears
 * only after effects or animations is waited for; the check for news replaced at once deliberately
 * isn't.
 */
import { expect, test, vi } from 'vitest';
import type { SessionKind, SimFlag } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { simCar } from '../../../../../tests/lib/simCar.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { OverlayFrame } from '../../../core/frame/OverlayFrame.tsx';
import { demoTopicPayload } from '../../../core/live/demoPayloads.ts';
import { LiveDataOverrideContext } from '../../../core/live/LiveDataOverrideContext.ts';
import { SceneConfigOverrideContext } from '../../../core/scene/SceneConfigOverrideContext.ts';
import { loadThemeSheet } from '../../../core/theme/loadThemeSheet.ts';
import { FerroTower } from './FerroTower.tsx';

/**
 * The threshold lies between the two intervals that field() hands out, 0.3 s and 4 s, so that one
 * car stands out as the attacker.
 */
const config = {
  ...defaultSceneConfig,
  overlayThemes: { leaderboard: 'ferro-signal' },
  leaderboard: { ...defaultSceneConfig.leaderboard, battleHighlight: true, battleThresholdSec: 1 },
};

interface TowerProps {
  cars: StandingsCar[];
  flag: SimFlag;
  sessionKind?: SessionKind;
}

function Tower({ cars, flag, sessionKind = 'race' }: TowerProps) {
  const { session, liveData } = demoTopicPayload;
  // The fastest lap and race control are emptied, so that the flag is what differs between two
  // renders and the demo data bring no news of their own.
  const payloads = {
    ...demoTopicPayload,
    standings: { cars },
    liveData: { ...liveData, flag, fastestLap: null },
    session: { ...session, sessionKind, racePhase: 'racing' as const, raceControl: null },
  };
  return (
    <SceneConfigOverrideContext value={config}>
      <LiveDataOverrideContext value={payloads}>
        <OverlayFrame overlayKey="leaderboard">
          <FerroTower />
        </OverlayFrame>
      </LiveDataOverrideContext>
    </SceneConfigOverrideContext>
  );
}

/**
 * The index of the close car counts from 0: field(17, 5) puts the sixth car 0.3 s behind the one
 * ahead.
 */
const field = (count: number, close: number) =>
  Array.from({ length: count }, (_, index) =>
    simCar(index, {
      position: index + 1,
      classPosition: index + 1,
      classIntervalSec: index === close ? 0.3 : 4,
      trackLoc: 'on-track',
    }),
  );

test('the closest fight is named beside its rows, and a restart takes the head for a moment', async () => {
  await loadThemeSheet('ferro-signal');
  const { host, update } = show(<Tower cars={field(17, 5)} flag="caution" />);
  await vi.waitFor(() => expect(host.querySelector('[data-band="sc"]')).toBeTruthy());
  const tower = host.querySelector<HTMLElement>('.lb-tower');
  // With the band and the safety car above them, all rows keep to the tower's place.
  await vi.waitFor(() => expect(tower?.offsetHeight).toBeLessThanOrEqual(612));

  update(<Tower cars={field(17, 5)} flag="green" />);
  await vi.waitFor(() => expect(host.querySelector('[data-take="green"]')).toBeTruthy());
  // The safety car drives out of the picture before it is gone.
  expect(host.querySelector('.fe-pace')?.getAnimations()).toHaveLength(1);
  await vi.waitFor(() => expect(host.querySelector('.fe-pace')).toBeNull());
  const topOf = (element: Element | null | undefined) => element?.getBoundingClientRect().top ?? Number.NaN;
  await vi.waitFor(() => {
    // The attacker has index 5, and the bracket hangs on the row ahead of it, index 4. The wait
    // repeats the measuring until both tops lie within 3 px.
    const attacked = host.querySelectorAll('.lb-row')[4];
    expect(Math.abs(topOf(host.querySelector('.fe-duel')) - topOf(attacked))).toBeLessThan(3);
  });
});

test('news that are replaced at once never show whole', async () => {
  await loadThemeSheet('ferro-signal');
  const { host, update } = show(<Tower cars={field(9, 5)} flag="caution" />);
  await vi.waitFor(() => expect(host.querySelector('[data-band="sc"]')).toBeTruthy());
  update(<Tower cars={field(9, 5)} flag="green" />);
  // There is no wait between the two updates, so red arrives before green has begun to open.
  update(<Tower cars={field(9, 5)} flag="red" />);
  const green = host.querySelector('[data-take="green"]');
  // An inset of 100% from the right cuts the element off over its full width. Without the element,
  // null is compared and the test fails as well.
  expect(green && getComputedStyle(green).clipPath).toBe('inset(0% 100% 0% 0%)');
});

test('a flag in qualifying, which has no bands, lights its lamp', async () => {
  const { host, update } = show(<Tower cars={field(3, 1)} flag="red" sessionKind="qualifying" />);
  // Looked up anew at each call, as the head may not be there yet on the first tries.
  const line = () => host.querySelector<HTMLElement>('.fe-head')?.dataset.line;
  await vi.waitFor(() => expect(line()).toBe('red'));
  update(<Tower cars={field(3, 1)} flag="checkered" sessionKind="qualifying" />);
  await vi.waitFor(() => expect(line()).toBe('chq'));
});
