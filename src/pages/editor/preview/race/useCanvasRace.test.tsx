/*
 * Checks that the canvas race of a post keeps its leader while `isSeen` is false and catches up
 * once it is true. The hub client is spied on, so `lead` decides what every topic delivers, and
 * `Leader` prints the name that `useCanvasRace` yields. Each new leader is sent first and awaited
 * in the text afterwards.
 */
import { afterEach, expect, test, vi } from 'vitest';
import type { Topic, TopicPayloads } from '#common/domain/live/payloads.ts';
import { createOverlayFromTemplate, findTemplate, type TemplateEntry } from '#common/templates/registry.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { demoTopicPayload } from '../../../core/live/demoPayloads.ts';
import { getOverlayHubClient } from '../../../core/live/pageClient.ts';
import { BuilderContext } from '../../graphic/builder.ts';
import { createBuilder } from '../../graphic/createBuilder.ts';
import { useCanvasRace } from './useCanvasRace.ts';

afterEach(() => void vi.restoreAllMocks());

function Leader({ isSeen }: { isSeen: boolean }) {
  const { race } = useCanvasRace(isSeen);
  return <output>{race.standings?.cars.find(({ position }) => position === 1)?.driverName}</output>;
}

test('the race of a post waits, too, while something is dragged or typed', async () => {
  const { session, standings } = demoTopicPayload;
  const running = { ...session, subSessionId: 99, sessionKind: 'race', racePhase: 'racing' } as const;
  // Only the car in first place gets the name; adding 1 keeps car 0 from having the id 0.
  const ledBy = (driverName: string): TopicPayloads['standings'] => ({
    ...standings,
    cars: standings.cars.map((car) => ({
      ...car,
      custId: car.carIdx + 1,
      ...(car.position === 1 && { driverName }),
    })),
  });
  let race: Partial<TopicPayloads> = {};
  const listeners = new Set<() => void>();
  // The payloads are replaced before the listeners are told, because each of them reads `race`
  // anew when called.
  const lead = (driverName: string) => {
    race = { ...demoTopicPayload, session: running, standings: ledBy(driverName) };
    for (const tell of listeners) tell();
  };
  const client = getOverlayHubClient();
  vi.spyOn(client, 'lastPayload').mockImplementation(
    <T extends Topic>(topic: T) => (race[topic] as TopicPayloads[T] | undefined) ?? null,
  );
  // One call of `lead` reaches the subscriptions of all topics; a topic without a payload stays
  // silent.
  vi.spyOn(client, 'on').mockImplementation((topic, listener) => {
    const tell = () => {
      const payload = race[topic];
      if (payload) (listener as (payload: unknown) => void)(payload);
    };
    listeners.add(tell);
    return () => listeners.delete(tell);
  });
  vi.spyOn(window, 'fetch').mockImplementation(async () => Response.json({ ok: false, error: 'away' }));
  // Made once outside `canvas`, so that each update changes `isSeen` alone and not the draft.
  const builder = createBuilder(
    createOverlayFromTemplate(findTemplate('socialPodium') as TemplateEntry, 'Podium'),
  );
  const canvas = (isSeen: boolean) => (
    <BuilderContext value={builder}>
      <Leader isSeen={isSeen} />
    </BuilderContext>
  );
  lead('Ida Vester');
  const { host, update } = show(canvas(true));
  await expect.poll(() => host.textContent).toBe('Ida Vester');
  update(canvas(false));
  lead('Uma Reyes');
  // Longer than the race takes to move on.
  await new Promise((resolve) => setTimeout(resolve, 600));
  expect(host.textContent).toBe('Ida Vester');
  // Nothing is sent again here: the name must come from what arrived while nobody looked.
  update(canvas(true));
  await expect.poll(() => host.textContent).toBe('Uma Reyes');
});
