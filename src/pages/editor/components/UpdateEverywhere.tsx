import { useState } from 'react';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Message } from '../../core/ui/Message.tsx';
import { PanelSection } from '../../core/ui/PanelSection.tsx';
import { useBuilder } from '../graphic/builder.ts';
import { designs, reloadDesigns, saveDesigns } from '../graphic/designs.ts';
import type { SavedTemplate } from '../graphic/myTemplates.ts';
import { saveOpenWork } from '../state/openWork.ts';
import { useLibrary } from './library.ts';
import { planUpdate, updateGraphic } from './model/everywhere.ts';

type State = 'ready' | 'busy' | { readonly done: number } | { readonly failed: string };

interface Props {
  record: SavedTemplate;
  onClose: () => void;
}

/** Brings a version of a component to all graphics that show another one. */
export function UpdateEverywhere({ record, onClose }: Props) {
  const t = useTranslate();
  const builder = useBuilder();
  const { records } = useLibrary();
  const makePlan = () => planUpdate(record, records, builder.draft, designs.get());
  const [plan, setPlan] = useState(makePlan);
  const [state, setState] = useState<State>('ready');
  const graphics = plan.others.length + (plan.open ? 1 : 0);
  const isDone = typeof state === 'object' && 'done' in state;

  async function update() {
    setState('busy');
    // What is open elsewhere in this window may have changes that the list doesn't know yet.
    const isSaved = await saveOpenWork();
    const now = makePlan();
    const answer = isSaved
      ? await saveDesigns(now.others)
      : ({ ok: false, error: 'unsaved' } as const);
    if (!answer.ok) {
      // Somebody has changed one of them: the next try begins with what he has saved.
      if (answer.error === 'revision_conflict') await reloadDesigns();
      setPlan(makePlan());
      return setState({ failed: answer.error });
    }
    // As it is now: somebody may have typed in it meanwhile.
    if (now.open) builder.change((doc) => updateGraphic(doc, record, records) ?? doc);
    setPlan(now);
    setState({ done: now.others.length + (now.open ? 1 : 0) });
  }

  const names = (list: readonly string[]) => ({ names: list.join(', ') });
  return (
    <PanelSection title={t('control.studio.component.updateEverywhere')} className="cmp-update">
      <div role="status" className="cmp-facts">
        {isDone ? (
          <p>{t('control.studio.component.updated', { graphics: state.done })}</p>
        ) : (
          <p>
            {graphics === 0
              ? t('control.studio.component.nothingToUpdate')
              : t('control.studio.component.willUpdate', { graphics, places: plan.places })}
          </p>
        )}
        {plan.failed.length > 0 && <p>{t('control.studio.component.cannotUpdate', names(plan.failed))}</p>}
        {plan.republish.length > 0 && <p>{t('control.studio.component.republish', names(plan.republish))}</p>}
      </div>
      {typeof state === 'object' && 'failed' in state && <Message>{failure(state.failed)}</Message>}
      <div className="cmp-keys">
        {graphics > 0 && !isDone && (
          <Button size="s" icon="refresh" busy={state === 'busy'} onClick={() => void update()}>
            {t('control.studio.component.updateCount', { graphics })}
          </Button>
        )}
        <Button size="s" kind="quiet" disabled={state === 'busy'} onClick={onClose}>
          {t(`control.studio.component.${isDone ? 'close' : 'notNow'}`)}
        </Button>
      </div>
    </PanelSection>
  );

  function failure(code: string): string {
    if (code === 'revision_conflict') return t('control.studio.component.error.conflict');
    if (code === 'unsaved') return t('control.studio.open.unsaved');
    return t('control.studio.component.error.save', { code });
  }
}
