// Everything of iRacing that the service is built with.
import type { ChatLine } from '#common/domain/live/payloads.ts';
import { iracingFolder } from '../../lib/iracingFolder.ts';
import type { Log } from '../../lib/log.ts';
import type { SessionStore, Simulator } from '../types.ts';
import { createChatLines } from './chatLines.ts';
import { createIracingDirector } from './director.ts';
import { createKeyPoster } from './keyPoster.ts';
import { IracingTelemetry } from './telemetry.ts';

export interface IracingOptions {
  log: Log;
  sessionStore: SessionStore;
  paintsDir: string | null;
  /** Where the user's documents may lie. */
  documents: readonly string[];
  onChatLines: (lines: ChatLine[]) => void;
}

/**
 * Telemetry and the key poster are made before the director, because its chat needs both:
 * telemetry opens the chat box and brings the states that show a line's effect, while
 * keys.typeLine puts the letters in.
 */
export function createIracing(options: IracingOptions): Simulator {
  const { log, sessionStore, paintsDir, documents, onChatLines } = options;
  const telemetry = new IracingTelemetry({ log, sessionStore, paintsDir });
  const keys = createKeyPoster({ log });
  // The loose figures are gathered into one list, so broadcast(3, 1, 0) leaves as message 3 with
  // args [1, 0]. The director and the chat lines share this function.
  const broadcast = (message: number, ...args: number[]) =>
    telemetry.send({ type: 'broadcast', message, args });
  const director = createIracingDirector({
    broadcast,
    log,
    // The car number stays text here: as a number, "07" and "7" would become the same car.
    camToCarNumber: (carNumber, group, camera) =>
      telemetry.send({ type: 'camToCarNumber', carNumber, group, camera }),
    sendChatLine: createChatLines({
      broadcast,
      telemetry,
      typeLine: keys.typeLine,
      onChange: onChatLines,
    }),
  });
  return {
    telemetry,
    adapter: null,
    director,
    keys,
    label: 'irsdk',
    sim: 'iracing',
    mockField: null,
    // Worked out at each call, not once at the start.
    shotsFolder: () => iracingFolder(documents, 'screenshots'),
    mockModes: { full: false, demo: false },
  };
}
