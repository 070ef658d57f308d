/*
 * Takes texts off the race picture and sets them down on panels, which may grow to make room. The
 * texts go one after another, each placed in the graphic that the last move left.
 */
import type { GraphicDoc } from '#common/document/format/document.ts';
import { placeNewText } from '../../doc/place/placeNewText.ts';
import { type AnyText, resolvedStyle, textRoleOf } from '../../doc/place/textRoles.ts';
import type { TextRuler } from '../../doc/place/textRuler.ts';
import { textsOnRace } from '../onRace.ts';

/** Brings the texts one by one onto a panel that has room for them. The very same graphic when none has. */
export function moveTextsIntoPanels(doc: GraphicDoc, ids: readonly string[], texts: TextRuler): GraphicDoc {
  // Looked up afresh each time, since the graphic changes between steps. Texts inside a stack or
  // row are skipped.
  return ids.reduce((now, id) => {
    const text = textsOnRace(now).find(({ element, isNested }) => element.id === id && !isNested);
    return text ? moved(now, text.element, texts) : now;
  }, doc);
}

function moved(doc: GraphicDoc, text: AnyText, { sampleOf, ...texts }: TextRuler): GraphicDoc {
  // Compared by identity, so `text` has to come from this very graphic.
  const others = doc.elements.filter((element) => element !== text);
  const { frame, grown } = placeNewText(
    { ...doc, elements: others },
    {
      role: text.type === 'text' ? 'body' : textRoleOf(text, resolvedStyle(text.style, texts.styles), 0),
      sample: text.type === 'text' ? sampleOf(text) : '',
      frame: text.frame,
      keepStyle: text.style ?? {},
      keepFrame: true,
    },
    texts,
  );
  if (!frame) return doc;
  const larger = new Map(grown.map((panel) => [panel.id, panel.frame]));
  const elements = others.map((element) => {
    const size = larger.get(element.id);
    return size ? { ...element, frame: size } : element;
  });
  // The text goes to the end of the list, behind the panels in order.
  return { ...doc, elements: [...elements, { ...text, frame }] };
}
