// Everything of Assetto Corsa that the service is built with.
import type { ChatLine } from '#common/domain/live/payloads.ts';
import { KEPT_CHAT_LINES } from '../constants.ts';
import { idleDirector, idleKeys } from '../idleDirector.ts';
import type { Simulator } from '../types.ts';
import { chatLine } from './requests.ts';
import { type AssettoCorsaOptions, AssettoCorsaTelemetry } from './telemetry.ts';

export interface CreateOptions extends AssettoCorsaOptions {
  onChatLines(lines: ChatLine[]): void;
}

export function createAssettoCorsa(options: CreateOptions): Simulator {
  const telemetry = new AssettoCorsaTelemetry(options);
  let lines: ChatLine[] = [];
  // Pages remember the last number they saw, so that the numbers go on rising after a restart.
  let lastId = Date.now();
  return {
    telemetry,
    adapter: null,
    director: {
      ...idleDirector,
      sendChatLine(line) {
        lastId += 1;
        const request = chatLine(line);
        const isSent = request !== null && telemetry.status === 'connected';
        if (isSent) telemetry.link.send(request);
        const status = isSent ? 'sent' : 'failed';
        lines = [...lines, { id: lastId, line, status } as const].slice(-KEPT_CHAT_LINES);
        options.onChatLines(lines);
      },
    },
    keys: idleKeys,
    label: 'assetto-corsa',
    sim: 'assetto-corsa',
    mockField: null,
    mockModes: { full: false, demo: false },
  };
}
