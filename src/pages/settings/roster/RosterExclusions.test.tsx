/*
 * Checks that a class the operator has hidden stays on offer in the exclusions after its cars have
 * left the field. The test first shows the page with a GT4 car, then empties the field and hides
 * the class, and looks for a ticked box under that name.
 */
import { flushSync } from 'react-dom';
import { expect, test } from 'vitest';
import { show } from '../../../../tests/setup/show.tsx';
import { demoTopicPayload } from '../../core/live/demoPayloads.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { RosterExclusions } from './RosterExclusions.tsx';

test('a class that is hidden can be shown again, also when it is the only one of the next race', () => {
  const client = getOverlayHubClient();
  const { session, standings } = demoTopicPayload;
  const [car] = standings.cars;
  if (!car || !session.sceneConfig) throw new Error('no field');
  client.injectPayload('standings', { cars: [{ ...car, classId: 74, className: 'GT4' }] });
  const { host } = show(<RosterExclusions />);
  const classes = () => [...host.querySelectorAll('fieldset')].find((set) => set.textContent.includes('GT4'));
  const excludedEntities = { drivers: [], classes: [74] };
  const sceneConfig = { ...session.sceneConfig, excludedEntities };
  // With no car left, the name can only come from what the page kept earlier; otherwise the row
  // would read #74.
  flushSync(() => {
    client.injectPayload('standings', { cars: [] });
    client.injectPayload('session', { ...session, sceneConfig });
  });
  expect(classes()?.querySelector('input')?.checked).toBe(true);
});
