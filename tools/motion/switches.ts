// What an operator does, or the race, for each overlay to come and to go.
import { setTimeout as sleep } from 'node:timers/promises';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { isOverlayCueKey, OVERLAY_CUES } from '#common/domain/control/cues.ts';
import type { HubMessage } from '#common/domain/live/hubMessages.ts';
import { graphicKey } from '#common/domain/overlays/lookup.ts';
import { overlayRegistry } from '#common/domain/overlays/registry.ts';
import { designStingId, isTakeoverStyle } from '#common/domain/stings.ts';
import { findTemplate } from '#common/templates/registry.ts';
import { designStingOf } from '../../src/pages/editor/doc/stingTiming.ts';
import { post, say } from '../../tests/lib/say.ts';
import type { RunningSystem } from '../../tests/lib/startSystem.ts';
import { ownGraphic } from './ownGraphic.ts';
import { adverts } from './scene.ts';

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
  /** What follows while it stands. */
  readonly next?: readonly (() => Promise<void>)[];
  /** Absent where it goes by itself. */
  readonly off?: () => Promise<void>;
}

export type Switches = Awaited<ReturnType<typeof switchesOf>>;

export async function switchesOf({ port, url }: RunningSystem) {
  const tell = (message: HubMessage) => say(port, message);
  const configure = (config: Record<string, unknown>) => tell({ kind: 'setSceneConfig', config });
  const race = (state: object) => post(url, 'mock-state/set', state);
  let nonce = 0;
  const cue = (key: string): Switch => ({
    on: () => configure({ overlayCues: { [key]: { mode: 'hold', nonce: ++nonce } } }),
    off: () => configure({ overlayCues: { [key]: null } }),
  });
  /** Overlays that are on long before they have their moment. */
  const moments: Readonly<Record<string, Switch>> = {
    stings: {
      on: () => tell({ kind: 'setTestReplayState', state: 'playing' }),
    },
    'flag-stings': { on: () => race({ flag: 'caution' }) },
    'green-light': {
      on: () => race({ startLight: 'ready' }),
      next: [() => race({ startLight: 'set' }), () => race({ startLight: 'go' })],
    },
    bumper: { on: () => tell({ kind: 'triggerAdBreak', ids: adverts.map(({ id }) => id) }) },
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
    // The next one is news.
    'flag-stings': { flag: 'white' },
    'pit-popup': { pitCarIdx: 5 },
    penalty: { penalty: { carIdx: 5, flag: 'black' } },
  };
  await configure({ popups: { flagBanner: false, pit: false, penalty: false, fastestLap: false } });
  const usual = {
    ...{ flag: null, pitCarIdx: null, penalty: null, focusedCarIdx: null, startLight: null },
    ...{ radioCarIdx: null, fastestCarIdx: null, racePhase: null },
  };
  const momentOf = (key: string) =>
    moments[key] ?? (isOverlayCueKey(key) && !comeByThemselves.has(key) ? cue(key) : undefined);
  const turn = (key: string, on: boolean) => configure({ features: { [key]: on } });

  const theme = (themeId: string) => tell({ kind: 'setTheme', theme: { themeId } });
  const language = (code: string) => configure({ language: code });
  const { fieldSize: cars } = await (await fetch(`${url}api/editor/mock-state`)).json();
  const field = (fieldSize: number) => post(url, 'mock-state/field', { fieldSize });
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
    /** The page turns by itself. */
    async turn() {},
    theme: () => theme('qor-daylight'),
    language: () => language('de'),
  };

  async function publish(id: string): Promise<GraphicDoc> {
    const design = id === 'own' ? ownGraphic : findTemplate(id)?.make();
    if (!design) throw new Error(`There is no template "${id}"`);
    const doc = { id, slug: id.toLowerCase(), name: id, ...design };
    await post(url, 'overlay/publish', doc);
    return doc;
  }

  const published = new Set<string>();
  /** All that its key in the control window does. */
  const put = (key: string, on: boolean) =>
    configure({
      features: { [key]: on },
      ...(isOverlayCueKey(key) && { overlayCues: { [key]: on ? { mode: 'hold', nonce: ++nonce } : null } }),
      ...(key === 'grid' && { grid: { active: on } }),
    });
  /** Counted up: each new number is another one. */
  let fires = 0;
  return {
    race,
    /** Nothing happens but what the made-up race brings. */
    calmRace: () => race(usual),
    tell,
    configure,
    changes,
    put,
    /** Switched on, they wait for their moment. */
    arm: (keys: readonly string[]) =>
      configure({ features: Object.fromEntries(keys.map((key) => [key, true])) }),
    async leaveAll(): Promise<void> {
      await tell({ kind: 'setTestReplayState', state: null });
      await tell({ kind: 'clearBumper' });
      await configure({
        features: Object.fromEntries(overlayRegistry.map(({ key }) => [key, false])),
        overlayCues: Object.fromEntries(OVERLAY_CUES.map(({ key }) => [key, null])),
        grid: { active: false },
      });
      for (const key of published) await turn(key, false);
    },
    /** Something of a partner that plays once. */
    fire: (section: string, part?: string) =>
      configure({ [section]: part ? { [part]: { fire: ++fires } } : { fire: ++fires } }),
    theme,
    language,
    /** What somebody has made from that template, or from none: "own"; answers under which name it is on air. */
    async publish(id: string): Promise<string> {
      await publish(id);
      published.add(graphicKey(id));
      return graphicKey(id);
    },
    /** What plays from then on before a replay: a full-screen style, or what somebody has made from that template. */
    async chooseSting(id: string): Promise<void> {
      if (isTakeoverStyle(id)) return configure({ stings: { replayTakeover: `tk-${id}` } });
      const doc = await publish(id);
      await configure({ stings: { designs: [designStingOf(doc)], replayTakeover: designStingId(id) } });
    },
    /** Those that wait for their moment are switched on before. */
    async ready(key: string): Promise<void> {
      await race(reasons[key] ?? usual);
      if (momentOf(key)) await turn(key, true);
    },
    async on(key: string): Promise<void> {
      await (momentOf(key)?.on() ?? turn(key, true));
    },
    next: (key: string) => momentOf(key)?.next ?? [],
    /** Null where it goes by itself. */
    off(key: string): (() => Promise<void>) | null {
      const moment = momentOf(key);
      return moment ? (moment.off ?? null) : () => turn(key, false);
    },
    async clear(key: string): Promise<void> {
      await tell({ kind: 'setTestReplayState', state: null });
      await field(cars);
      await turn(key, false);
    },
  };
}
