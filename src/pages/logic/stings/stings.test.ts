/*
 * Follows a sting from its trigger to its timing: the edge finder turns looks at the replay into
 * moments, the choosers turn moments and fires into a sting on an overlay, and the planners place
 * the jump behind its cover. Scenes are the default with patches on top, so the results for
 * takeovers also depend on the default presets and their styles.
 */
import { expect, test } from 'vitest';
import type { ReplayState } from '#common/domain/enums.ts';
import { mediaItem } from '#common/domain/scene/media/item.ts';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { defaultSceneConfig, type ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import { read } from '#common/domain/scene/section.ts';
import { firstReplayEdge, replayEdgeStep } from './replayEdgeStep.ts';
import { heldSting, mediaStingFor } from './stingItems.ts';
import { firedSting, flagMomentSting, momentLook, replayMomentSting } from './stingPlay.ts';
import { liveOutTimingPlan, missingCoverMs, stingTimingPlan } from './stingTimingPlan.ts';

const onAir = mergeSceneConfig(defaultSceneConfig, { features: { stings: true, 'flag-stings': true } });
const config = (patch: ScenePatch = {}) => mergeSceneConfig(onAir, patch);

type Look = [state: ReplayState, frame: number, framesToLive: number];

// Each row gives the looks in order and the moment expected from each one. In the short pause, 60
// frames from live is within 120, so frame 900 is remembered; running on at 905 is 5 frames away
// and counts as no replay, nor does the return to live. Going back to 400 is 500 frames away, so
// that one is a replay.
test.each<[string, Look[], (string | null)[]]>([
  [
    'a jump into a running replay and back',
    [
      ['live', 900, 0],
      ['playing', 400, 500],
      ['live', 990, 0],
    ],
    [null, 'replay', 'live'],
  ],
  [
    'a replay that is first held',
    [
      ['live', 900, 0],
      ['paused', 400, 500],
      ['playing', 400, 500],
    ],
    [null, null, 'replay'],
  ],
  [
    'one that never ran',
    [
      ['live', 900, 0],
      ['paused', 400, 500],
      ['live', 990, 0],
    ],
    [null, null, null],
  ],
  [
    'a pause of the live picture',
    [
      ['live', 900, 0],
      ['paused', 900, 60],
      ['playing', 905, 300],
      ['live', 990, 0],
    ],
    [null, null, null, null],
  ],
  [
    'a pause from which the operator goes back',
    [
      ['live', 900, 0],
      ['paused', 900, 60],
      ['playing', 400, 600],
    ],
    [null, null, 'replay'],
  ],
  [
    'a page that opens in a replay',
    [
      ['playing', 400, 500],
      ['paused', 500, 500],
      ['live', 990, 0],
    ],
    [null, null, 'live'],
  ],
])('%s', (_, looks, moments) => {
  // `true` makes the last row work: a replay already running at the first look counts as played,
  // so only its end gives a moment.
  let edge = firstReplayEdge(true);
  const seen = looks.map(([state, frame, framesToLive]) => {
    const step = replayEdgeStep(edge, { state, frame, framesToLive });
    // The step keeps nothing itself; without handing its edge on, every look would be a first one
    // and give null.
    edge = step.edge;
    return step.moment;
  });
  expect(seen).toEqual(moments);
});

test('the replay is held behind the cover and runs when the sting opens', () => {
  const covered = { id: 'x', durationMs: 3000, coverStartMs: 1000, coverEndMs: 1400 };
  // Ten seconds back need 150 + 15 * 10 = 300 ms to land, so the command leaves at 1000 - 300 =
  // 700. The reveal is the middle of the cover, 1200, and the cut must be done 60 ms before it.
  // The 400 goes unused here, as the cover supplies the lead.
  expect(stingTimingPlan(covered, 400, 10)).toMatchObject({
    commandAtMs: 700,
    cutEarliestMs: 1000,
    cutDeadlineMs: 1140,
    revealAtMs: 1200,
    fits: true,
  });
  // With no cover the given lead decides: 3000 - 400 = 2600 for the reveal, and the cut 400 ms
  // earlier.
  expect(stingTimingPlan({ id: 'x', durationMs: 3000 }, 400, 10)).toMatchObject({
    commandAtMs: 0,
    cutEarliestMs: 0,
    cutDeadlineMs: 2200,
    revealAtMs: 2600,
    fits: null,
  });
  // The latest command that still lands in time is 1400 - 40 - 150 = 1210, so the middle at 1200
  // stands.
  expect(liveOutTimingPlan(covered, 400)).toMatchObject({ commandAtMs: 1200, landingMs: 1350, fits: true });
});

test('every style covers the landing of a short jump and of the way back, with the partner it shows', () => {
  const partners = [{ id: 'p', name: 'P', logo: '/p.png', knockout: false }];
  for (const { id } of defaultSceneConfig.stings.takeoverPresets) {
    const armed = config({ media: { replaySting: { armed: true, stingId: `takeover:${id}` } }, partners });
    const item = mediaStingFor(armed, 'replay');
    // A preset that yields no sting gives undefined and fails here as well; the id names the
    // culprit.
    expect(item && stingTimingPlan(item, 400, 6).fits, id).toBe(true);
    expect(item && liveOutTimingPlan(item, 400).fits, id).toBe(true);
  }
  const presets = defaultSceneConfig.stings.takeoverPresets.map((preset) => ({
    ...preset,
    sponsors: [{ partnerId: 'p', slot: 'plate' as const }],
  }));
  const sponsored = config({
    media: { replaySting: { stingId: 'takeover:tk-lightrip' } },
    partners,
    stings: { takeoverPresets: presets },
  });
  // The plate sets no time of its own and gets 800 ms: 820 + 800 for the length, 500 + 800 for the
  // end of the cover.
  expect(mediaStingFor(sponsored, 'replay')).toMatchObject({ durationMs: 1620, coverEndMs: 1300 });
});

test('an armed sting takes the place of the one that marks the moment, while it can play', () => {
  const clip = read(mediaItem, { id: 'c', role: 'sting', mediaUrl: '/c.webm', replayIn: true });
  const armed = { replaySting: { armed: true }, liveSting: { armed: true } };
  expect(replayMomentSting(config({ media: { ...armed, items: [clip] } }), 'replay')).toBeNull();
  // The clip is flagged for the way in only, so nothing armed can cover the way back and the band
  // plays.
  expect(replayMomentSting(config({ media: { ...armed, items: [clip] } }), 'live')).toMatchObject({
    kind: 'band',
  });
  expect(replayMomentSting(config({ stings: { replayTakeover: 'tk-crt' } }), 'replay')).toMatchObject({
    kind: 'takeover',
  });
  expect(replayMomentSting(config({ popups: { stings: false } }), 'replay')).toBeNull();
});

test('a fire plays on the overlay that its sting belongs to', () => {
  const flags = config({
    flagStings: { enabled: true, moments: { caution: { style: 'takeover:tk-crt', holdMs: 900 } } },
  });
  // The id is the style of the caution moment and no replay choice uses it, so the flag claims it.
  expect(firedSting(flags, 'takeover:tk-crt', false)).toMatchObject({
    overlay: 'flag-stings',
    play: { kind: 'takeover', moment: 'caution' },
  });
  // No flag uses this one; during a replay it therefore counts as the way back to live.
  expect(firedSting(flags, 'takeover:tk-holo', true)).toMatchObject({
    overlay: 'stings',
    play: { moment: 'live' },
  });
  expect(firedSting(flags, 'takeover:gone', true)).toBeNull();
  expect(firedSting(flags, 'builtin:green', true)).toMatchObject({ overlay: 'flag-stings' });
  expect(flagMomentSting(flags, 'caution')).toMatchObject({ preset: { id: 'tk-crt' } });
  expect(flagMomentSting(config(), 'caution')).toBeNull();
  expect(momentLook(flags, 'caution').holdMs).toBe(900);
  expect(momentLook(flags, 'replay').holdMs).toBe(2100);
});

test('the cover of a full-screen sting waits for a long jump', () => {
  for (const { id } of defaultSceneConfig.stings.takeoverPresets) {
    const replaySting = { armed: true, stingId: `takeover:${id}` };
    const item = mediaStingFor(config({ media: { replaySting } }), 'replay');
    if (!item) throw new Error(id);
    // Landing takes 150 + 15 * 45 = 825 ms, longer than these covers last. The hold moves the
    // cover's end and the reveal but not its start, so the command time stays and the deadline
    // catches up.
    const holdMs = missingCoverMs(stingTimingPlan(item, 400, 45));
    expect(holdMs, id).toBeGreaterThan(0);
    expect(stingTimingPlan(heldSting(item, holdMs), 400, 45).fits, id).toBe(true);
  }
});
