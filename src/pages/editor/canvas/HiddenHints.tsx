import { useTranslate } from '../../core/texts/useTranslate.ts';
import { useTables } from '../data/customData.ts';
import { useGraphic } from '../graphic/builder.ts';
import { canvasShows } from '../graphic/canvasShows.ts';
import { useCanvasView } from '../graphic/canvasView.ts';
import { showWhenPhrase } from '../rules/showWhenPhrase.ts';
import { useStore } from '../state/store.ts';
import { hiddenNow } from './HiddenWatch.tsx';
import { seenBox } from './seenBox.ts';

const corner = { x: 0, y: 0 };

/** Where something would be on air at another moment, and at which. */
export function HiddenHints() {
  const t = useTranslate();
  const { scale } = useCanvasView();
  const tables = useTables();
  const onAir = useStore(canvasShows, (shows) => shows.onAir);
  const ids = useStore(hiddenNow, (hidden) => hidden);
  const elements = useGraphic((draft, { tried }) => (tried ?? draft).elements);
  if (!onAir) return null;
  const waiting = elements
    .filter(({ id }) => ids.includes(id))
    .map((element) => ({ element, when: showWhenPhrase(element.visible, tables, t) }));
  return waiting.map(({ element: { id, frame, style = {} }, when }, index) => (
    <div key={id} className="cv-hidden" style={seenBox(frame, style, corner, scale)}>
      {/* What comes together says so once. */}
      {waiting.findIndex((other) => other.when === when) === index && (
        <span>{t('control.builder.onAirView.hiddenHint', { when })}</span>
      )}
    </div>
  ));
}
