import type { GraphicTrigger } from '#common/document/format/document.ts';
import { canvasShows, showOnCanvas, testTrigger } from '../../graphic/canvasShows.ts';
import { changePreview, previewSettings } from '../../preview/settings.ts';
import type { Store } from '../../state/store.ts';
import type { TryItTarget } from './tryItTarget.ts';

/** What is tried now. */
let tried: { readonly wasOnAir: boolean; readonly stop: () => void } | null = null;

/** Takes the canvas there, as viewers see it. Once it is over, the canvas is as it was. `trigger`: the popup that is meant. */
export function tryOnCanvas(target: TryItTarget, trigger: GraphicTrigger | undefined): void {
  const wasOnAir = tried?.wasOnAir ?? canvasShows.get().onAir;
  // The end of the last one is the beginning of this one.
  tried?.stop();
  tried = null;
  showOnCanvas({ onAir: true });
  const restAfter = <T>(store: Store<T>, isOver: (value: T) => boolean) => {
    const stop = once(store, isOver, () => {
      tried = null;
      if (!wasOnAir) showOnCanvas({ onAir: false });
    });
    tried = { wasOnAir, stop };
  };
  if (target.kind === 'moment') {
    changePreview({ raceClock: { ms: target.ms, playing: false } });
    restAfter(previewSettings, ({ raceClock }) => raceClock === null);
  } else if (target.kind === 'scenario') {
    changePreview({ scenario: target.id, raceClock: null });
    restAfter(previewSettings, ({ scenario, raceClock }) => scenario !== target.id || raceClock !== null);
  } else if (trigger) {
    testTrigger(trigger);
    restAfter(canvasShows, ({ fires }) => !(trigger.id in fires));
  }
}

function once<T>(store: Store<T>, holds: (value: T) => boolean, act: () => void): () => void {
  const stop = store.subscribe(() => {
    if (!holds(store.get())) return;
    stop();
    act();
  });
  return stop;
}
