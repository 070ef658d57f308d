// What lies behind designs while they are edited. Each kind keeps its own, also for the next start.
import { canvasOffAir } from '#common/document/format/canvas.ts';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { readStorage } from '../../core/storage/readStorage.ts';
import { createStore, type Store, useStore } from '../state/store.ts';
import { canvasShows, showOnCanvas } from './canvasShows.ts';

/** "race": a picture of cars on track; "program": the rest of the show as it is on air. */
export const backdropIds = [
  'race',
  'program',
  'checks',
  'black',
  'grey',
  'white',
  'green',
  'custom',
] as const;
export type BackdropId = (typeof backdropIds)[number];

/** The drawn picture of the race, at other times. */
export const raceLights = ['day', 'night', 'rain'] as const;

export interface Backdrop {
  readonly id: BackdropId;
  /** Of "custom". */
  readonly colour?: string;
  /** Of "race": the address of one that the simulator has taken, in place of the drawn one. */
  readonly picture?: string;
  readonly light?: (typeof raceLights)[number];
}

/** "picture": what is saved as one, where nothing lies behind it. */
const atFirst = { onAir: { id: 'race' }, picture: { id: 'checks' }, look: { id: 'race' } } as const;
export type BackdropKind = keyof typeof atFirst;

export const backdropKindOf = (graphic: GraphicDoc): BackdropKind =>
  canvasOffAir(graphic) ? 'picture' : 'onAir';

const KEY = 'qor.editors.backdrops';

const chosen: Store<Readonly<Record<BackdropKind, Backdrop>>> = createStore({ ...atFirst, ...stored() });

export function useBackdrop(kind: BackdropKind): Backdrop {
  const own = useStore(chosen, (all) => all[kind]);
  const isAmongOthers = useStore(canvasShows, ({ amongOthers }) => amongOthers);
  return isAmongOthers && kind === 'onAir' ? { ...own, id: 'program' } : own;
}

export function chooseBackdrop(kind: BackdropKind, backdrop: Backdrop): void {
  if (kind === 'onAir') showOnCanvas({ amongOthers: false });
  chosen.set({ ...chosen.get(), [kind]: backdrop });
  // Pictures of the race are as large as all that a browser keeps.
  const kept = Object.entries(chosen.get()).map(([of, { picture: _, ...rest }]) => [of, rest]);
  try {
    localStorage.setItem(KEY, JSON.stringify(Object.fromEntries(kept)));
  } catch {
    // It holds until the page is closed.
  }
}

function stored(): Partial<Record<BackdropKind, Backdrop>> {
  let all: unknown;
  try {
    all = JSON.parse(readStorage(KEY) ?? '{}');
  } catch {
    return {};
  }
  const known = Object.entries(isRecord(all) ? all : {}).filter(
    ([, one]) => isRecord(one) && backdropIds.includes(one.id as BackdropId),
  );
  return Object.fromEntries(known);
}
