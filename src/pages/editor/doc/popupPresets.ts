// Popups as they are usually wanted: what each of them waits for.
import equal from 'fast-deep-equal';
import type { GraphicTrigger } from '#common/document/format/document.ts';
import { isStyleId } from '#common/document/format/ids.ts';
import { type CarRef, car, director, eachCar, session } from '#common/templates/kit/data.ts';

type Preset = Omit<GraphicTrigger, 'id' | 'holdMs'>;

/** Long enough to read a line and look back at the race. */
const usualHoldMs = 5000;

const driver = (key: string, which: CarRef) => ({ key, binding: car(which, 'driverName') });
const queue = { retrigger: 'queue' } as const;

// biome-ignore format: one moment a line
const presets = {
  flag: { source: session('flag'), ignore: ['none'] },
  caution: { source: session('flag'), fireOn: ['caution'], ignore: ['none'] },
  fastestLap: { source: session('fastestLapEventId') },
  pit: { scope: 'car', source: eachCar('onPitRoad'), fireOn: [true] },
  penalty: { scope: 'car', source: eachCar('carFlag'), fireOn: ['black', 'meatball', 'dsq'] },
  focus: { source: director('focusedCarIdx') },
  camera: { source: director('camGroupNumber') },
  radio: { source: session('radioTransmitCarIdx') },
  overtake: { source: session('lastOvertakeSeq'), ...queue, snapshot: [driver('overtaker', 'lastOvertaker'), driver('overtaken', 'lastOvertaken')] },
  raceControl: { source: session('latestCueSeq'), ...queue },
  newPenalty: { source: session('latestPenaltySeq'), ...queue },
  every: { source: session('sessionKind'), every: { sec: 300 } },
} as const satisfies Readonly<Record<string, Preset>>;

export type PopupPreset = keyof typeof presets;
export const popupPresets = Object.keys(presets) as PopupPreset[];

export const newPopup = (preset: PopupPreset, id: string): GraphicTrigger => ({
  id,
  ...presets[preset],
  holdMs: usualHoldMs,
});

/** The usual popup that waits for the same; none for one of somebody's own. */
export function presetOf({ scope, source, fireOn, ignore, every }: GraphicTrigger): PopupPreset | undefined {
  const own = { scope, source, fireOn, ignore };
  return popupPresets.find((name) => {
    const { scope, source, fireOn, ignore }: Preset = presets[name];
    return name !== 'every' && !every && equal(own, { scope, source, fireOn, ignore });
  });
}

/** Ids are what layers refer to, and stand for the name: no longer than this, a number still fits behind. */
const idLength = 56;

/** As they are written where they can't be. */
const spelledOut: Readonly<Record<string, string>> = { ä: 'ae', ö: 'oe', ü: 'ue', ß: 'ss' };

/**
 * "Schnellste Runde!" → "schnellste-Runde", or "schnellste-Runde-2" when that is taken. Later words keep their capital:
 * the name is read from it again.
 */
export function popupIdFrom(name: string, taken: readonly string[]): string {
  const words = name
    .replace(/[äöüß]/gi, (letter) => spelledOut[letter.toLowerCase()] ?? letter)
    .normalize('NFKD')
    .replace(/[\u0300-\u036f]/g, '')
    .split(/[^A-Za-z0-9]+/)
    .filter(Boolean)
    .map((word, index) => (index > 0 ? word.charAt(0) + word.slice(1).toLowerCase() : word.toLowerCase()))
    .join('-');
  const whole = /^[a-z]/.test(words) ? words : ['popup', words].filter(Boolean).join('-');
  const cut = whole.slice(0, idLength).replace(/-$/, '');
  const id = isStyleId(cut) ? cut : 'popup';
  let free = id;
  for (let number = 2; taken.includes(free); number++) free = `${id}-${number}`;
  return free;
}
