// What an operator does, or the race, for each overlay to come and to go.
import { setTimeout as sleep } from 'node:timers/promises';
import { isOverlayCueKey } from '#common/domain/control/cues.ts';
import type { HubMessage } from '#common/domain/live/hubMessages.ts';
import { say } from '../../tests/lib/say.ts';
import type { RunningSystem } from '../../tests/lib/startSystem.ts';

/** Until somebody has overtaken. */
const RACED_MS = 2500;

/** The race gives them reason enough. */
const comeByThemselves: ReadonlySet<string> = new Set([
  'battle',
  'battle-card',
  'caution-counter',
  'laps-led',
]);

interface Switch {
  readonly on: () => Promise<void>;
  readonly off?: () => Promise<void>;
}

export async function switchesOf({ port, url }: RunningSystem) {
  const tell = (message: HubMessage) => say(port, message);
  const configure = (config: Record<string, unknown>) => tell({ kind: 'setSceneConfig', config });
  const post = async (what: string, body: object) => {
    await fetch(`${url}api/editor/mock-state/${what}`, {
      method: 'POST',
      headers: { 'content-type': 'application/json' },
      body: JSON.stringify(body),
    });
  };
  const race = (state: object) => post('set', state);
  let nonce = 0;
  const cue = (key: string): Switch => ({
    on: () => configure({ overlayCues: { [key]: { mode: 'hold', nonce: ++nonce } } }),
    off: () => configure({ overlayCues: { [key]: null } }),
  });
  /** Overlays that are on long before they have their moment. */
  const moments: Readonly<Record<string, Switch>> = {
    stings: {
      on: () => tell({ kind: 'setTestReplayState', state: 'playing' }),
      off: () => tell({ kind: 'setTestReplayState', state: null }),
    },
    'flag-stings': { on: () => race({ flag: 'yellow' }), off: () => race({ flag: null }) },
    grid: {
      on: () => configure({ grid: { active: true } }),
      off: () => configure({ grid: { active: false } }),
    },
    'race-info': {
      on: () => configure({ raceInfo: { active: true } }),
      off: () => configure({ raceInfo: { active: false } }),
    },
  };
  /** What they would tell of, once they are called up. */
  const reasons: Readonly<Record<string, object>> = {
    'flag-banner': { flag: 'yellow' },
    'pit-popup': { pitCarIdx: 5 },
    penalty: { penalty: { carIdx: 5, flag: 'black' } },
  };
  await configure({ popups: { flagBanner: false, pit: false, penalty: false, fastestLap: false } });
  const momentOf = (key: string) =>
    moments[key] ?? (isOverlayCueKey(key) && !comeByThemselves.has(key) ? cue(key) : undefined);
  const turn = (key: string, on: boolean) => configure({ features: { [key]: on } });

  const field = (fieldSize: number) => post('field', { fieldSize });
  /** What may happen while an overlay stands on air. */
  const changes = {
    async places() {
      await race({ still: false });
      await sleep(RACED_MS);
      await race({ still: true });
    },
    focus: () => race({ focusedCarIdx: 9 }),
    pits: () => race({ pitCarIdx: 3 }),
    flag: () => race({ flag: 'yellow' }),
    penalty: () => race({ penalty: { carIdx: 4, flag: 'black' } }),
    leaving: () => field(12),
    coming: () => field(30),
  };

  return {
    race,
    changes,
    theme: (themeId: string) => tell({ kind: 'setTheme', theme: { themeId } }),
    /** Those that wait for their moment are switched on before. */
    async ready(key: string): Promise<void> {
      await race(reasons[key] ?? { flag: null, pitCarIdx: null, penalty: null, focusedCarIdx: null });
      if (momentOf(key)) await turn(key, true);
    },
    async on(key: string): Promise<void> {
      await (momentOf(key)?.on() ?? turn(key, true));
    },
    async off(key: string): Promise<void> {
      const moment = momentOf(key);
      await (moment?.off ? moment.off() : turn(key, false));
    },
    async clear(key: string): Promise<void> {
      await turn(key, false);
    },
  };
}
