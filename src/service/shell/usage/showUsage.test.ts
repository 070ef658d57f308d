/*
 * Plays one show of 45 minutes against a counter with a hand-set clock and compares every event
 * sent. Calls that must not count are mixed with those that must, so the final list proves both.
 */
import { expect, test } from 'vitest';
import type { UsageContext } from '../../runtime/contracts.ts';
import { createShowUsage } from './showUsage.ts';

test('tells of a show once, by its rough size, and who directed it', () => {
  let now = 0;
  const events: [name: string, props?: object][] = [];
  const usage = createShowUsage(
    { trackEvent: (name, props) => void events.push([name, props]), noteFeatureUsed() {} },
    () => now,
  );
  const context: UsageContext = {
    sim: 'iracing',
    dataLink: 'none',
    leagueLinked: true,
    cars: 24,
    sessionKind: 'race',
  };
  const forgetContext = usage.registerContext(() => context);

  // Not counted as an override: the director isn't armed yet.
  usage.noteDirectorRequest('cam-position', undefined, undefined);
  usage.noteDirectorArmed(true);
  usage.noteDirectorArmed(true);
  usage.sources({ program: 1, overlays: 0 });
  // The show is already on air, so no second start is sent and the first count of 1 stands.
  usage.sources({ program: 2, overlays: 3 });
  // Two engine cuts count as automatic and `focus-number` as the one override. The operator's
  // angle, the cut that came over the data link and `pause` count as neither.
  for (const [action, src, via] of [
    ['cam-position', 'engine'],
    ['cam-position', 'engine'],
    ['focus-number', undefined],
    ['cam-position', 'operator-angle'],
    ['cam-leader', undefined, 'datalink'],
    ['pause', undefined],
  ] as const)
    usage.noteDirectorRequest(action, src, via);
  usage.noteOutcome('sheets', 'ok');
  usage.noteOutcome('sheets', 'network');
  usage.noteOutcome('sheets', 'ok');
  usage.noteServiceFailure('relay');
  now = 45 * 60_000;
  // Withdrawn before the end on purpose: the end must still know the 24 cars and the race from the
  // last reading.
  forgetContext();
  usage.ended();
  usage.ended();
  // The director was never disarmed; the summary closes that stretch itself, which gives the 45
  // armed minutes.
  usage.summarise();

  expect(events).toEqual([
    ['broadcast_started', { program: 1 }],
    ['broadcast_ended', { minutes: '30-59', cars: '20-39', session_type: 'race' }],
    [
      'session_summary',
      expect.objectContaining({
        sim: 'iracing',
        league_linked: true,
        ...{ outcomes: { sheets: { ok: 2, network: 1 } }, service_failures: { relay: 1 } },
      }),
    ],
    ['auto_director_session', { armed_min: 45, auto_cuts: 2, overrides: 1 }],
  ]);
});
