// The small changes that people make to a ready graphic, each as the editors make it.
import { defaultCanvas } from '#common/document/format/canvas.ts';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { car } from '#common/templates/kit/data.ts';
import { dash, value } from '#common/templates/kit/elements.ts';
import type { Edit } from '../doc/edit.ts';
import { changeElements, type Selection } from '../doc/elements.ts';
import { growTexts } from '../doc/growTexts.ts';
import { newElement } from '../doc/newElement.ts';
import { newId } from '../doc/newId.ts';
import { addElements } from '../doc/place/addElements.ts';
import { contentBounds } from '../doc/place/contentBounds.ts';
import { placeMargin, placePresets, presetTarget } from '../doc/place/presets.ts';
import type { TextRuler } from '../doc/place/textRuler.ts';
import { tidyGraphic } from '../doc/tidy.ts';
import { moveGraphic } from './fixes/moveGraphic.ts';

/** Of many things the one at that share of them: 0 to 1. */
type Pick = <T>(all: readonly T[]) => T | undefined;

/**
 * The same share that picks the element also picks the words: 0.5 of these three is index 1,
 * "Final".
 */
const captions = [
  'Norddeutsche Langstrecken-Meisterschaft',
  'Final',
  'Round 4 – Grand Prix of the Highlands',
];
const columns = [
  car('row', 'lastLapTimeSec'),
  car('row', 'carNumber'),
  car('row', 'team'),
  car('row', 'placesGained'),
  car('row', 'lapsCompleted'),
];

/**
 * Each entry takes `pick` and the ruler first and gives back an edit, so the choice of a part
 * waits until the edit has its graphic. One that finds nothing to work on returns the graphic it
 * was given, and `changedGraphic` relies on that identity.
 */
const changes: Readonly<Record<string, (pick: Pick, texts: TextRuler) => Edit>> = {
  caption: (pick) => (doc) => {
    // Three letters in a row are needed, so "P1" or a lone dash is never replaced by a caption.
    const written = doc.elements.filter(
      (one) => one.type === 'text' && !one.off && /\p{L}{3}/u.test(one.text),
    );
    return changed(doc, pick(written), (one) => ({ ...one, text: pick(captions) }) as GraphicElement);
  },
  larger: (pick) => (doc) => {
    // Matches "dataText" as well as "text". Only elements with a size of their own count, so the 0
    // below is there for the types alone.
    const sized = doc.elements.filter((one) => /text/i.test(one.type) && !one.off && one.style?.fontSize);
    return changed(doc, pick(sized), (one) => {
      // Whole pixels: 24 becomes 31.2, then 31.
      const fontSize = Math.round(1.3 * (one.style?.fontSize ?? 0));
      return { ...one, style: { ...one.style, fontSize } };
    });
  },
  column: (pick, texts) => (doc) => {
    // One share chooses both list and column: at 0.5, two lists give the second, and five columns
    // give the team.
    const list = pick(doc.elements.filter(({ type, off }) => type === 'repeater' && !off));
    const binding = pick(columns);
    if (!list || !binding) return doc;
    const look = { font: [20, 700], ink: 'text' } as const;
    const format = binding.field === 'lastLapTimeSec' ? { format: 'lapTime' as const } : {};
    const made = value(newId('dataText'), [0, 0, 160, 32], binding, look, { ...dash, ...format });
    // The selection that comes in is empty, so the list has to be named here.
    return addElements([made], { texts })(doc, { ids: [], listId: list.id });
  },
  logo: () => addElements([newElement('image')]),
  moved: (pick) => (doc) => {
    const [bounds, preset] = [contentBounds(doc), pick(placePresets)];
    if (!bounds || !preset) return doc;
    const { x, y } = presetTarget(bounds, defaultCanvas, preset, placeMargin(defaultCanvas, false));
    // Moves by the difference, not to the target: bounds at x 100 with a target of 40 shift
    // everything by -60.
    return moveGraphic(doc, { x: x - bounds.x, y: y - bounds.y });
  },
};
export const changeNames: readonly string[] = Object.keys(changes);

/** The very same graphic where it has nothing of that kind. `at`: 0 to 1, which of its parts. */
export function changedGraphic(doc: GraphicDoc, name: string, at: number, texts: TextRuler): GraphicDoc {
  // Rounds down, so 0.5 of four is index 2. An empty list gives undefined, which the changes have
  // to handle.
  const pick: Pick = (all) => all[Math.floor(at * all.length)];
  // An unknown name leaves the graphic as it is.
  const edited = changes[name]?.(pick, texts)(doc, { ids: [] }) ?? doc;
  if ('refused' in edited) return doc;
  const next = 'doc' in edited ? edited.doc : edited;
  // An untouched graphic skips tidying and growing, so callers can compare by identity. Both steps
  // need the graphic from before the change too.
  return next === doc ? doc : growTexts(tidyGraphic(next, doc), doc, texts);
}

function changed(
  doc: GraphicDoc,
  element: GraphicElement | undefined,
  change: (element: GraphicElement) => GraphicElement,
): GraphicDoc {
  const selection: Selection = { ids: element ? [element.id] : [] };
  return element ? changeElements(doc, selection, change) : doc;
}
