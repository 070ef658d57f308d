/*
 * Edits the condition shared by all layers of a graphic, either through the menu of named moments
 * or as single tests. `graphicMoments` reads that condition out of the layers and
 * `setGraphicMoments` writes a new one back into them; both editors go through the same `set`.
 * Conditions that layers have of their own are counted for the notes below. Without layers there
 * is nothing to carry a condition, so a note takes the place of the editors.
 */
import { type ReactNode, useState } from 'react';
import type { VisibilityCondition } from '#common/document/visibility.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Disclosure } from '../../core/ui/Disclosure.tsx';
import { withElements } from '../doc/elements.ts';
import { graphicMoments, setGraphicMoments } from '../doc/graphicMoments.ts';
import { useGraphic } from '../graphic/builder.ts';
import { ConditionEditor } from './ConditionEditor.tsx';
import { GraphicFullNote } from './FullNote.tsx';
import { ShowWhenMenu } from './ShowWhenMenu.tsx';
import { classifyShowWhen } from './showWhen/recognise.ts';
import { TimedShowHelp } from './showWhen/TimedShowHelp.tsx';
import { TryItLink } from './showWhen/TryItLink.tsx';
import { useShowWhenChoices } from './showWhen/useShowWhenChoices.ts';
import { useRuleChange } from './useRuleChange.ts';
import './ruleTexts.ts';
import './rules.css';

/** When the whole graphic is on screen: one condition for all its layers. `children`: its popups. */
export function GraphicShowWhenPanel({ children }: { children?: ReactNode }) {
  const t = useTranslate();
  const elements = useGraphic((draft) => draft.elements);
  const { change, isFull } = useRuleChange();
  const [isOpen, setOpen] = useState(true);
  // The condition is derived from the layers on every render and has no copy in state, so undo and
  // edits made elsewhere show up here at once.
  const { condition, withOwn } = graphicMoments(elements);
  const [isRefused, setRefused] = useState(false);
  const known = classifyShowWhen(condition, useShowWhenChoices('focused'), 'focused');
  /** Null until somebody chooses: what has no name is shown as it is. */
  const [chosen, choose] = useState<boolean | null>(null);
  // Until a choice is made, a condition without a name opens as single tests, because the menu
  // couldn't show what it consists of. Once the button was pressed, that choice wins whatever the
  // condition becomes.
  const isSingle = chosen ?? known.kind === 'custom';
  // The layers are worked out twice. The first pass, on the rendered elements, just detects a
  // refusal: the same array back while some layers have own conditions. The second runs inside the
  // change on the elements of the document at that time. The result of `change` is returned
  // because `ConditionEditor` passes it on to its rows.
  const set = (next: VisibilityCondition | undefined) => {
    const changed = setGraphicMoments(elements, next);
    setRefused(changed === elements && withOwn > 0);
    return change((doc) => withElements(doc, setGraphicMoments(doc.elements, next)), 'showWhen');
  };
  return (
    <>
      {elements.length === 0 ? (
        <p className="rul-note">{t('control.studio.showWhen.noLayers')}</p>
      ) : (
        <>
          {isSingle ? (
            <>
              <ConditionEditor
                label={t('control.studio.showWhen.graphicWhen')}
                value={condition}
                onChange={set}
                ofElement
              />
              <TryItLink condition={condition} car="focused" />
            </>
          ) : (
            <ShowWhenMenu subject="graphic" value={condition} inRow={false} onChange={set} />
          )}
          <div className="rul-keys">
            <Button size="s" on={isSingle} aria-pressed={isSingle} onClick={() => choose(!isSingle)}>
              {t('control.studio.rules.singleTests')}
            </Button>
          </div>
          <p className="rul-note">
            {withOwn > 0
              ? t('control.studio.showWhen.ownStay', { n: withOwn, total: elements.length })
              : t('control.studio.showWhen.appliesAll', { n: elements.length })}
          </p>
          {isRefused && (
            <p className="rul-note warn" role="alert">
              {t('control.studio.showWhen.ownRefuse')}
            </p>
          )}
          {isFull && <GraphicFullNote />}
        </>
      )}
      {children && (
        <Disclosure title={t('control.studio.showWhen.popupsLink')} open={isOpen} onToggle={setOpen}>
          {children}
        </Disclosure>
      )}
      <TimedShowHelp />
    </>
  );
}
