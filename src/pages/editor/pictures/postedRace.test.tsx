import { afterEach, expect, test, vi } from 'vitest';
import type { Topic, TopicPayloads } from '#common/domain/live/payloads.ts';
import { createOverlayFromTemplate, findTemplate, type TemplateEntry } from '#common/templates/registry.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { demoTopicPayload } from '../../core/live/demoPayloads.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { ExportStage } from './ExportStage.tsx';

afterEach(() => vi.restoreAllMocks());

test('a post tells the race that was driven, not an invented one', async () => {
  const { standings } = demoTopicPayload;
  const cars = standings.cars.map((car) => (car.position === 1 ? { ...car, driverName: 'Ida Vester' } : car));
  const race: Partial<TopicPayloads> = { ...demoTopicPayload, standings: { ...standings, cars } };
  vi.spyOn(getOverlayHubClient(), 'lastPayload').mockImplementation(
    <T extends Topic>(topic: T) => (race[topic] as TopicPayloads[T] | undefined) ?? null,
  );
  const post = createOverlayFromTemplate(findTemplate('socialPodium') as TemplateEntry, 'Podium');
  const picture = await new Promise<HTMLElement>((onReady, onFailed) => {
    show(<ExportStage doc={post} onReady={onReady} onFailed={() => onFailed(new Error('no picture'))} />);
  });
  expect(picture.textContent).toMatch(/Ida Vester/i);
});
