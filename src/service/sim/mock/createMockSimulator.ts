// Everything of the simulated race that the service is built with.
import { join } from 'node:path';
import type { ChatLine } from '#common/domain/live/payloads.ts';
import type { Log } from '../../lib/log.ts';
import type { MockField, Simulator } from '../types.ts';
import { carPictureUrl, saveShot } from './carPictures.ts';
import { createMockDirector, createMockKeys } from './director.ts';
import { readMoment } from './moments.ts';
import { MockSimulator, readWeekend } from './simulator.ts';

export interface MockOptions {
  log: Log;
  /** Of this service's own server, which draws the cars. */
  port: number;
  /** `mockShotsFolder` lies in it. */
  profileFolder: string;
  mode: 'full' | 'demo';
  onChatLines?: (lines: ChatLine[]) => void;
  cars?: number | null;
  /** "oval", "road", "endurance" or "club": the first weekend. */
  event?: string;
  /** A moment of a weekend; by default the end of qualifying. */
  start?: string;
  speed?: number;
  seed?: number;
  heats?: boolean;
  trackLimits?: boolean;
}

/** Where the pictures taken of the simulated race lie. */
export function mockShotsFolder(profileFolder: string): string {
  return join(profileFolder, 'mock-shots');
}

export function createMockSimulator(
  options: MockOptions,
): Simulator & { telemetry: MockSimulator; mockField: MockField } {
  const { log, port, profileFolder, mode, event = '', start = '', ...others } = options;
  const telemetry = new MockSimulator({
    ...others,
    log,
    event: readWeekend(event),
    start: readMoment(start),
    paintUrl: (custId) => carPictureUrl(port, custId),
  });
  const director = createMockDirector(telemetry, {
    ...(options.onChatLines && { onChatLines: options.onChatLines }),
    shoot(car) {
      const name = `shot-${new Date().toISOString().replace(/\D/g, '')}`;
      saveShot(mockShotsFolder(profileFolder), name, car?.custId ?? 0).catch((error) =>
        log.warn('[sim] no picture was saved', { error: String(error) }),
      );
    },
  });
  return {
    telemetry,
    adapter: null,
    director,
    keys: createMockKeys(telemetry, (key) => log.info('[sim] key pressed', { key })),
    label: 'mock',
    sim: 'mock',
    mockField: telemetry,
    shotsFolder: () => mockShotsFolder(profileFolder),
    mockModes: { full: mode === 'full', demo: mode === 'demo' },
  };
}
