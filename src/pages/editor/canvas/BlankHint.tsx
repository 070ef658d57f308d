/*
 * Offers two ways to begin while the graphic has no elements: put a text on it, or look through
 * the templates. It reads the tried-out graphic before the draft, so it also goes while a first
 * element is only being tried. Adding a text selects it, and that selection is what the canvas is
 * then told to open.
 */
import type { MouseEvent } from 'react';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Empty } from '../../core/ui/Empty.tsx';
import { newText } from '../doc/newElement.ts';
import { useBuilder, useGraphic } from '../graphic/builder.ts';
import { tellCanvasPress } from '../graphic/canvasPress.ts';
import { useAddElements } from '../graphic/useAddElements.ts';
import { goTo } from '../state/intent.ts';
import { openStudioPanel } from '../state/panels.ts';

/** What to do with a graphic that has nothing on it yet. */
export function BlankHint() {
  const t = useTranslate();
  const isBlank = useGraphic((draft, { tried }) => (tried ?? draft).elements.length === 0);
  const builder = useBuilder();
  const add = useAddElements();
  if (!isBlank) return null;
  const addText = ({ currentTarget }: MouseEvent) => {
    // The key goes away, and the keyboard must not lose its place.
    currentTarget.closest<HTMLElement>('.cv-viewport')?.focus();
    // When nothing was added there is nothing to open, and the selection may still be an older
    // one.
    if (!add([newText(t)])) return;
    // Whoever begins with a text types its words next.
    const [id] = builder.get().selection.ids;
    // Read from the builder at this moment, since values from the last render don't know the new
    // element.
    if (id !== undefined) tellCanvasPress({ kind: 'open', element: { id }, client: { x: 0, y: 0 } });
  };
  // The templates page is the fallback, for when the panel reports that it didn't open.
  const browse = () => openStudioPanel('design', 'templates') || void goTo({ page: 'templates' });
  return (
    <div className="cv-blank" onPointerDown={(event) => event.stopPropagation()}>
      <Empty
        icon="layers-union"
        fact={t('control.builder.blank.fact')}
        action={
          <div className="ui-bar">
            <Button icon="typography" onClick={addText}>
              {t('control.builder.blank.text')}
            </Button>
            <Button icon="template" onClick={browse}>
              {t('control.builder.blank.templates')}
            </Button>
          </div>
        }
      >
        {t('control.builder.blank.hint')}
      </Empty>
    </div>
  );
}
