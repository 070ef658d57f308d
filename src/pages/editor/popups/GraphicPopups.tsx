/*
 * Lists the popups of the open graphic and adds new ones for which all of its layers wait. Popup
 * and condition go into one change, so neither comes without the other, except that AddPopup falls
 * back to the bare popup when this change fails. A new popup is opened in the list at once.
 */
import { useState } from 'react';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { VisibilityCondition } from '#common/document/visibility.ts';
import { trigger, when } from '#common/templates/kit/data.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { withElements } from '../doc/elements.ts';
import { graphicMoments, setGraphicMoments } from '../doc/graphicMoments.ts';
import { useGraphic } from '../graphic/builder.ts';
import { GraphicFullNote } from '../rules/FullNote.tsx';
import { useRuleChange } from '../rules/useRuleChange.ts';
import { AddPopup } from './AddPopup.tsx';
import { PopupList } from './PopupList.tsx';
import './popupTexts.ts';

/** The popups that bring the whole graphic: it waits for a new one as soon as it is there. */
export function GraphicPopups() {
  const t = useTranslate();
  const triggers = useGraphic((draft) => draft.triggers) ?? [];
  const { change, isFull } = useRuleChange();
  const [opened, open] = useState<string | null>(null);
  return (
    <>
      {triggers.length === 0 && <p className="rul-note">{t('control.builder.trigger.none')}</p>}
      <PopupList popups={triggers} opened={opened} onOpen={open} />
      <AddPopup
        onAdd={open}
        addWith={(add, id) =>
          change((doc, selection) => {
            // The popup goes in first and the condition onto the result. A result without elements
            // isn't a whole doc and is passed on unchanged.
            const added = add(doc, selection);
            return 'elements' in added ? waitingFor(added, id) : added;
          })
        }
      />
      {isFull && <GraphicFullNote />}
      <p className="rul-note">{t('control.builder.trigger.noteGraphic')}</p>
    </>
  );
}

/** All layers wait for it, or for one of the popups that they waited for until now. */
export function waitingFor(doc: GraphicDoc, id: string): GraphicDoc {
  const { all: tests = [], holdMs } = graphicMoments(doc.elements).condition ?? {};
  const isOfPopups = tests.length > 0 && tests.every(({ binding }) => binding.scope === 'trigger');
  const shows = when(trigger(id, 'active'), 'eq', true);
  // If the layers waited for popup a, adding b gives the tests a and b with match 'any', so either
  // brings the graphic. A single test about something else makes the new popup replace them all.
  // The hold time is kept both times, even when it is 0.
  const condition: VisibilityCondition = {
    ...(isOfPopups ? { all: [...tests, ...shows.all], match: 'any' } : shows),
    ...(holdMs !== undefined && { holdMs }),
  };
  return withElements(doc, setGraphicMoments(doc.elements, condition));
}
