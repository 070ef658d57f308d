import type { MouseEvent } from 'react';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Empty } from '../../core/ui/Empty.tsx';
import { newElement } from '../doc/newElement.ts';
import { useGraphic } from '../graphic/builder.ts';
import { useAddElements } from '../graphic/useAddElements.ts';
import { goTo } from '../state/intent.ts';
import { openStudioPanel } from '../state/panels.ts';

/** What to do with a graphic that has nothing on it yet. */
export function BlankHint() {
  const t = useTranslate();
  const isBlank = useGraphic((draft) => draft.elements.length === 0);
  const add = useAddElements();
  if (!isBlank) return null;
  const addText = ({ currentTarget }: MouseEvent) => {
    // The key goes away, and the keyboard must not lose its place.
    currentTarget.closest<HTMLElement>('.cv-viewport')?.focus();
    add([newElement('text')]);
  };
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
