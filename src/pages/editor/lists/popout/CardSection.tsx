import { useState } from 'react';
import { popoutCardDefaults } from '#common/document/format/defaults.ts';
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
import { triggerName } from '../../../overlays/custom/triggers/triggerName.ts';
import { MotionFields } from '../../style/motion/MotionFields.tsx';
import { useTriggers } from '../../values/useTriggers.ts';
import { carTriggers } from '../listEdits.ts';
import { CardPart } from './CardPart.tsx';
import {
  addCardPart,
  defaultPopoutCard,
  isFull,
  type PartKind,
  popoutCardFromRow,
  resizeCard,
  showCard,
} from './card.ts';
import '../listTexts.ts';

interface Props {
  element: RepeaterElement;
  popout: RepeaterPopout;
  set: (popout: RepeaterPopout) => void;
}

/** A small card of one's own beside a row, with the pop-out or when something happens to the car. */
export function CardSection({ element, popout, set }: Props) {
  const t = useTranslate();
  const { card } = popout;
  const setCard = (next: PopoutCard | undefined) => set(patched(popout, { card: next }));
  return (
    <PanelSection
      className="li-section"
      title={t('control.builder.popoutCard.head')}
      hint={t(card ? 'control.builder.popoutCard.designNote' : 'control.builder.popoutCard.note')}
    >
      {card ? (
        <CardFields card={card} setCard={setCard} />
      ) : (
        <div className="li-keys">
          <Button size="s" onClick={() => setCard(defaultPopoutCard(element))}>
            {t('control.builder.popoutCard.add')}
          </Button>
          <Button size="s" onClick={() => setCard(popoutCardFromRow(element))}>
            {t('control.builder.popoutCard.fromRow')}
          </Button>
        </div>
      )}
    </PanelSection>
  );
}

interface CardProps {
  card: PopoutCard;
  setCard: (card: PopoutCard | undefined) => void;
}

const kinds: readonly PartKind[] = ['data', 'text', 'panel'];

function CardFields({ card, setCard }: CardProps) {
  const t = useTranslate();
  const [arePartsOpen, openParts] = useState(false);
  const { placement = popoutCardDefaults.placement, gap = 0, w, h, enter, exit, row } = card;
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
      <ShownWhen card={card} setCard={setCard} />
      <MotionFields
        label={t('control.builder.motion.enter')}
        motion={enter}
        usualEasing="ease-out"
        onChange={(motion) => setCard(patched(card, { enter: motion }))}
      />
      <MotionFields
        label={t('control.builder.motion.exit')}
        motion={exit}
        usualEasing="ease-in"
        onChange={(motion) => setCard(patched(card, { exit: motion }))}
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

function ShownWhen({ card, setCard }: CardProps) {
  const t = useTranslate();
  const triggers = carTriggers(useTriggers());
  const { show, trigger, rows = popoutCardDefaults.rows } = card;
  const isTriggered = show === 'trigger' && trigger !== undefined;
  return (
    <>
      <Line label={t('control.builder.popoutCard.show')} size="s">
        <Select
          value={isTriggered ? `${byTrigger}${trigger}` : 'popout'}
          options={[
            { value: 'popout', label: t('control.builder.popoutCard.show.popout') },
            ...triggers.map(({ id }) => ({
              value: `${byTrigger}${id}`,
              label: t('control.builder.popoutCard.show.trigger', { name: triggerName(id) }),
            })),
          ]}
          onChange={(next) =>
            setCard(showCard(card, next.startsWith(byTrigger) ? next.slice(byTrigger.length) : null))
          }
        />
      </Line>
      {triggers.length === 0 && (
        <p className="ui-section-hint">{t('control.builder.popoutCard.noTriggers')}</p>
      )}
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
