/*
 * Decides when the selected layers are visible. The selection is reduced to one common condition,
 * which is then matched against the named moments to pick between a menu of moments and an editor
 * of single tests. Edits leave as element patches through the change function of useRuleChange,
 * which also says whether the note about a full document is shown. Being switched off is a field
 * of its own, so toggling it leaves the condition as it was.
 */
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
import { applyShowWhenToAll, classifyShowWhen, commonShowWhen } from './showWhen/recognise.ts';
import { TryItLink } from './showWhen/TryItLink.tsx';
import { useShowWhenChoices } from './showWhen/useShowWhenChoices.ts';
import { VisibilityReadout } from './showWhen/VisibilityReadout.tsx';
import { useRuleChange } from './useRuleChange.ts';
import './ruleTexts.ts';
import './rules.css';

/** When the selected layers are on screen: by named moments, or by single tests. */
export function ShowWhenSection() {
  const { elements, inRow } = useSelected();
  // The hooks of the panel live in ShowWhenOf, so this early return can't change their order.
  if (elements.length === 0) return null;
  // The key joins the selected ids, so another selection mounts a fresh panel and the choice
  // between moments and single tests starts at null again. Layers a and b give the key "a,b".
  return <ShowWhenOf key={elements.map(({ id }) => id).join()} elements={elements} inRow={inRow} />;
}

function ShowWhenOf({ elements, inRow }: { elements: readonly GraphicElement[]; inRow: boolean }) {
  const t = useTranslate();
  const list = useRowList();
  const { change, isFull } = useRuleChange();
  const car = inRow ? 'row' : 'focused';
  const now = commonShowWhen(elements);
  // Undefined covers two cases: layers that share having no condition, and layers that differ.
  // Where that matters, now.kind has to be asked as well.
  const visible = now.kind === 'shared' ? now.condition : undefined;
  const known = classifyShowWhen(visible, useShowWhenChoices(car), car);
  /** Null until somebody chooses: what has no name is shown as it is. */
  const [chosen, choose] = useState<boolean | null>(null);
  // A choice made by hand wins even when it is false, hence ?? and not ||.
  const isSingle = chosen ?? known.kind === 'custom';
  // A selection of which only some layers are off counts as on, so the first click switches all of
  // them off.
  const isOff = elements.every(({ off }) => off);
  // Gives each selected layer the very same condition. The mark joins repeated edits of the
  // visibility into one step.
  const set = (next: VisibilityCondition | undefined) => change(patchElements({ visible: next }), 'visible');
  /** Each is held as long as it was before. */
  const setMoment = (next: VisibilityCondition | undefined) =>
    change(
      patchElements((element) => ({ visible: applyShowWhenToAll([element], next)[0]?.visible })),
      'visible',
    );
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
        <Toggle on={!isOff} onChange={(on) => change(patchElements({ off: on ? undefined : true }))} />
      </Line>
      {isOff && elements.length === 1 && <p className="rul-note">{t('control.studio.rules.switchedOff')}</p>}
      {isSingle ? (
        <>
          {!visible && now.kind === 'shared' && (
            <p className="rul-note">{t('control.builder.inspector.visibilityNone')}</p>
          )}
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
        <ShowWhenMenu
          subject={elements.length > 1 ? 'layers' : 'layer'}
          value={visible}
          mixed={now.kind === 'mixed'}
          inRow={inRow}
          onChange={elements.length > 1 ? setMoment : set}
        />
      )}
      {now.kind === 'mixed' ? (
        <p className="rul-note">
          {t('control.studio.showWhen.mixedNote', { n: now.withOwn, total: elements.length })}
        </p>
      ) : (
        <PreviewValues>
          <VisibilityReadout condition={visible} list={list} />
        </PreviewValues>
      )}
      {isFull && <FullNote />}
    </PanelSection>
  );
}
