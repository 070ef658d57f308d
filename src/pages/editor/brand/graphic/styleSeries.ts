// What the panel of styles has tried on a graphic, so that one press leads back to where that began.
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { BuilderController } from '../../graphic/builder.ts';
import { type LookColours, restyle, type StyleRequest } from './restyle.ts';
import { shuffled } from './styleChoices.ts';

type Elements = GraphicDoc['elements'];

interface Series {
  /** Before the first change. */
  readonly start: Elements;
  /** All that came of it. */
  readonly made: ReadonlySet<Elements>;
}

/** By the graphic. They stay while the panel is closed. */
const series = new Map<string, Series>();
const nextShuffle = new Map<string, number>();

/** False when the graphic has that style already. */
export function applyStyle(builder: BuilderController, request: StyleRequest, look: LookColours): boolean {
  const { id, elements } = builder.draft;
  if (!builder.change(restyle(request, look))) return false;
  const known = series.get(id);
  // Whoever has changed something else in the meantime begins anew.
  const { start, made } = known?.made.has(elements) ? known : { start: elements, made: [] };
  series.set(id, { start, made: new Set([...made, builder.draft.elements]) });
  return true;
}

/** The next style that changes something. */
export function shuffleStyle(builder: BuilderController, look: LookColours): void {
  const { id } = builder.draft;
  const from = nextShuffle.get(id) ?? 0;
  for (let step = 0; step < shuffled.length; step++) {
    const request = shuffled[(from + step) % shuffled.length];
    nextShuffle.set(id, from + step + 1);
    if (request && applyStyle(builder, request, look)) return;
  }
}

export function canGoBack({ id, elements }: GraphicDoc): boolean {
  const known = series.get(id);
  return known?.made.has(elements) === true && known.start !== elements;
}

/** To the elements as they were before the first try. */
export function goBack(builder: BuilderController): void {
  const known = series.get(builder.draft.id);
  if (!known) return;
  series.delete(builder.draft.id);
  builder.change((doc) => ({ ...doc, elements: known.start }));
}
