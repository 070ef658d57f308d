/*
 * Runs `watchStings` against a small client that keeps the handlers it is given, so a test can
 * push session, flag and replay payloads by hand. `openPage` sends one session straight away,
 * which sets the baseline, and the helpers it returns feed in later events. What plays is written
 * down as short texts such as 'band replay', and the tests compare that list. Order matters
 * throughout: whether something plays depends on what was sent before it.
 */
import { expect, test } from 'vitest';
import type { Topic } from '#common/domain/live/payloads.ts';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { defaultSceneConfig, type ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import type { StingOverlay } from './stingPlay.ts';
import { watchStings } from './watchStings.ts';

/** A page that writes down what plays. */
function openPage(overlay: StingOverlay, patch: ScenePatch = {}, theme = 'qor') {
  let config = mergeSceneConfig(defaultSceneConfig, {
    features: { stings: true, 'flag-stings': true },
    flagStings: { enabled: true },
  });
  const hearers = new Map<Topic, (payload: never) => void>();
  const opens: ((isOpen: boolean) => void)[] = [];
  const played: string[] = [];
  watchStings(
    {
      on: (topic, hear) => {
        hearers.set(topic, hear as never);
        return () => {};
      },
      onOpenChange: (hear) => {
        opens.push(hear);
        return () => {};
      },
    },
    overlay,
    (play) => played.push(play.kind === 'clip' ? 'clip' : `${play.kind} ${play.moment}`),
  );
  // A topic that the overlay didn't subscribe to is dropped silently: a 'stings' page has no
  // 'liveData' handler, for instance.
  const tell = (topic: Topic, payload: object) => hearers.get(topic)?.(payload as never);
  const configure = (change: ScenePatch, session = {}) => {
    // Changes add up, so a nonce set once is sent again with later sessions until another takes
    // its place.
    config = mergeSceneConfig(config, change);
    const about = { subSessionId: 9, sessionNum: 1, sessionKind: 'race', theme: { themeId: theme } };
    tell('session', { ...about, ...session, sceneConfig: config });
  };
  configure(patch);
  return {
    played,
    configure,
    fire: (id: string, nonce: number) => configure({ stings: { fire: { id, nonce } } }),
    flags: (...flags: string[]) => flags.forEach((flag) => void tell('liveData', { flag })),
    replay: (...states: string[]) =>
      states.forEach((state) => void tell('director', { replay: { state, frame: 1, framesToLive: 900 } })),
    drop: () => opens.forEach((hear) => void hear(false)),
  };
}

test('each fire plays once, and none that is older than the page or its connection', () => {
  // Nonce 4 is in the first session, so it only becomes the baseline.
  const { fire, played, drop } = openPage('stings', { stings: { fire: { id: 'builtin:live', nonce: 4 } } });
  fire('builtin:live', 4);
  expect(played).toEqual([]);
  fire('builtin:replay', 5);
  fire('builtin:replay', 5);
  // This nonce is new as well, but the sting belongs to the other overlay, so this page leaves it
  // out.
  fire('builtin:caution', 6);
  expect(played).toEqual(['band replay']);
  drop();
  // The drop cleared the baseline, so 7 only sets a new one and 8 is the first to play.
  fire('builtin:live', 7);
  expect(played).toHaveLength(1);
  fire('builtin:live', 8);
  expect(played).toEqual(['band replay', 'band live']);
});

test('what happened while a linked machine was away doesn’t play minutes later', () => {
  const away = { health: { link: { state: 'reconnecting' } } };
  const stings = openPage('stings');
  const flags = openPage('flag-stings');
  stings.replay('live');
  flags.flags('green');
  for (const page of [stings, flags]) page.configure({}, away);
  // Seen while the link is away, nonce 4 becomes the baseline; the session at the return carries
  // it again and plays nothing.
  stings.configure({ stings: { fire: { id: 'builtin:live', nonce: 4 } } }, away);
  stings.replay('playing');
  flags.flags('caution');
  for (const page of [stings, flags]) page.configure({});
  expect([...stings.played, ...flags.played]).toEqual([]);
  // 'playing' and 'caution' were taken in while away, so these two are changes from a known state
  // and play.
  stings.replay('live');
  flags.flags('green');
  expect([...stings.played, ...flags.played]).toEqual(['band live', 'band green']);
});

test('a takeover that is fired in a replay leads back to the race', () => {
  const { fire, played, replay } = openPage('stings');
  // No replay state has come yet, which counts as live, so the takeover leads into a replay.
  fire('takeover:tk-crt', 1);
  replay('live', 'playing');
  fire('takeover:tk-crt', 2);
  expect(played).toEqual(['takeover replay', 'band replay', 'takeover live']);
});

test.each<[string, ScenePatch, string, string[]]>([
  ['the standard look', {}, 'qor', ['band caution', 'band green', 'band checkered']],
  ['a look that calls restarts by itself', {}, 'zeb', ['band caution', 'band checkered']],
  [
    'a design of that look alone',
    { overlayThemes: { 'flag-stings': 'zeb' } },
    'qor',
    ['band caution', 'band checkered'],
  ],
  [
    'an own style',
    { flagStings: { moments: { green: { style: 'takeover:tk-crt' } } } },
    'qor',
    ['band caution', 'takeover green', 'band checkered'],
  ],
  [
    'a safety car called by hand, until the finish',
    { zebSafetyCar: { deployed: { since: 5, session: '9:1' } } },
    'zeb',
    ['band checkered'],
  ],
  [
    'a safety car left out by a look that is off the air',
    { zebSafetyCar: { deployed: { since: 5, session: '9:1' } } },
    'qor',
    ['band caution', 'band green', 'band checkered'],
  ],
  ['nothing while the overlay is off', { features: { 'flag-stings': false } }, 'qor', []],
])('flags: %s', (_, patch, theme, expected) => {
  const { flags, played } = openPage('flag-stings', patch, theme);
  // The first 'green' is only the baseline, and 'white' has no sting; the other three can play.
  flags('green', 'caution', 'green', 'white', 'checkered');
  expect(played).toEqual(expected);
});

test('the chequered flag of a qualifying is no moment', () => {
  const { flags, played, configure } = openPage('flag-stings');
  configure({}, { sessionKind: 'qualifying' });
  // 'checkered' does follow another flag here, so the session kind alone keeps it quiet.
  flags('green', 'checkered');
  expect(played).toEqual([]);
});
