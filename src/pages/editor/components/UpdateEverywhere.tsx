/*
 * Plans and carries out the move of all graphics to one version of a component. `makePlan` reloads
 * the designs and works out what would change, which `Facts` puts into words. `update` then saves
 * the open work, plans again, saves the other graphics and at last changes the open one through
 * the builder. This order matters: the plan has to rest on saved work, and the open graphic is
 * touched only after the others have been saved.
 */
import { useCallback, useEffect, useState } from 'react';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Loading } from '../../core/ui/Empty.tsx';
import { Message } from '../../core/ui/Message.tsx';
import { PanelSection } from '../../core/ui/PanelSection.tsx';
import { useBuilder } from '../graphic/builder.ts';
import { designs, reloadDesigns, saveDesigns } from '../graphic/designs.ts';
import type { SavedTemplate } from '../graphic/myTemplates.ts';
import { saveOpenWork } from '../state/openWork.ts';
import { useLibrary } from './library.ts';
import { planUpdate, type UpdatePlan, updateGraphic } from './model/everywhere.ts';

/**
 * The two objects carry what is to be told: how many graphics have changed, or the code of the
 * failure. After a failure the button is back for another try; after success it isn't.
 */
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
  // Null until the first plan is there; meanwhile the loading sign shows and there is nothing to
  // press but the way out.
  const [plan, setPlan] = useState<UpdatePlan | null>(null);
  const [state, setState] = useState<State>('ready');

  /** Other windows may have made and changed graphics. */
  const makePlan = useCallback(async () => {
    // Has to be done before planning, which reads the list from `designs`.
    await reloadDesigns();
    // Handed back as well as stored: `update` goes on in the render it began in, where `plan` is
    // still the old one.
    const made = planUpdate(record, records, builder.draft, designs.get());
    setPlan(made);
    return made;
  }, [record, records, builder]);
  // Plans on opening, and again when the record, the library or the builder changes.
  useEffect(() => void makePlan(), [makePlan]);

  async function update() {
    setState('busy');
    // What is open elsewhere in this window may have changes that the list doesn't know yet.
    if (!(await saveOpenWork())) return setState({ failed: 'unsaved' });
    // The plan on the screen may be older than the work just saved, so saving goes by a new one.
    const now = await makePlan();
    // The open graphic isn't among these. If this fails, it hasn't been changed yet.
    const answer = await saveDesigns(now.others);
    if (!answer.ok) {
      // The next try begins with what somebody else has saved.
      await makePlan();
      return setState({ failed: answer.error });
    }
    // As it is now: somebody may have typed in it meanwhile.
    if (now.open) builder.change((doc) => updateGraphic(doc, record, records) ?? doc);
    // Counts the plan that was carried out, which may differ from the number on the button
    // pressed.
    setState({ done: countOf(now) });
  }

  // Also blocks closing, so that the panel doesn't go away halfway through.
  const isBusy = state === 'busy';
  const isDone = typeof state === 'object' && 'done' in state;
  return (
    <PanelSection title={t('control.studio.component.updateEverywhere')}>
      {plan ? <Facts plan={plan} done={isDone ? state.done : null} /> : <Loading />}
      {typeof state === 'object' && 'failed' in state && <Message>{failure(state.failed)}</Message>}
      <div className="cmp-keys">
        {plan && countOf(plan) > 0 && !isDone && (
          <Button size="s" icon="refresh" busy={isBusy} onClick={() => void update()}>
            {t('control.studio.component.updateCount', { graphics: countOf(plan) })}
          </Button>
        )}
        <Button size="s" kind="quiet" disabled={isBusy} onClick={onClose}>
          {t(`control.studio.component.${isDone || (plan && countOf(plan) === 0) ? 'close' : 'notNow'}`)}
        </Button>
      </div>
    </PanelSection>
  );

  function failure(code: string): string {
    // These two codes have texts of their own; another one is named within a general text.
    if (code === 'revision_conflict') return t('control.studio.component.error.conflict');
    if (code === 'unsaved') return t('control.studio.open.unsaved');
    return t('control.studio.component.error.save', { code });
  }
}

/**
 * Three others and the open graphic make 4; without the open one it is 3.
 */
const countOf = ({ others, open }: UpdatePlan) => others.length + (open ? 1 : 0);

/** `done`: how many graphics have changed; null before that. */
function Facts({ plan, done }: { plan: UpdatePlan; done: number | null }) {
  const t = useTranslate();
  // `failed` and `republish` are told before and after the update alike, as they don't depend on
  // `done`.
  const { places, failed, republish } = plan;
  // Used for the announcement alone; afterwards `done` gives the number, whatever the plan has
  // become.
  const graphics = countOf(plan);
  const names = (list: readonly string[]) => ({ names: list.join(', ') });
  return (
    <div role="status" className="cmp-facts">
      {done !== null && <p>{t('control.studio.component.updated', { graphics: done })}</p>}
      {done === null && graphics > 0 && (
        <p>{t('control.studio.component.willUpdate', { graphics, places })}</p>
      )}
      {done === null && graphics === 0 && <p>{t('control.studio.component.nothingToUpdate')}</p>}
      {failed.length > 0 && <p>{t('control.studio.component.cannotUpdate', names(failed))}</p>}
      {republish.length > 0 && <p>{t('control.studio.component.republish', names(republish))}</p>}
    </div>
  );
}
