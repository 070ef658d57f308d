/*
 * Animates all layers of a graphic at once: a ready-made proposal, a feel, one entrance for all, a
 * cascade and a common exit. What the controls show is mostly worked out from the draft, while
 * only the feel last picked and the cascade order are kept as state. The feel supplies the
 * entrance and exit times and the step that the sections below use. Changes go through
 * usePlayedChanges, whose tryOut serves the choices that are only being considered and whose
 * change serves those that are made.
 */
import { useState } from 'react';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { docLimits } from '#common/document/format/limits.ts';
import type { MotionFeel } from '#common/domain/themes/scales.ts';
import { patched } from '#common/lib/patched.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { PanelSection } from '../../core/ui/PanelSection.tsx';
import { RehearsalContext } from '../../core/ui/rehearsal.ts';
import { Toggle } from '../../core/ui/Toggle.tsx';
import { useChoicePreview } from '../../core/ui/useChoicePreview.ts';
import type { Edit } from '../doc/edit.ts';
import { exitsInUse, leaveTogether } from '../doc/exits.ts';
import { useGraphic } from '../graphic/builder.ts';
import { findDesignType } from '../state/designTypes.ts';
import { DurationField } from '../style/motion/DurationField.tsx';
import { EntranceSection } from '../style/motion/EntranceSection.tsx';
import { entranceName, tileOfEntrance, withEntrance } from '../style/motion/entrances.ts';
import { OptionChips } from '../style/motion/OptionChips.tsx';
import { usePlayedChanges } from '../style/motion/usePlayedChanges.ts';
import { useSeconds } from '../style/motion/useSeconds.ts';
import { ExitChips } from './ExitChips.tsx';
import { animateForMe } from './recipes/animateForMe.ts';
import { type CascadeOrder, cascadeEntrances, cascadeOrders, hasCascade } from './recipes/cascade.ts';
import { applyFeel, detectFeel, feels, feelTimings, moves, stepFor } from './recipes/feels.ts';
import { usePickedExits } from './usePickedExits.ts';
import './motionTexts.ts';
import './motion.css';

/** Movements for all layers of the graphic together. */
export function GraphicPanel() {
  const t = useTranslate();
  const { change, tryOut, rehearse } = usePlayedChanges();
  const draft = useGraphic((doc) => doc);
  const type = findDesignType(draft.begunAs);
  const seconds = useSeconds(2);
  const detected = detectFeel(draft);
  // Needed as long as the draft shows no feel, for example while no layer has an entrance; what
  // was found at first, or else broadcast, is where it begins.
  const [chosen, setChosen] = useState<MotionFeel>(detected ?? 'broadcast');
  // Not read from the document: after the panel is opened anew, the order starts at layers again,
  // whatever cascade the draft holds.
  const [order, setOrder] = useState<CascadeOrder>('layers');
  const { exitOf } = usePickedExits();
  // What the draft shows goes before what was picked, so a draft changed elsewhere is not labelled
  // with an old choice.
  const feel = detected ?? chosen;
  const { enterMs, exitMs } = feelTimings[feel];
  // Only a suggestion for a cascade that is switched on or ordered for the first time; a step
  // already in the draft is kept by inOrder.
  const stepMs = stepFor(draft, feel);
  // Binds one button to both uses: the same edit is either tried out or applied.
  const forMe = useChoicePreview<Edit>({ onApply: change, onTry: tryOut });
  // One entry per layer, null included, so that a layer without a tile counts when the entrances
  // are compared.
  const tiles = draft.elements.map(({ enter }) => tileOfEntrance(enter));
  const [firstTile = null] = tiles;
  // Fade and fade are shared, fade and null are not. With no layers at all this is true as well,
  // and firstTile is then null, so no tile is marked.
  const isShared = tiles.every((tile) => tile === firstTile);
  // Weaker than having a tile: any entrance counts here, also one that tileOfEntrance can't place.
  const hasEntrance = draft.elements.some(({ enter }) => enter);
  // With a stored step of 120 ms a new order keeps the 120; without a stagger it uses the step
  // that suits the feel.
  const inOrder = (next: CascadeOrder) => cascadeEntrances(next, draft.stagger?.stepMs ?? stepMs);
  return (
    <>
      <PanelSection>
        <Button icon="wand" className="mo-wide" {...forMe.bind(animateForMe(type?.id, feel), 'forMe')}>
          {t('control.studio.animate.forMe')}
        </Button>
        <p className="ui-section-hint">
          {type
            ? t('control.studio.animate.forMeHint', { type: t(type.labelKey) })
            : t('control.studio.animate.forMeHintGeneric')}
        </p>
        <ChosenLine elements={draft.elements.filter(({ enter }) => moves(enter))} />
      </PanelSection>
      <PanelSection title={t('control.studio.animate.feel')}>
        <OptionChips
          label={t('control.studio.animate.feel')}
          value={feel}
          options={feels.map((value) => ({ value, label: t(`control.studio.animate.feel.${value}`) }))}
          onPick={(next) => {
            // Stored even if there is nothing to change yet: the next entrance picked below then
            // gets the time of this feel. Without it the chip would jump back.
            setChosen(next);
            // With no entrance in the graphic there is no movement to retime, so neither the pick
            // nor the trying out touches the document.
            if (hasEntrance) change(applyFeel(next));
          }}
          onTry={(next) => tryOut(next && hasEntrance ? applyFeel(next) : null)}
        />
      </PanelSection>
      <EntranceSection
        current={isShared ? firstTile : null}
        inUse={new Set(tiles.filter((tile) => tile !== null))}
        edit={(tile) => toAll((element) => withEntrance(element, tile, enterMs, exitOf(element)))}
      >
        {hasEntrance && !isShared && (
          <p className="ui-section-hint">{t('control.studio.animate.entranceForAll')}</p>
        )}
      </EntranceSection>
      <PanelSection
        title={t('control.studio.animate.cascade')}
        {...(!draft.stagger && { hint: t('control.studio.animate.cascadeOn', { seconds: seconds(stepMs) }) })}
        end={
          <RehearsalContext value={rehearse}>
            <Toggle
              tries
              label={t('control.studio.animate.cascade')}
              on={hasCascade(draft)}
              onChange={(isOn) =>
                change(isOn ? cascadeEntrances(order, stepMs) : cascadeEntrances('layers', 0))
              }
            />
          </RehearsalContext>
        }
      >
        <OptionChips
          label={t('control.studio.animate.order')}
          value={order}
          options={cascadeOrders.map((value) => ({
            value,
            label: t(`control.studio.animate.order.${value}`),
          }))}
          onPick={(next) => {
            // Remembered for the toggle, which uses the same order when the cascade is switched on
            // later. The change follows at once, so picking an order also starts a cascade that
            // was off.
            setOrder(next);
            change(inOrder(next));
          }}
          onTry={(next) => tryOut(next && inOrder(next))}
        />
        {draft.stagger && (
          <DurationField
            label={t('control.builder.motion.stagger')}
            value={draft.stagger.stepMs}
            max={docLimits.staggerMs}
            onChange={(ms) => change(cascadeEntrances('layers', ms))}
          />
        )}
      </PanelSection>
      <PanelSection title={t('control.studio.animate.exit')}>
        <ExitChips elements={draft.elements} edit={(choice) => leaveTogether(choice, exitMs)} />
      </PanelSection>
    </>
  );
}

/**
 * Turns a change of one layer into an edit of the document. It ignores the selection, unlike the
 * edits in LayerPanel, and maps the layers in place, so their order stays.
 */
const toAll =
  (change: (element: GraphicElement) => GraphicElement) =>
  (doc: GraphicDoc): GraphicDoc =>
    patched(doc, { elements: doc.elements.map(change) });

/** How they come and go now, in one sentence; its line is there from the start, so that the tiles below stay in place. */
function ChosenLine({ elements }: { elements: readonly GraphicElement[] }) {
  const t = useTranslate();
  // A set, so ten layers that fade in name the fade once.
  const tiles = new Set(elements.map(({ enter }) => tileOfEntrance(enter)));
  // Entrances without a tile drop out. If none is left, the sentence uses the words for movements
  // of one's own instead of an empty list.
  const entranceNames = [...tiles].flatMap((id) => (id ? entranceName(id, t) : []));
  // Choices are named once each as well; an empty result reads as the text for no exit.
  const exitNames = [...exitsInUse(elements)].map((choice) => t(`control.studio.animate.exit.${choice}`));
  return (
    <p className="ui-section-hint mo-chosen" role="status">
      {elements.length > 0 &&
        t('control.studio.animate.chosen', {
          entrances: entranceNames.join(', ') || t('control.studio.animate.chosenOwn'),
          exits: exitNames.join(', ') || t('control.studio.animate.exit.none'),
        })}
    </p>
  );
}
