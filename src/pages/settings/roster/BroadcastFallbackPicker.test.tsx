/*
 * Checks that the picker holds on to its driver while the live data changes underneath. Payloads
 * are injected into the shared overlay client, and the rendered editor shows which driver is being
 * edited. The demo payloads are put back at the end, since the client outlives the test.
 */
import { flushSync } from 'react-dom';
import { expect, onTestFinished, test } from 'vitest';
import type { StandingsPayload } from '#common/domain/live/payloads.ts';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { demoTopicPayload } from '../../core/live/demoPayloads.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { BroadcastFallbackPicker } from './BroadcastFallbackPicker.tsx';

test('the card of a driver stays open when he leaves the session', () => {
  const client = getOverlayHubClient();
  const { standings, session } = demoTopicPayload;
  onTestFinished(() => {
    client.injectPayload('standings', standings);
    client.injectPayload('session', session);
  });
  // Ids are name lengths, so Kim is 3 and Anna is 4.
  const race = (...names: string[]) => {
    const cars = names.map((driverName) => ({ custId: driverName.length, driverName }));
    flushSync(() => client.injectPayload('standings', { ...standings, cars } as unknown as StandingsPayload));
  };
  const { host } = show(<BroadcastFallbackPicker Editor={({ custId }) => <output>{custId}</output>} />);
  race('Kim', 'Anna');
  expect(host.querySelector('output')?.textContent).toBe('3');
  race('Anna');
  // Anna is now the only car; falling back to the first driver would show 4.
  expect(host.querySelector('output')?.textContent).toBe('3');
  const shown = () => host.querySelector('select')?.selectedOptions[0]?.text;
  expect(shown()).toBe('Kim');
  // What is typed about him says nothing of his name.
  const sceneConfig = mergeSceneConfig(defaultSceneConfig, {
    spotlightFields: { 3: [{ label: 'Home', value: 'Oslo' }] },
  });
  // Driver 3 is now known through his facts, which carry no name, so the label must come from the
  // remembered choice instead of `#3`.
  flushSync(() => client.injectPayload('session', { ...session, sceneConfig }));
  expect(shown()).toBe('Kim');
});
