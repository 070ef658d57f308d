/*
 * Manages the rules of a single selected element. Stored edits run through commit, and those that
 * add or change a rule also report how many texts were kept readable. Two ways of showing run
 * beside that without storing anything: tryOut of the builder shows a change that hasn't been
 * made, and useRulePreview shows a stored rule as if its moment had come. The open card and the
 * preview are remembered by stateKey, which is built from a rule and its index in the states.
 */
import { useEffect, useRef, useState } from 'react';
import type { ElementState } from '#common/document/format/elements.ts';
import { stateLimits } from '#common/document/format/limits.ts';
import type { VisibilityCondition } from '#common/document/visibility.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { PanelSection } from '../../../core/ui/PanelSection.tsx';
import { useChoicePreview } from '../../../core/ui/useChoicePreview.ts';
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
import { hasPreset, type RulePreset, rulePresets } from './presets.ts';
import { RuleCard } from './RuleCard.tsx';
import { isFull, listedRules, movedRule } from './ruleList.ts';
import '../ruleTexts.ts';
import '../rules.css';

/**
 * One shared array, so an element without states gets the same empty list at each render.
 */
const noRules: readonly ElementState[] = [];
/**
 * It has no test that could fail, so a rule with it applies at once; tryRule depends on that.
 */
const always: VisibilityCondition = { all: [] };

/** How the selected element looks while something is so in the race. */
export function RulesSection() {
  const t = useTranslate();
  const builder = useBuilder();
  const { colours } = useBrandKit();
  const { elements, inRow } = useSelected();
  const { change, isFull: hasNoRoom } = useRuleChange();
  const [isAdding, setAdding] = useState(false);
  // The key of the open card; as there is just one key, opening a card closes the other.
  const [open, setOpen] = useState<string | null>(null);
  // How many texts the last edit had to keep readable; 0 hides the note.
  const [readable, setReadable] = useState(0);
  const [element, ...others] = elements;
  const [previewed, preview] = useRulePreview(element?.id);
  // React needs the same hooks in the same order at each render, so they all stand above this
  // return. That is also why useRulePreview takes an id that may be missing.
  if (!element || others.length > 0) return null;

  const car: CarMode = inRow ? 'row' : 'focused';
  const states = element.states ?? noRules;
  // Some states may be left out of this list, so each entry carries its index in states. Edits
  // must use that index; the place in the list serves for the numbers and for the ends of the
  // list.
  const listed = listedRules(states);
  const full = isFull(states);
  // Each stored edit of this section passes here, so the note on readable texts never outlives the
  // next edit.
  const commit = (edit: Edit, mark?: string) => {
    setReadable(0);
    return change(edit, mark);
  };
  // Removing the last state stores undefined instead of an empty list.
  const store = (next: readonly ElementState[]) =>
    commit(patchElements({ states: next.length > 0 ? next : undefined }));
  // The new document is already worked out, so the edit ignores its argument and returns that
  // document. It has to be committed right after it was built from the draft, or it would undo
  // whatever changed in between. The count is set after commit, because commit resets it to 0.
  const commitReadable = ({ doc, texts }: ReturnType<typeof addRule>, mark?: string) => {
    const isDone = commit(() => doc, mark);
    if (isDone) setReadable(texts);
    return isDone;
  };
  // A null rule removes the one at this index of states.
  const replace = (index: number, rule: ElementState | null, mark?: string) =>
    commitReadable(changeRule(builder.draft, builder.get().selection, index, rule, colours), mark);
  const add = (wish: RuleWish) => {
    const { when, look } = wish;
    if (look === 'show') {
      // The hold time belongs to the element and not to the wish, so it is carried into the new
      // condition. With a holdMs of 2000 the result is the condition plus holdMs 2000; without one
      // the field is left out altogether.
      const holdMs = element.visible?.holdMs;
      return commit(patchElements({ visible: { ...when, ...(holdMs !== undefined && { holdMs }) } }));
    }
    // The look is given again because the check above narrows the constant and not the field of
    // the wish.
    return commitReadable(addRule(builder.draft, builder.get().selection, { ...wish, look }, colours));
  };
  /** Shows the rule as if its moment had come. */
  const tryRule = (wish: RuleWish | null) => {
    // A wish for visibility has no look to show, so it ends a running trial just as null does.
    if (!wish || wish.look === 'show') return builder.tryOut(null);
    // The document is built as for a real add, except that the condition is swapped for one that
    // holds at once. It goes to tryOut and not to commit, so nothing is stored.
    const { doc } = addRule(
      builder.draft,
      builder.get().selection,
      { ...wish, look: wish.look, when: always },
      colours,
    );
    builder.tryOut(() => doc);
  };
  // When the change is refused, the form stays open with its choices.
  const addAndOpen = (wish: RuleWish) => {
    if (!add(wish)) return;
    setAdding(false);
    // Which colour, how much: that comes next.
    const now = activeElement(builder.draft, builder.get().selection)?.states ?? noRules;
    // The list was read anew from the draft, because states still belongs to the render before the
    // add.
    const added = now.at(-1);
    // A wish for visibility adds no rule, so the length stays the same and no card opens. With 2
    // states before and 3 after, the key is built for index 2.
    if (added && now.length > states.length) setOpen(stateKey(added, now.length - 1));
  };
  // The preview ends first because its key is built with an index, which the move changes. Without
  // a possible move nothing is stored.
  const move = (index: number, by: -1 | 1) => {
    const next = movedRule(states, index, by);
    preview(null);
    if (next) store(next);
  };
  // It is -1 when the preview belongs to none of the listed rules, and the banner is then hidden.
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
            // The key identifies the card for React, for opening and for the preview. It also
            // prefixes the mark of an edit, so changes to the same look in two rules don't merge
            // into one step; an edit without a mark stays without one.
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
                  // Ended before the rule goes, or the preview would be left with a key that no
                  // longer fits.
                  preview(null);
                  replace(index, null);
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
          element={element}
          car={car}
          hasCondition={element.visible !== undefined}
          onAdd={addAndOpen}
          onTry={tryRule}
          onCancel={() => setAdding(false)}
        />
      ) : (
        <>
          <div className="rul-keys">
            <Button size="s" icon="plus" disabled={full} onClick={() => setAdding(true)}>
              {t('control.studio.rules.add')}
            </Button>
          </div>
          <Presets
            presets={rulePresets(element.type, car)}
            isThere={(preset) => hasPreset(states, preset)}
            isFull={full}
            onAdd={add}
            onTry={tryRule}
          />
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

interface PresetsProps {
  presets: readonly RulePreset[];
  isThere: (preset: RulePreset) => boolean;
  isFull: boolean;
  onAdd: (preset: RulePreset) => void;
  onTry: (preset: RulePreset | null) => void;
}

/**
 * Offers ready-made wishes that take the same paths for trying and adding as the form, except that
 * no card is opened afterwards.
 */
function Presets({ presets, isThere, isFull, onAdd, onTry }: PresetsProps) {
  const t = useTranslate();
  const { bind } = useChoicePreview<RulePreset>({ onApply: onAdd, onTry });
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset can't be laid out in a row.
    <div role="group" className="rul-presets" aria-label={t('control.studio.rules.presets')}>
      <h4>{t('control.studio.rules.presets')}</h4>
      <div className="rul-keys">
        {presets.map((preset) => {
          // A preset that is already among the rules shows as on and can't be added a second time.
          const isOn = isThere(preset);
          return (
            <Button
              key={preset.id}
              size="s"
              on={isOn || undefined}
              disabled={isFull || isOn}
              title={isOn ? t('control.studio.rules.presetApplied') : undefined}
              {...bind(preset, preset.id)}
            >
              {t(`control.studio.rules.preset.${preset.id}`)}
            </Button>
          );
        })}
      </div>
    </div>
  );
}

/** The rule that the canvas shows as if its moment had come. It ends with the panel that has begun it. */
function useRulePreview(elementId = ''): [string | null, (key: string | null) => void] {
  const shown = useStore(canvasShows, ({ state }) => state);
  // Tells whether this panel began the preview. A ref fits because the cleanup below needs the
  // latest value and no render depends on it.
  const isOurs = useRef(false);
  const preview = (key: string | null) => {
    isOurs.current = key !== null;
    // What is shown lives in a shared store and not in this component, so it has to be taken back
    // explicitly.
    showOnCanvas({ state: key === null ? null : { elementId, state: key } });
  };
  // The effect does nothing but return its cleanup, which runs when another element is selected
  // and when the panel goes away.
  useEffect(
    () => () => {
      // A state that was put on the canvas from elsewhere is left alone.
      if (isOurs.current) showOnCanvas({ state: null });
      isOurs.current = false;
    },
    [elementId],
  );
  // A preview of another element counts as none, so its key can't mark a card here.
  return [shown?.elementId === elementId ? shown.state : null, preview];
}
