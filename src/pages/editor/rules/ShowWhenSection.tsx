import { useState } from 'react';
import type { GraphicElement } from '#common/document/format/elements.ts';
import type { VisibilityCondition } from '#common/document/visibility.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Line } from '../../core/ui/Line.tsx';
import { PanelSection } from '../../core/ui/PanelSection.tsx';
import { Toggle } from '../../core/ui/Toggle.tsx';
import { patchElements } from '../doc/elements.ts';
import { useSelected } from '../graphic/useSelected.ts';
import { PreviewValues } from '../preview/race/PreviewValues.tsx';
import { useRowList } from '../style/useRowList.ts';
import { ConditionEditor } from './ConditionEditor.tsx';
import { FullNote } from './FullNote.tsx';
import { ShowWhenMenu } from './ShowWhenMenu.tsx';
import { classifyShowWhen } from './showWhen/recognise.ts';
import { TryItLink } from './showWhen/TryItLink.tsx';
import { useShowWhenChoices } from './showWhen/useShowWhenChoices.ts';
import { VisibilityReadout } from './showWhen/VisibilityReadout.tsx';
import { useRuleChange } from './useRuleChange.ts';
import './ruleTexts.ts';
import './rules.css';

/** When the selected element is on screen: by named moments, or by single tests. */
export function ShowWhenSection() {
  const { elements, inRow } = useSelected();
  const [element, ...others] = elements;
  if (!element || others.length > 0) return null;
  return <ShowWhenOf key={element.id} element={element} inRow={inRow} />;
}

function ShowWhenOf({ element: { visible, off }, inRow }: { element: GraphicElement; inRow: boolean }) {
  const t = useTranslate();
  const list = useRowList();
  const { change, isFull } = useRuleChange();
  const car = inRow ? 'row' : 'focused';
  const known = classifyShowWhen(visible, useShowWhenChoices(car), car);
  /** Null until somebody chooses: what has no name is shown as it is. */
  const [chosen, choose] = useState<boolean | null>(null);
  const isSingle = chosen ?? known.kind === 'custom';
  const set = (next: VisibilityCondition | undefined) => change(patchElements({ visible: next }), 'visible');
  return (
    <PanelSection
      title={t('control.builder.inspector.visibility')}
      end={
        <Button kind="quiet" size="s" on={isSingle} aria-pressed={isSingle} onClick={() => choose(!isSingle)}>
          {t('control.studio.rules.singleTests')}
        </Button>
      }
    >
      <Line label={t('control.studio.rules.switchedOn')} size="s">
        <Toggle on={!off} onChange={(on) => change(patchElements({ off: on ? undefined : true }))} />
      </Line>
      {off && <p className="rul-note">{t('control.studio.rules.switchedOff')}</p>}
      {isSingle ? (
        <>
          {!visible && <p className="rul-note">{t('control.builder.inspector.visibilityNone')}</p>}
          <ConditionEditor
            label={t('control.builder.inspector.visibility')}
            value={visible}
            onChange={set}
            list={list}
            ofElement
          />
          <TryItLink condition={visible} car={car} />
        </>
      ) : (
        <ShowWhenMenu subject="layer" value={visible} inRow={inRow} onChange={set} />
      )}
      <PreviewValues>
        <VisibilityReadout condition={visible} list={list} />
      </PreviewValues>
      {isFull && <FullNote />}
    </PanelSection>
  );
}
