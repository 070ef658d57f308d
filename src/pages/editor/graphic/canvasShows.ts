// How the canvas shows the graphic. The canvas draws it; panels, keys and menus only ask for it here.
import type { GraphicTrigger } from '#common/document/format/document.ts';
import type { PopoutStat } from '#common/domain/columns/surfaces.ts';
import type { StatePreview } from '../../overlays/custom/StatePreviewContext.ts';
import { createStore, type Store } from '../state/store.ts';
import { forgetScale } from './canvasTools.ts';

export interface CanvasShows {
  /** As viewers see it: what waits for its moment is hidden. */
  readonly onAir: boolean;
  /** The rest of the show lies behind it, until the operator chooses a backdrop. */
  readonly amongOthers: boolean;
  readonly safeAreas: boolean;
  readonly regions: boolean;
  /** Width and height change together. */
  readonly keepsAspect: boolean;
  /** The corners of the selected element's cut can be dragged. */
  readonly clipPoints: boolean;
  /** A look that an element takes on while a rule holds. */
  readonly state: StatePreview | null;
  /** Trigger id → wall time in ms until which it is tested. */
  readonly fires: Readonly<Record<string, number>>;
  /** The figure that is held beside the rows of lists, so that it can be designed. */
  readonly popout: PopoutStat | null;
  /** `at`: another one each time, so that the same is played again. */
  readonly played: { readonly kind: 'entrance' | 'exit'; readonly at: number } | null;
  /** Of a built-in overlay inside the graphic: what was pressed on the canvas. */
  readonly pickedPart: {
    readonly elementId: string;
    readonly slot: string;
    readonly stack: readonly string[];
  } | null;
}

const atRest: CanvasShows = {
  onAir: false,
  amongOthers: false,
  safeAreas: false,
  regions: false,
  keepsAspect: false,
  clipPoints: false,
  state: null,
  fires: {},
  popout: null,
  played: null,
  pickedPart: null,
};

export const canvasShows: Store<CanvasShows> = createStore(atRest);

export function showOnCanvas(change: Partial<CanvasShows>): void {
  canvasShows.set({ ...canvasShows.get(), ...change });
}

/** For the next graphic. */
export function restCanvas(): void {
  clearTimeout(nextEnd);
  cancelAnimationFrame(nextPlay);
  canvasShows.set(atRest);
  forgetScale();
}

let nextPlay = 0;

/** After the next picture, so that it plays what has just been changed. */
export function playOnCanvas(kind: 'entrance' | 'exit'): void {
  cancelAnimationFrame(nextPlay);
  nextPlay = requestAnimationFrame(() => {
    nextPlay = requestAnimationFrame((at) => {
      showOnCanvas({ played: { kind, at } });
    });
  });
}

/** Brings back what is leaving, or would leave with the next picture. */
export function endExitOnCanvas(): void {
  cancelAnimationFrame(nextPlay);
  if (canvasShows.get().played?.kind === 'exit') showOnCanvas({ played: null });
}

/** Shorter, nobody sees what comes in; longer, nobody waits for it. */
const testMs = { least: 3000, usual: 5000, most: 20_000 };

/** How long a test holds the trigger, in ms. */
export function testLengthOf({ holdMs = testMs.usual }: GraphicTrigger): number {
  return Math.min(testMs.most, Math.max(testMs.least, holdMs));
}

export function testTrigger(trigger: GraphicTrigger): void {
  setFires({ ...canvasShows.get().fires, [trigger.id]: Date.now() + testLengthOf(trigger) });
}

export function stopTestOf(triggerId: string): void {
  const { [triggerId]: _, ...others } = canvasShows.get().fires;
  setFires(others);
}

let nextEnd: ReturnType<typeof setTimeout> | undefined;

/** Without those that are over, and again when the next one is. */
function setFires(fires: CanvasShows['fires']): void {
  clearTimeout(nextEnd);
  const lasting = Object.entries(fires).filter(([, until]) => until > Date.now());
  showOnCanvas({ fires: Object.fromEntries(lasting) });
  if (lasting.length === 0) return;
  const next = Math.min(...lasting.map(([, until]) => until));
  nextEnd = setTimeout(() => setFires(canvasShows.get().fires), Math.max(1, next - Date.now()));
}
