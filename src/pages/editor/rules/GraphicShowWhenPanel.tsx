import { type ReactNode, useState } from 'react';
import type { GraphicElement } from '#common/document/format/elements.ts';
import type { VisibilityCondition } from '#common/document/visibility.ts';
import { mapSame } from '#common/lib/mapSame.ts';
import { patched } from '#common/lib/patched.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Disclosure } from '../../core/ui/Disclosure.tsx';
import { withElements } from '../doc/elements.ts';
import { useGraphic } from '../graphic/builder.ts';
import { ConditionEditor } from './ConditionEditor.tsx';
import { GraphicFullNote } from './FullNote.tsx';
import { ShowWhenMenu } from './ShowWhenMenu.tsx';
import { applyShowWhenToAll, classifyShowWhen, commonShowWhen } from './showWhen/recognise.ts';
import { TimedShowHelp } from './showWhen/TimedShowHelp.tsx';
import { TryItLink } from './showWhen/TryItLink.tsx';
import { useShowWhenChoices } from './showWhen/useShowWhenChoices.ts';
import { useRuleChange } from './useRuleChange.ts';
import './ruleTexts.ts';
import './rules.css';

/** All of them have the very same, also how long it holds afterwards. */
const withCondition = (elements: readonly GraphicElement[], visible: VisibilityCondition | undefined) =>
  mapSame(elements, (element) => patched(element, { visible }));

/** When the whole graphic is on screen: one condition for all its layers. `children`: its popups. */
export function GraphicShowWhenPanel({ children }: { children?: ReactNode }) {
  const t = useTranslate();
  const elements = useGraphic((draft) => draft.elements);
  const { change, isFull } = useRuleChange();
  const [isOpen, setOpen] = useState(true);
  const now = commonShowWhen(elements);
  const condition = now.kind === 'shared' ? now.condition : undefined;
  const known = classifyShowWhen(condition, useShowWhenChoices('focused'), 'focused');
  /** Null until somebody chooses: what has no name is shown as it is. */
  const [chosen, choose] = useState<boolean | null>(null);
  const isSingle = chosen ?? known.kind === 'custom';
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
                onChange={(next) =>
                  change((doc) => withElements(doc, withCondition(doc.elements, next)), 'showWhen')
                }
                ofElement
              />
              <TryItLink condition={condition} car="focused" />
            </>
          ) : (
            <ShowWhenMenu
              subject="graphic"
              value={condition}
              mixed={now.kind === 'mixed'}
              inRow={false}
              onChange={(next) =>
                change((doc) => withElements(doc, applyShowWhenToAll(doc.elements, next)), 'showWhen')
              }
            />
          )}
          <div className="rul-keys">
            <Button size="s" on={isSingle} aria-pressed={isSingle} onClick={() => choose(!isSingle)}>
              {t('control.studio.rules.singleTests')}
            </Button>
          </div>
          <p className="rul-note">
            {now.kind === 'mixed'
              ? t('control.studio.showWhen.mixedNote', { n: now.withOwn, total: elements.length })
              : t('control.studio.showWhen.appliesAll', { n: elements.length })}
          </p>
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
