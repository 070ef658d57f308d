/*
 * Draws the results panel on injected topics and follows one car through the start of a race. The
 * same standings must read as a place before the start and as DNF after it, so only the phase of
 * the session changes between the two checks.
 */
import { flushSync } from 'react-dom';
import { expect, test } from 'vitest';
import { resultRow } from '../../../../tests/lib/resultRow.ts';
import { simCar } from '../../../../tests/lib/simCar.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { demoTopicPayload } from '../../core/live/demoPayloads.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { ResultsPanel } from './ResultsPanel.tsx';

test('who is long in his box is out of the race, but not before its start', async () => {
  const client = getOverlayHubClient();
  const see = (racePhase: 'pre' | 'racing') =>
    client.injectPayload('session', { ...demoTopicPayload.session, sessionKind: 'race', racePhase });
  see('pre');
  // Away from the track for 5000 seconds, long enough to count as lost.
  client.injectPayload('standings', { cars: [simCar(1, { trackLoc: 'not-in-world', outOfWorldSec: 5000 })] });
  const rows = [resultRow(1, { carIdx: 1 })];
  // A race that is `current` is what makes the table live; otherwise the standings wouldn't be
  // looked at.
  const race = { sessionNum: 2, kind: 'race', label: 'RACE', current: true, rows } as const;
  client.injectPayload('results', { sessionResults: [race] });
  const { host } = show(<ResultsPanel />);
  // The row's text begins with its place, so the pattern reads the first column.
  await expect.poll(() => host.querySelector('tbody')?.textContent).toMatch(/^2/);
  // Applies the new phase at once, before the polling begins.
  flushSync(() => see('racing'));
  await expect.poll(() => host.querySelector('tbody')?.textContent).toMatch(/^DNF/);
});
