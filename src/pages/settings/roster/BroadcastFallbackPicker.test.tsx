import { flushSync } from 'react-dom';
import { expect, onTestFinished, test } from 'vitest';
import type { StandingsPayload } from '#common/domain/live/payloads.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { demoTopicPayload } from '../../core/live/demoPayloads.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { BroadcastFallbackPicker } from './BroadcastFallbackPicker.tsx';

test('the card of a driver stays open when he leaves the session', () => {
  const client = getOverlayHubClient();
  const { standings } = demoTopicPayload;
  onTestFinished(() => client.injectPayload('standings', standings));
  const race = (...names: string[]) => {
    const cars = names.map((driverName) => ({ custId: driverName.length, driverName }));
    flushSync(() => client.injectPayload('standings', { ...standings, cars } as unknown as StandingsPayload));
  };
  const { host } = show(<BroadcastFallbackPicker Editor={({ custId }) => <output>{custId}</output>} />);
  race('Kim', 'Anna');
  expect(host.querySelector('output')?.textContent).toBe('3');
  race('Anna');
  expect(host.querySelector('output')?.textContent).toBe('3');
  expect(host.querySelector('select')?.selectedOptions[0]?.text).toBe('Kim');
});
