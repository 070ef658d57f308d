import { useState } from 'react';
import type { VisibilityCondition } from '#common/document/visibility.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { FoldRow, PanelSection } from '../../core/ui/PanelSection.tsx';
import { patchElements } from '../doc/elements.ts';
import { useSelected } from '../graphic/useSelected.ts';
import { PreviewValues } from '../preview/race/PreviewValues.tsx';
import { useRowList } from '../style/useRowList.ts';
import { ConditionEditor } from './ConditionEditor.tsx';
import { FullNote } from './FullNote.tsx';
import { ShowWhenMenu } from './ShowWhenMenu.tsx';
import { VisibilityReadout } from './showWhen/VisibilityReadout.tsx';
import { useRuleChange } from './useRuleChange.ts';
import './ruleTexts.ts';
import './rules.css';

/** When the selected element is on screen: by named moments, or by single tests. */
export function ShowWhenSection() {
  const t = useTranslate();
  const list = useRowList();
  const { elements, inRow } = useSelected();
  const { change, isFull } = useRuleChange();
  const [isOpen, setOpen] = useState(false);
  const [element, ...others] = elements;
  if (!element || others.length > 0) return null;
  const { visible } = element;
  const set = (next: VisibilityCondition | undefined) => change(patchElements({ visible: next }), 'visible');
  const count = visible?.all.length ?? 0;
  return (
    <PanelSection title={t('control.builder.inspector.visibility')}>
      <ShowWhenMenu subject="layer" value={visible} inRow={inRow} onChange={set} />
      <FoldRow
        label={t('control.studio.rules.customEdit')}
        face={count > 0 ? t('control.studio.rules.tests', { n: count }) : t('control.studio.rules.noTests')}
        open={isOpen}
        onToggle={setOpen}
      >
        <ConditionEditor
          label={t('control.builder.inspector.visibility')}
          value={visible}
          onChange={set}
          list={list}
          ofElement
        />
      </FoldRow>
      <PreviewValues>
        <VisibilityReadout condition={visible} list={list} />
      </PreviewValues>
      {isFull && <FullNote />}
    </PanelSection>
  );
}
