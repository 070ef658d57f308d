/*
 * Mounts a tiny component that prints what useEarlyPost answers, with the live topics overridden,
 * then checks withFinish by itself on a plain race. The first test varies the template and the
 * phase of the race, the second the caution count of a stored finish.
 */
import { afterEach, expect, test, vi } from 'vitest';
import type { FrozenReport } from '#common/domain/bridge/reports.ts';
import { createOverlayFromTemplate, findTemplate, type TemplateEntry } from '#common/templates/registry.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { demoTopicPayload } from '../../../core/live/demoPayloads.ts';
import { LiveDataOverrideContext } from '../../../core/live/LiveDataOverrideContext.ts';
import { useEarlyPost, withFinish } from './lastFinish.ts';

afterEach(() => void vi.restoreAllMocks());

test.each([
  ['socialChampionship', 'racing', 'table'],
  ['socialChampionship', 'cooldown', 'uncounted'],
  // It tells the points that the race would bring.
  ['champAsItStands', 'racing', 'places'],
  ['champAsItStands', 'cooldown', null],
] as const)('what a post made of %s lacks while the race is at "%s": %s', (id, racePhase, lacks) => {
  // The body carries no finish, so what the post lacks follows from the overridden topics alone.
  vi.spyOn(window, 'fetch').mockImplementation(async () => Response.json({ ok: false, error: 'away' }));
  const { session, championship } = demoTopicPayload;
  const post = {
    ...createOverlayFromTemplate(findTemplate(id) as TemplateEntry, 'Post'),
    canvas: { w: 1080, h: 1080 },
  };
  const Lacking = () => <output>{String(useEarlyPost(post))}</output>;
  // Standings are projected in each row. So the phase decides for socialChampionship: "table"
  // while the race runs, "uncounted" once it doesn't.
  const race = {
    session: { ...session, sessionKind: 'race', racePhase },
    championship: {
      ...championship,
      standings: championship.standings && { ...championship.standings, projected: true },
    },
  } as const;
  const { host } = show(
    <LiveDataOverrideContext value={race}>
      <Lacking />
    </LiveDataOverrideContext>,
  );
  expect(host.textContent).toBe(String(lacks));
});

test.each([2, 0, null])(
  'a post of a race with %s cautions counted says just that, not 0 for unknown',
  (counted) => {
    const { session, standings, liveData } = demoTopicPayload;
    // A practice hasn't ended as a race, so withFinish merges the finish instead of handing the
    // race back early.
    const practice = { session: { ...session, sessionKind: 'practice' as const }, standings, liveData };
    const finish = { ...session, cars: standings.cars, cautionCount: counted } as unknown as FrozenReport;
    // An unknown count arrives as undefined and is folded back to null here, while 0 passes both
    // ?? untouched.
    expect(withFinish(practice, finish).liveData?.cautionCount ?? null).toBe(counted);
  },
);
