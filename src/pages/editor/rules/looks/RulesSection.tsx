import { useEffect, useRef, useState } from 'react';
import type { ElementState } from '#common/document/format/elements.ts';
import { stateLimits } from '#common/document/format/limits.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { PanelSection } from '../../../core/ui/PanelSection.tsx';
import { stateKey } from '../../../overlays/custom/look/activeStates.ts';
import type { Edit } from '../../doc/edit.ts';
import { activeElement, patchElements } from '../../doc/elements.ts';
import { useBuilder } from '../../graphic/builder.ts';
import { canvasShows, showOnCanvas } from '../../graphic/canvasShows.ts';
import { useSelected } from '../../graphic/useSelected.ts';
import { useBrandKit } from '../../look/brandKit.ts';
import { useStore } from '../../state/store.ts';
import { FullNote } from '../FullNote.tsx';
import type { CarMode } from '../showWhen/choices.ts';
import { useRuleChange } from '../useRuleChange.ts';
import { addRule, changeRule } from './addRule.ts';
import { NewRuleForm, type RuleWish } from './NewRuleForm.tsx';
import { hasPreset, rulePresets } from './presets.ts';
import { RuleCard } from './RuleCard.tsx';
import { isFull, listedRules, movedRule } from './ruleList.ts';
import '../ruleTexts.ts';
import '../rules.css';

const noRules: readonly ElementState[] = [];

/** How the selected element looks while something is so in the race. */
export function RulesSection() {
  const t = useTranslate();
  const builder = useBuilder();
  const { colours } = useBrandKit();
  const { elements, inRow } = useSelected();
  const { change, isFull: hasNoRoom } = useRuleChange();
  const [isAdding, setAdding] = useState(false);
  const [open, setOpen] = useState<string | null>(null);
  const [readable, setReadable] = useState(0);
  const [element, ...others] = elements;
  const [previewed, preview] = useRulePreview(element?.id);
  if (!element || others.length > 0) return null;

  const car: CarMode = inRow ? 'row' : 'focused';
  const states = element.states ?? noRules;
  const listed = listedRules(states);
  const full = isFull(states);
  const commit = (edit: Edit, mark?: string) => {
    setReadable(0);
    return change(edit, mark);
  };
  const store = (next: readonly ElementState[]) =>
    commit(patchElements({ states: next.length > 0 ? next : undefined }));
  const commitReadable = ({ doc, texts }: ReturnType<typeof addRule>, mark?: string) => {
    const isDone = commit(() => doc, mark);
    if (isDone) setReadable(texts);
    return isDone;
  };
  const replace = (index: number, rule: ElementState, mark?: string) =>
    commitReadable(changeRule(builder.draft, builder.get().selection, index, rule, colours), mark);
  const add = (wish: RuleWish) => {
    const { when, look } = wish;
    if (look === 'show') {
      const holdMs = element.visible?.holdMs;
      return commit(patchElements({ visible: { ...when, ...(holdMs !== undefined && { holdMs }) } }));
    }
    return commitReadable(addRule(builder.draft, builder.get().selection, { ...wish, look }, colours));
  };
  const addAndOpen = (wish: RuleWish) => {
    if (!add(wish)) return;
    setAdding(false);
    // Which colour, how much: that comes next.
    const now = activeElement(builder.draft, builder.get().selection)?.states ?? noRules;
    const added = now.at(-1);
    if (added && now.length > states.length) setOpen(stateKey(added, now.length - 1));
  };
  const move = (index: number, by: -1 | 1) => {
    const next = movedRule(states, index, by);
    preview(null);
    if (next) store(next);
  };
  const previewedAt = listed.findIndex(({ rule, index }) => stateKey(rule, index) === previewed);
  const ofComponents = states.length - listed.length;
  return (
    <PanelSection title={t('control.studio.rules.heading')} hint={t('control.studio.rules.intro')}>
      {previewedAt >= 0 && (
        <p className="rul-preview" role="status">
          <span>{t('control.studio.rules.previewing', { n: previewedAt + 1 })}</span>
          <Button size="s" onClick={() => preview(null)}>
            {t('control.studio.rules.previewStop')}
          </Button>
        </p>
      )}
      {listed.length > 0 && (
        <ol className="rul-rules">
          {listed.map(({ rule, index }, place) => {
            const key = stateKey(rule, index);
            return (
              <RuleCard
                key={key}
                n={place + 1}
                rule={rule}
                element={element}
                car={car}
                isOpen={open === key}
                onToggle={(isOpen) => setOpen(isOpen ? key : null)}
                isPreviewed={previewed === key}
                onPreview={() => preview(previewed === key ? null : key)}
                onChange={(next, mark) => replace(index, next, mark && `${key}:${mark}`)}
                onTry={(next) => builder.tryOut(next && patchElements({ states: states.with(index, next) }))}
                onUp={place > 0 ? () => move(index, -1) : undefined}
                onDown={place < listed.length - 1 ? () => move(index, 1) : undefined}
                onRemove={() => {
                  preview(null);
                  store(states.toSpliced(index, 1));
                }}
              />
            );
          })}
        </ol>
      )}
      {listed.length > 1 && <p className="rul-note">{t('control.studio.rules.order')}</p>}
      {ofComponents > 0 && (
        <p className="rul-note">{t('control.studio.rules.fromComponent', { n: ofComponents })}</p>
      )}
      {isAdding ? (
        <NewRuleForm
          type={element.type}
          car={car}
          hasCondition={element.visible !== undefined}
          onAdd={addAndOpen}
          onCancel={() => setAdding(false)}
        />
      ) : (
        <>
          <div className="rul-keys">
            <Button size="s" icon="plus" disabled={full} onClick={() => setAdding(true)}>
              {t('control.studio.rules.add')}
            </Button>
          </div>
          <Presets>
            {rulePresets(element.type, car).map((preset) => {
              const isThere = hasPreset(states, preset);
              return (
                <Button
                  key={preset.id}
                  size="s"
                  on={isThere || undefined}
                  disabled={full || isThere}
                  title={isThere ? t('control.studio.rules.presetApplied') : undefined}
                  onClick={() => add(preset)}
                >
                  {t(`control.studio.rules.preset.${preset.id}`)}
                </Button>
              );
            })}
          </Presets>
        </>
      )}
      {full && <p className="rul-note">{t('control.studio.rules.limit', { n: stateLimits.states })}</p>}
      {hasNoRoom && <FullNote />}
      {readable > 0 && (
        <p className="rul-note" role="status">
          {t('control.studio.rules.keptReadable', { n: readable })}
        </p>
      )}
    </PanelSection>
  );
}

function Presets({ children }: { children: React.ReactNode }) {
  const t = useTranslate();
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset can't be laid out in a row.
    <div role="group" className="rul-presets" aria-label={t('control.studio.rules.presets')}>
      <h4>{t('control.studio.rules.presets')}</h4>
      <div className="rul-keys">{children}</div>
    </div>
  );
}

/** The rule that the canvas shows as if its moment had come. It ends with the panel that has begun it. */
function useRulePreview(elementId = ''): [string | null, (key: string | null) => void] {
  const shown = useStore(canvasShows, ({ state }) => state);
  const isOurs = useRef(false);
  const preview = (key: string | null) => {
    isOurs.current = key !== null;
    showOnCanvas({ state: key === null ? null : { elementId, state: key } });
  };
  useEffect(
    () => () => {
      if (isOurs.current) showOnCanvas({ state: null });
      isOurs.current = false;
    },
    [elementId],
  );
  return [shown?.elementId === elementId ? shown.state : null, preview];
}
