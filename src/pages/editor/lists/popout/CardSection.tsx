/*
 * Shows the section for the card of a list's row: buttons that make one while there is none,
 * otherwise the fields that edit it. The card is stored inside the list's pop-out, so ordinary
 * edits go up through `setCard`, which wraps the card in a pop-out and calls `set`. Choosing a car
 * event takes another path, `bring`, which changes the document through the builder and then plays
 * the matching trigger. The only state kept here is whether the list of parts is open.
 */
import { useState } from 'react';
import { popoutCardDefaults } from '#common/document/format/defaults.ts';
import type { GraphicTrigger } from '#common/document/format/document.ts';
import {
  cardPlacements,
  type PopoutCard,
  type RepeaterElement,
  type RepeaterPopout,
} from '#common/document/format/elements.ts';
import { popoutLimits } from '#common/document/format/limits.ts';
import { countRowElements } from '#common/document/validate/elements/stack.ts';
import { patched } from '#common/lib/patched.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Disclosure } from '../../../core/ui/Disclosure.tsx';
import { Line } from '../../../core/ui/Line.tsx';
import { NumberField } from '../../../core/ui/NumberField.tsx';
import { PanelSection } from '../../../core/ui/PanelSection.tsx';
import { Select } from '../../../core/ui/Select.tsx';
import { popoutCardMotion } from '../../../overlays/custom/lists/popoutLook.ts';
import { triggerName } from '../../../overlays/custom/triggers/triggerName.ts';
import { presetOf } from '../../doc/popupPresets.ts';
import { useBuilder } from '../../graphic/builder.ts';
import { testTrigger } from '../../graphic/canvasShows.ts';
import { MotionFields } from '../../style/motion/MotionFields.tsx';
import { useTriggers } from '../../values/useTriggers.ts';
import { carTriggers } from '../listEdits.ts';
import { CardPart } from './CardPart.tsx';
import {
  addCardPart,
  defaultPopoutCard,
  isFull,
  newPopout,
  type PartKind,
  popoutCardFromRow,
  resizeCard,
  showCard,
} from './card.ts';
import { bringCard, type CarEvent, carEvents, eventCard } from './cardEvents.ts';
import '../listTexts.ts';

interface Props {
  element: RepeaterElement;
  /** What a card can come with. */
  hasColumn: boolean;
  /**
   * Undefined takes away the whole pop-out, not just its card.
   */
  set: (popout: RepeaterPopout | undefined) => void;
}

/** A small card of one's own beside a row, with the pop-out or when something happens to the car. */
export function CardSection({ element, hasColumn, set }: Props) {
  const t = useTranslate();
  const builder = useBuilder();
  const { popout } = element;
  const card = popout?.card;
  // Without a pop-out, the new card is put into `newPopout`. Clearing the card leaves the pop-out
  // in place while there is a column; without one nothing would be left in it to show, so the
  // pop-out goes as well.
  const setCard = (next: PopoutCard | undefined) =>
    set(next || hasColumn ? patched(popout ?? newPopout, { card: next }) : undefined);
  // `own` is the card that is already there, so its design is kept when it is switched to an
  // event. The plus buttons pass none, and `eventCard` makes one for the event.
  const bring = (event: CarEvent, own?: PopoutCard) => {
    const name = t(`control.builder.popoutCard.event.${event}`);
    // When the builder doesn't take the change, nothing is played.
    if (!builder.change(bringCard(element, own ?? eventCard(element, event, name), event, name))) return;
    // Looked up only after the change, because that change may be what brings the trigger. It is
    // matched by the preset it comes from, not by its name, which is translated.
    const popup = builder.draft.triggers?.find((one: GraphicTrigger) => presetOf(one) === event);
    if (popup) testTrigger(popup);
  };
  // The event buttons are there with or without a column. The two that add a plain card or one
  // made from the row need a column, since such a card goes in through `setCard` alone, with no
  // event to bring it.
  return (
    <PanelSection
      className="li-section"
      title={t('control.builder.popoutCard.head')}
      hint={t(card ? 'control.builder.popoutCard.designNote' : 'control.builder.popoutCard.note')}
    >
      {card ? (
        <CardFields
          card={card}
          hasColumn={hasColumn}
          moves={popoutCardMotion(popout ?? {}, card)}
          setCard={setCard}
          onEvent={(event) => bring(event, card)}
        />
      ) : (
        <div className="li-keys">
          {carEvents.map((event) => (
            <Button key={event} size="s" icon="plus" onClick={() => bring(event)}>
              {t(`control.builder.popoutCard.event.${event}`)}
            </Button>
          ))}
          {hasColumn && (
            <>
              <Button size="s" onClick={() => setCard(defaultPopoutCard(element))}>
                {t('control.builder.popoutCard.add')}
              </Button>
              <Button size="s" onClick={() => setCard(popoutCardFromRow(element))}>
                {t('control.builder.popoutCard.fromRow')}
              </Button>
            </>
          )}
        </div>
      )}
    </PanelSection>
  );
}

interface CardProps {
  card: PopoutCard;
  hasColumn: boolean;
  /** As it comes and goes now, chosen or not. */
  moves: ReturnType<typeof popoutCardMotion>;
  /**
   * Undefined removes the card.
   */
  setCard: (card: PopoutCard | undefined) => void;
  /**
   * Called for an event that has no trigger in the list yet; the present card is kept and tied to
   * it.
   */
  onEvent: (event: CarEvent) => void;
}

/** Without a choice it slides. */
const atOnce = { kind: 'none', durationMs: 0 } as const;

/**
 * Also the order of the add buttons.
 */
const kinds: readonly PartKind[] = ['data', 'text', 'panel'];

/**
 * `comes` holds `hasColumn` and `onEvent`, which only `ShownWhen` needs.
 */
function CardFields({ card, moves, setCard, ...comes }: CardProps) {
  const t = useTranslate();
  // Lives as long as these fields do: after the card is removed and another one added, the list of
  // parts starts closed again.
  const [arePartsOpen, openParts] = useState(false);
  // A gap of 0 is committed as undefined and read back as 0 here, so an absent gap and none at all
  // are the same.
  const { placement = popoutCardDefaults.placement, gap = 0, w, h, row } = card;
  // Only the changed side goes to `resizeCard`: committing 240 as the width passes `{ w: 240 }`.
  const size = (side: 'w' | 'h', limits: readonly [number, number]) => (
    <Line label={t(`control.builder.popoutCard.${side}`)} size="s">
      <NumberField
        unit="px"
        value={side === 'w' ? w : h}
        min={limits[0]}
        max={limits[1]}
        onCommit={(px) => setCard(resizeCard(card, { [side]: px }))}
      />
    </Line>
  );
  // The gap is left out for a card placed over the row. When a motion field hands back no motion,
  // `atOnce` is stored explicitly, because a card without `enter` or `exit` would fall back to its
  // usual movement.
  return (
    <>
      <Line label={t('control.builder.popoutCard.placement')} size="s">
        <Select
          value={placement}
          options={cardPlacements.map((value) => ({
            value,
            label: t(`control.builder.popoutCard.placement.${value}`),
          }))}
          onChange={(next) => setCard(patched(card, { placement: next }))}
        />
      </Line>
      {placement !== 'over' && (
        <Line label={t('control.builder.popoutCard.gap')} size="s">
          <NumberField
            unit="px"
            value={gap}
            min={0}
            max={popoutLimits.cardGap[1]}
            onCommit={(px) => setCard(patched(card, { gap: px || undefined }))}
          />
        </Line>
      )}
      {placement === 'below' && (
        <p className="ui-section-hint">{t('control.builder.popoutCard.belowNote')}</p>
      )}
      {size('w', popoutLimits.cardW)}
      {size('h', popoutLimits.cardH)}
      <ShownWhen card={card} setCard={setCard} {...comes} />
      <MotionFields
        label={t('control.builder.motion.enter')}
        motion={moves.enter}
        usualEasing="ease-out"
        onChange={(motion) => setCard(patched(card, { enter: motion ?? atOnce }))}
      />
      <MotionFields
        label={t('control.builder.motion.exit')}
        motion={moves.exit}
        usualEasing="ease-in"
        onChange={(motion) => setCard(patched(card, { exit: motion ?? atOnce }))}
      />
      <Disclosure
        title={`${t('control.builder.popoutCard.parts')} (${countRowElements(row)}/${popoutLimits.cardElements})`}
        open={arePartsOpen}
        onToggle={openParts}
      >
        {row.map((part) => (
          <CardPart key={part.id} part={part} card={card} set={setCard} />
        ))}
        <div className="li-keys">
          {kinds.map((kind) => (
            <Button
              key={kind}
              size="s"
              icon="plus"
              disabled={isFull(card)}
              onClick={() => {
                const words = t('control.builder.popoutCard.newText');
                // When `addCardPart` yields no card, the present one is set again, as undefined
                // would remove it.
                setCard(addCardPart(card, kind, undefined, words) ?? card);
              }}
            >
              {t(`control.builder.popoutCard.add.${kind}`)}
            </Button>
          ))}
        </div>
      </Disclosure>
      <Button size="s" kind="quiet" icon="trash" onClick={() => setCard(undefined)}>
        {t('control.builder.popoutCard.remove')}
      </Button>
    </>
  );
}

/** In front of a trigger's id, which could be called like the pop-out itself. */
const byTrigger = 'trigger ';

/**
 * The select mixes three sorts of values: `popout`, a prefixed trigger id, and the bare name of an
 * event. A trigger whose id is `popout` becomes `trigger popout`, so the two stay apart.
 */
function ShownWhen({ card, hasColumn, setCard, onEvent }: Omit<CardProps, 'moves'>) {
  const t = useTranslate();
  const triggers = carTriggers(useTriggers());
  const { show, trigger, rows = popoutCardDefaults.rows } = card;
  // Both are needed: a card set to `trigger` without an id is treated as one that comes with the
  // pop-out, and so gets the choice of rows.
  const isTriggered = show === 'trigger' && trigger !== undefined;
  // An event is left out once a listed trigger comes from its preset, since that trigger is then
  // offered itself. With no triggers at all, `every` holds for each event and all of them are
  // offered.
  const others = carEvents.filter((event) => triggers.every((popup) => presetOf(popup) !== event));
  const at = (name: string) => t('control.builder.popoutCard.show.trigger', { name });
  return (
    <>
      <Line label={t('control.builder.popoutCard.show')} size="s">
        <Select
          value={isTriggered ? `${byTrigger}${trigger}` : 'popout'}
          options={[
            ...(hasColumn ? [{ value: 'popout', label: t('control.builder.popoutCard.show.popout') }] : []),
            ...triggers.map(({ id }) => ({ value: `${byTrigger}${id}`, label: at(triggerName(id)) })),
            ...others.map((event) => ({
              value: event,
              label: at(t(`control.builder.popoutCard.event.${event}`)),
            })),
          ]}
          onChange={(next) => {
            // An event goes to `onEvent`, which brings its trigger along. Otherwise the prefix
            // decides: `trigger abc` is cut after its 8 characters to `abc`, and `popout` gives
            // null, which ties the card to no trigger.
            const event = others.find((one) => one === next);
            if (event) onEvent(event);
            else setCard(showCard(card, next.startsWith(byTrigger) ? next.slice(byTrigger.length) : null));
          }}
        />
      </Line>
      {!isTriggered && (
        <Line label={t('control.builder.popoutCard.rows')} size="s">
          <Select
            value={rows}
            options={(['all', 'focused'] as const).map((value) => ({
              value,
              label: t(`control.builder.popoutCard.rows.${value}`),
            }))}
            onChange={(next) => setCard(patched(card, { rows: next === 'focused' ? next : undefined }))}
          />
        </Line>
      )}
    </>
  );
}
