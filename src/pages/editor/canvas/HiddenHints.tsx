/*
 * Marks the places of elements that are hidden at this moment, with a phrase saying when they
 * show. Their ids come from `hiddenNow`, which `HiddenWatch` fills from inside the drawn graphic,
 * and their frames from the graphic itself. Elements with the same phrase form a group that
 * carries one label.
 */
import type { GraphicElement } from '#common/document/format/elements.ts';
import { intersects } from '#common/lib/rects.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { useTables } from '../data/customData.ts';
import { useGraphic } from '../graphic/builder.ts';
import { canvasShows } from '../graphic/canvasShows.ts';
import { useCanvasView } from '../graphic/canvasView.ts';
import { showWhenPhrase } from '../rules/showWhenPhrase.ts';
import { useStore } from '../state/store.ts';
import { useElementName } from '../values/useElementName.ts';
import { hiddenNow } from './HiddenWatch.tsx';
import { seenBox } from './seenBox.ts';

const corner = { x: 0, y: 0 };

/** Where something would be on air at another moment, and at which. */
export function HiddenHints() {
  const t = useTranslate();
  const { scale } = useCanvasView();
  const tables = useTables();
  const nameOf = useElementName();
  const onAir = useStore(canvasShows, (shows) => shows.onAir);
  const ids = useStore(hiddenNow, (hidden) => hidden);
  // What is tried out goes before the draft, as in the picture; otherwise the ids could belong to
  // other elements than the ones listed here.
  const elements = useGraphic((draft, { tried }) => (tried ?? draft).elements);
  const triggers = useGraphic((draft, { tried }) => (tried ?? draft).triggers);
  // `HiddenWatch` reports without regard to this mode, so it has to be checked here.
  if (!onAir) return null;
  const isHidden = ({ id }: GraphicElement) => ids.includes(id);
  // The phrase is also the key for grouping below, so two conditions that read alike count as one.
  const waiting = elements
    .filter(isHidden)
    .map((element) => ({ element, when: showWhenPhrase(element.visible, tables, t, 'focused', triggers) }));
  // Texts take turns in one place: the one that viewers see is neither dimmed nor called hidden.
  const seen = elements.filter((element) => !element.off && !isHidden(element) && element.type !== 'panel');
  return waiting.map(({ element, when }) => {
    const { id, frame, style = {} } = element;
    // Frames are compared, not drawn outlines. Panels were left out of `seen`, or a background
    // would mark nearly everything on it as covered.
    const isOver = seen.some((other) => intersects(other.frame, frame));
    // Of three elements with one phrase only the first in the graphic's order gets the label,
    // without a name; an element alone in its group is named.
    const together = waiting.filter((other) => other.when === when);
    return (
      <div
        key={id}
        className="cv-hidden"
        data-over={isOver || undefined}
        style={seenBox(frame, style, corner, scale)}
      >
        {/* What comes together says so once. */}
        {together[0]?.element === element && (
          <span>
            {together.length === 1 && <b>{nameOf(element)}</b>}
            {t('control.builder.onAirView.hiddenHint', { when })}
          </span>
        )}
      </div>
    );
  });
}
