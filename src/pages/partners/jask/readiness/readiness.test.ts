/*
 * Tests the rules behind the pre-show check without rendering anything: which rows the facts lead
 * to, what verdict they add up to, which cameras are listed, and how these are probed in turn.
 * Most tests go through check, which fills in harmless facts around the one under test, and told,
 * which cuts the rows of a group down to short strings. The last tests call studioCams and
 * createCamProbes directly.
 */
import { expect, test, vi } from 'vitest';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { newProfileScene } from '#common/domain/scene/newProfileScene.ts';
import type { ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import type { EntryProblem, EntryReport } from '#common/league/points/entryReport.ts';
import { createCamProbes } from './camProbes.ts';
import { type ReadinessFacts, readinessRows, type SessionFacts, verdictOf } from './readinessRows.ts';
import { studioCams } from './useStudioCams.ts';

/**
 * The base that tests vary: a connected race with one programme source and no overlay sources.
 */
const session: SessionFacts = {
  health: 'connected',
  source: 'irsdk',
  kind: 'Race',
  trackName: 'Ring',
  program: 1,
  overlays: [],
};

/**
 * The facts are spread last and win over the defaults. The features are emptied before the patch
 * is merged, so no graphic is on unless a test switches it on.
 */
function check(facts: Partial<ReadinessFacts>, scene: ScenePatch = {}) {
  return readinessRows({
    isLost: false,
    isUnsaved: false,
    session,
    cams: [],
    setup: null,
    entries: null,
    format: { hasStages: true, hasFuel: true },
    config: mergeSceneConfig({ ...newProfileScene, features: {} }, scene),
    ...facts,
  });
}
/**
 * Keeps the order of the rows, so the expectations below also pin down that order.
 */
const told = (rows: ReturnType<typeof check>, group: string) =>
  rows.filter((row) => row.group === group).map(({ id, status }) => `${id} ${status}`);

test.each<[string, Partial<SessionFacts> | null, string, string]>([
  ['a live simulator', {}, 'iracing.ok', 'ready'],
  ['another simulator', { source: 'acc' }, 'acc.ok', 'ready'],
  ['a made-up race', { source: 'mock' }, 'iracing.rehearsal', 'warning'],
  ['a simulator that fell silent', { health: 'stale' }, 'iracing.stale', 'warning'],
  ['no simulator', { health: 'searching' }, 'iracing.none', 'problem'],
  ['no session', null, 'iracing.none', 'problem'],
])('%s is named for what it is', (_, part, reason, status) => {
  // An empty part still gives the whole base session; only null stands for no session. The
  // simulator's row has to come first for this to find it.
  const [row] = check({ session: part && { ...session, ...part } });
  expect(row).toMatchObject({ reasonKey: `control.jask.pre.${reason}`, status });
});

test('a show whose changes are lost with a restart is not ready', () => {
  const rows = check({ isUnsaved: true });
  expect(told(rows, 'connections')).toEqual(['iracing ready', 'disk problem']);
});

test('nothing that the service said counts while it is away', () => {
  // The session handed in still claims to be connected and to have a programme source, yet the one
  // becomes a problem and the other a mere warning. The disk has no row here, as nothing is
  // unsaved.
  const rows = check({ isLost: true }, { features: { leaderboard: true } });
  expect(told(rows, 'connections')).toEqual(['iracing problem']);
  expect(told(rows, 'obs')).toEqual(['obs:program warning']);
});

// The columns are the title, what differs in the session, the graphics switched on, and the rows
// expected. With a programme source one row covers everything, although battle has no source of
// its own. Without it, graphics are listed one by one, and a missing one shows up as a problem of
// the programme, ahead of those that are ready.
test.each<[string, Partial<SessionFacts>, string[], string[]]>([
  ['nothing is switched on', {}, [], ['obs:none unused']],
  ['the program is there', { overlays: ['leaderboard'] }, ['leaderboard', 'battle'], ['obs:program ready']],
  [
    'each graphic has a source of its own',
    { program: 0, overlays: ['leaderboard', 'battle'] },
    ['leaderboard', 'battle'],
    ['obs:battle ready', 'obs:leaderboard ready'],
  ],
  [
    'one has no source',
    { program: 0, overlays: ['leaderboard'] },
    ['leaderboard', 'battle'],
    ['obs:program problem', 'obs:leaderboard ready'],
  ],
])('in OBS, %s', (_, part, on, expected) => {
  const features = Object.fromEntries(on.map((key) => [key, true]));
  expect(told(check({ session: { ...session, ...part } }, { features }), 'obs')).toEqual(expected);
});

test('a camera without a picture says why', () => {
  const cam = { kind: 'driver', id: '7', name: 'Mira' } as const;
  // A missing relay is told by a word in place of a finding, and undefined means that nobody has
  // looked yet. That last one is only a warning.
  const reasons = (['noRelay', { status: 'offline', at: 0 }, undefined] as const).map((probe) => {
    const row = check({ cams: [{ ...cam, probe }] }).find(({ id }) => id === 'cam:driver:7');
    return `${row?.reasonKey} ${row?.status}`;
  });
  expect(reasons).toEqual([
    ...['control.jask.pre.cams.noRelay problem', 'control.jask.pre.cams.offline problem'],
    'control.jask.pre.cams.unchecked warning',
  ]);
  // For a driver who isn't there, a working camera is merely unused, and a dead one is a warning
  // where it would otherwise be a problem.
  const ofAbsent = (['live', 'offline'] as const).map((status) => {
    const row = check({ cams: [{ ...cam, isAbsent: true, probe: { status, at: 0 } }] }).find(
      ({ id }) => id === 'cam:driver:7',
    );
    return `${row?.reasonKey} ${row?.status}`;
  });
  expect(ofAbsent).toEqual(['control.jask.pre.cams.absent unused', 'control.jask.pre.cams.offline warning']);
});

test('sponsors are looked through for what viewers would miss', () => {
  const partner = (id: string, logo: string) => ({ id, name: id, logo, knockout: true });
  const preset = (id: string, partnerId: string) => ({
    id,
    name: id,
    style: 'wipe' as const,
    sponsors: [{ partnerId, slot: 'plate' as const }],
  });
  const partners = [partner('a', '/a.png'), partner('b', '')];
  const presets = [preset('full', 'a'), preset('bare', 'b')];
  // Only green is at fault: it is on without a preset. Caution has one whose sponsor has a logo,
  // and white is off, so neither gets a row.
  const stateSponsors = {
    caution: { on: true, presetId: 'full' },
    green: { on: true, presetId: null },
    white: { on: false, presetId: null },
  };
  const faulty = check({}, { partners, boardTakeover: { enabled: true, presets, stateSponsors } });
  expect(told(faulty, 'sponsors')).toEqual([
    ...['spon:logo:b warning', 'spon:preset:bare warning'],
    ...['spon:state:green problem', 'spon:rotation problem'],
  ]);
  expect(told(check({}, { partners: [partner('a', '/a.png')] }), 'sponsors')).toEqual(['spon:ok ready']);
  // Empty names must not reach the screen as empty subjects; a text key stands in for them. Both
  // are reported because the partner has no logo.
  const nameless = {
    partners: [{ ...partner('b', ''), name: '' }],
    boardTakeover: { presets: [{ ...preset('new', 'b'), name: '' }] },
  };
  const subjects = check({}, nameless)
    .filter(({ group }) => group === 'sponsors')
    .map(({ subject }) => subject);
  expect(subjects, 'new ones have no name').toEqual([
    { key: 'control.jask.pre.spon.unnamed' },
    { key: 'control.jask.pre.spon.unnamedPreset' },
  ]);
});

test('stages without an end and a tank that nobody knows are told with the rest', () => {
  // Unlike the sponsors, this group has no row at all when everything is fine.
  expect(told(check({}), 'format')).toEqual([]);
  const rows = check({ format: { hasStages: false, hasFuel: false } });
  expect(told(rows, 'format')).toEqual(['format:stages warning', 'format:fuel warning']);
});

test('drivers that the entry check doesn’t list still count', () => {
  // The counts are set apart from the rows, so a report can count more drivers than it lists. The
  // index serves as custId, which is why the first row is entry:0.
  const report = (kinds: EntryProblem[], counts: Partial<EntryReport>): EntryReport => ({
    drivers: 30,
    notEntered: 0,
    otherNumber: 0,
    guests: 0,
    ...counts,
    rows: kinds.map((kind, custId) => ({ custId, driverName: 'D', carNumber: '1', kind })),
  });
  const entries = (kinds: EntryProblem[], counts: Partial<EntryReport>) =>
    told(check({ entries: report(kinds, counts) }), 'entries');
  expect(told(check({}), 'entries')).toEqual([]);
  // Three guests with one listed leave two for entry:more. Guests are no fault, so entry:ok stands
  // beside them; with drivers who aren't entered it is gone.
  expect(entries(['guest'], { guests: 3 })).toEqual([
    'entry:ok ready',
    'entry:0 unused',
    'entry:more unused',
  ]);
  expect(entries(['notEntered'], { notEntered: 2 })).toEqual(['entry:0 warning', 'entry:more warning']);
});

test('one problem outweighs all that is ready', () => {
  const of = (...statuses: ('ready' | 'warning' | 'problem' | 'unused')[]) =>
    verdictOf(statuses.map((status) => ({ status })));
  // Ready and unused rows aren't counted, and unused ones alone still make a ready show.
  expect(of('ready', 'problem', 'warning', 'unused')).toEqual({
    status: 'problem',
    problems: 1,
    warnings: 1,
  });
  expect(of('ready', 'warning').status).toBe('warning');
  expect(of('unused').status).toBe('ready');
});

test('drivers stand by name, then the crew, without those who have no camera', () => {
  const crew = (id: string, streamId?: string) => ({
    id,
    role: '',
    name: id,
    ...(streamId && { cam: { streamId } }),
  });
  // Theo has no camera, and driver 9 drops out for the stream id "none", not for the missing name:
  // the next test lists a driver without one.
  const cams = studioCams(
    { 7: { streamId: 'one' }, 8: { streamId: 'two' }, 9: { streamId: 'none' } },
    [crew('Zoe', 'three'), crew('Theo')],
    { 7: 'Mira', 8: 'Aled' },
  );
  expect(cams.map(({ kind, name }) => `${kind} ${name}`)).toEqual(['driver Aled', 'driver Mira', 'crew Zoe']);
});

// The columns are the title, the names known so far, whether cars are shared, and isAbsent for
// each camera. In the second case the nameless driver 8 sorts before Mira, so the true comes
// first.
test.each([
  ['before anybody has joined, all cameras are to be looked at', {}, false, [false, false]],
  ['later only those of drivers who are there', { 7: 'Mira' }, false, [true, false]],
  ['and of shared cars those of whoever drives later, too', { 7: 'Mira' }, true, [false, false]],
])('%s', (_, names, sharesCars, absent) => {
  const cams = studioCams({ 7: { streamId: 'one' }, 8: { streamId: 'two' } }, [], names, sharesCars);
  expect(cams.map(({ isAbsent }) => isAbsent)).toEqual(absent);
});

test('cameras are looked at one after another, and a failure holds up none of the others', async () => {
  // Holds the means to end each watch, in the order in which they began, so the test decides when
  // and how a camera is done.
  const running: ((status: 'live' | Error) => void)[] = [];
  const watch = vi.fn(
    (_url: string) =>
      new Promise<'live'>((resolve, reject) =>
        running.push((status) => (status === 'live' ? resolve(status) : reject(status))),
      ),
  );
  const probes = createCamProbes(
    ({ streamId }) =>
      streamId === 'bad' ? null : { kind: streamId === 'mock' ? 'mock' : 'relay', url: streamId },
    watch,
  );
  const look = (streamId: string, maxAgeMs?: number) => probes.probe({ streamId }, maxAgeMs);
  // None of these gets as far as the queue: a blank stream id is unset, a view that isn't a relay
  // counts as live, and no view at all as offline.
  expect((await Promise.all([look(' '), look('mock'), look('bad')])).map(({ status }) => status)).toEqual([
    ...['unset', 'live', 'offline'],
  ]);
  expect(watch).not.toHaveBeenCalled();

  // The failure reaches whoever asked for this camera, so it is caught here; the queue swallows it
  // only for those that wait behind.
  const first = look('one').catch(() => 'failed');
  const second = look('two');
  // A watch starts from a promise callback, not within the call, hence the waiting. That "two" is
  // missing shows that it waits for its turn.
  await vi.waitFor(() => expect(watch.mock.calls).toEqual([['one']]));
  running[0]?.(new Error('gone'));
  expect(await first).toBe('failed');
  await vi.waitFor(() => expect(watch).toHaveBeenLastCalledWith('two'));
  running[1]?.('live');
  expect(await second).toMatchObject({ status: 'live' });

  // The finding is fresh enough to be handed back, so no third watch starts. Without an age the
  // next call looks again in any case; nothing ends that watch, so its promise isn't awaited.
  await look('two', 60_000);
  expect(watch).toHaveBeenCalledTimes(2);
  void look('two');
  await vi.waitFor(() => expect(watch).toHaveBeenCalledTimes(3));
});
