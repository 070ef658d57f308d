import { type ReactNode, useState } from 'react';
import type { GraphicElement } from '#common/document/format/elements.ts';
import type { VisibilityCondition } from '#common/document/visibility.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Disclosure } from '../../core/ui/Disclosure.tsx';
import { withElements } from '../doc/elements.ts';
import { useGraphic } from '../graphic/builder.ts';
import { GraphicFullNote } from './FullNote.tsx';
import { ShowWhenMenu } from './ShowWhenMenu.tsx';
import { applyShowWhenToAll, sameCondition } from './showWhen/recognise.ts';
import { TimedShowHelp } from './showWhen/TimedShowHelp.tsx';
import { useRuleChange } from './useRuleChange.ts';
import './ruleTexts.ts';
import './rules.css';

type GraphicShowWhen =
  | { readonly kind: 'shared'; readonly condition: VisibilityCondition | undefined }
  /** So many layers have a condition of their own. */
  | { readonly kind: 'mixed'; readonly withOwn: number };

export function graphicShowWhen(elements: readonly GraphicElement[]): GraphicShowWhen {
  const [first, ...others] = elements;
  const condition = first?.visible?.all.length ? first.visible : undefined;
  return others.every(({ visible }) => sameCondition(visible, condition))
    ? { kind: 'shared', condition }
    : { kind: 'mixed', withOwn: elements.filter(({ visible }) => visible?.all.length).length };
}

/** When the whole graphic is on screen: one condition for all its layers. `children`: its popups. */
export function GraphicShowWhenPanel({ children }: { children?: ReactNode }) {
  const t = useTranslate();
  const elements = useGraphic((draft) => draft.elements);
  const hasPopups = useGraphic((draft) => (draft.triggers ?? []).length > 0);
  const { change, isFull } = useRuleChange();
  const [isOpen, setOpen] = useState(hasPopups);
  const now = graphicShowWhen(elements);
  return (
    <>
      {elements.length === 0 ? (
        <p className="rul-note">{t('control.studio.showWhen.noLayers')}</p>
      ) : (
        <>
          <ShowWhenMenu
            subject="graphic"
            value={now.kind === 'shared' ? now.condition : undefined}
            mixed={now.kind === 'mixed'}
            inRow={false}
            onChange={(condition) =>
              change((doc) => withElements(doc, applyShowWhenToAll(doc.elements, condition)), 'showWhen')
            }
          />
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
