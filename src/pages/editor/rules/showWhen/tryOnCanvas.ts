import type { GraphicTrigger } from '#common/document/format/document.ts';
import { canvasShows, showOnCanvas, testTrigger } from '../../graphic/canvasShows.ts';
import { changePreview, previewSettings } from '../../preview/settings.ts';
import type { Store } from '../../state/store.ts';
import type { TryItTarget } from './tryItTarget.ts';

/** Takes the canvas there, as viewers see it. Once it is over, the canvas is as it was. `trigger`: the popup that is meant. */
export function tryOnCanvas(target: TryItTarget, trigger: GraphicTrigger | undefined): void {
  const wasOnAir = canvasShows.get().onAir;
  showOnCanvas({ onAir: true });
  const rest = () => {
    if (!wasOnAir) showOnCanvas({ onAir: false });
  };
  if (target.kind === 'moment') {
    changePreview({ raceClock: { ms: target.ms, playing: false } });
    once(previewSettings, ({ raceClock }) => raceClock === null, rest);
  } else if (target.kind === 'scenario') {
    changePreview({ scenario: target.id, raceClock: null });
    once(previewSettings, ({ scenario }) => scenario !== target.id, rest);
  } else if (trigger) {
    testTrigger(trigger);
    once(canvasShows, ({ fires }) => !(trigger.id in fires), rest);
  }
}

function once<T>(store: Store<T>, holds: (value: T) => boolean, act: () => void): void {
  const stop = store.subscribe(() => {
    if (!holds(store.get())) return;
    stop();
    act();
  });
}
