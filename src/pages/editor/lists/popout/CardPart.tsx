/*
 * Shows the editing controls of one part of a pop-out card: field or words depending on its type,
 * frame, text size and removal. It keeps no state of its own. An edit runs through `change`, which
 * applies it to the part with this id and hands the whole new card to `set`; removal filters the
 * part out of `card.row` and goes the same way. What the controls show next therefore depends on
 * the card that comes back as a prop.
 */
import type { GraphicElement, PopoutCard } from '#common/document/format/elements.ts';
import { carPoints } from '#common/domain/data/car.ts';
import { usualForm } from '#common/domain/data/formats.ts';
import type { DataPoint } from '#common/domain/data/types.ts';
import { patched } from '#common/lib/patched.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Line } from '../../../core/ui/Line.tsx';
import { NumberField } from '../../../core/ui/NumberField.tsx';
import { Select } from '../../../core/ui/Select.tsx';
import { TextField } from '../../../core/ui/TextField.tsx';
import { useTables } from '../../data/customData.ts';
import { useSay, useShownWords } from '../../preview/useShownWords.ts';
import { useElementName } from '../../values/useElementName.ts';
import { pointName } from '../../values/valueNames.ts';
import { changePart, withStylePatch } from './card.ts';
import '../listTexts.ts';

/** What fits on a small card. */
const fields: readonly DataPoint[] = carPoints.filter(
  (point: DataPoint) =>
    !point.hidden &&
    !point.retired &&
    !point.imageValued &&
    !point.colorValued &&
    point.audience !== 'advanced',
);
/**
 * Given to the text field as `maxLength`, so it counts characters.
 */
const WORDS = 80;
/**
 * `usual` is only displayed while the part's style has no `fontSize`; nothing is written until a
 * size is committed.
 */
const TEXT_SIZES = { min: 6, usual: 14, max: 200 } as const;

/**
 * Keyed like the part's frame, so `side` can use one key for the label, the value and the patch.
 */
const sides = {
  x: 'control.studio.arrange.x',
  y: 'control.studio.arrange.y',
  w: 'control.studio.arrange.w',
  h: 'control.studio.arrange.h',
} as const;

interface Props {
  part: GraphicElement;
  card: PopoutCard;
  set: (card: PopoutCard) => void;
}

/** One part of the card: what it says, where and how large. */
export function CardPart({ part, card, set }: Props) {
  const t = useTranslate();
  const tables = useTables();
  const name = useElementName()(part);
  const { wordsOf } = useShownWords();
  const say = useSay();
  const { id, frame, style = {} } = part;
  const change = (edit: (part: GraphicElement) => GraphicElement) => set(changePart(card, id, edit));
  // Position starts at 0 and extent at 1, both ending at the card's own side. On a card of 200 by
  // 60, x runs from 0 to 200, w from 1 to 200 and h from 1 to 60.
  const side = (key: 'x' | 'y' | 'w' | 'h', most: number) => (
    <NumberField
      key={key}
      label={t(sides[key])}
      mark={key.toUpperCase()}
      size="s"
      plain
      value={frame[key]}
      min={key === 'w' || key === 'h' ? 1 : 0}
      max={most}
      onCommit={(px) => change((one) => patched(one, { frame: { ...one.frame, [key]: px } }))}
    />
  );
  const field = part.type === 'dataText' ? part.binding.field : '';
  // A part can be bound to a field that the filter above leaves out. The select then gets an extra
  // first option with the part's name, so the present binding has an entry until another field is
  // picked.
  const isOffered = fields.some(({ key }) => key === field);
  // Removal is disabled for the last part, so a card can't be emptied from here.
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset can't be laid out as its content wants.
    <div role="group" className="li-part" aria-label={name}>
      <header>
        <b className="ui-cut">{name}</b>
        <Button
          kind="quiet"
          size="s"
          icon="trash"
          label={t('control.builder.popoutCard.part.remove')}
          disabled={card.row.length === 1}
          onClick={() => set({ ...card, row: card.row.filter((one) => one.id !== id) })}
        />
      </header>
      {part.type === 'dataText' && (
        <Line label={t('control.builder.popoutCard.part.field')} size="s">
          <Select
            value={isOffered ? field : ''}
            options={[
              ...(isOffered ? [] : [{ value: '', label: name }]),
              ...fields.map((point) => ({ value: point.key, label: pointName(point, tables, t) })),
            ]}
            onChange={(key) => {
              // The extra option matches no point, so picking it changes nothing.
              const point = fields.find((one) => one.key === key);
              if (!point) return;
              const binding = { scope: 'car', selector: { type: 'row' }, field: key } as const;
              // `decimals` is cleared before the usual form is spread: the old field's decimals
              // don't carry over, while a form that brings its own still sets them.
              change((one) => patched(one, { binding, decimals: undefined, ...usualForm(point) }));
            }}
          />
        </Line>
      )}
      {part.type === 'text' && (
        <Line label={t('control.builder.popoutCard.part.text')} size="s">
          <TextField wide maxLength={WORDS} value={wordsOf(part)} onCommit={(text) => change(say(text))} />
        </Line>
      )}
      <div className="li-frame">
        {side('x', card.w)}
        {side('y', card.h)}
        {side('w', card.w)}
        {side('h', card.h)}
      </div>
      {part.type !== 'panel' && (
        <Line label={t('control.builder.popoutCard.part.size')} size="s">
          <NumberField
            unit="px"
            value={style.fontSize ?? TEXT_SIZES.usual}
            min={TEXT_SIZES.min}
            max={TEXT_SIZES.max}
            onCommit={(px) => change((one) => withStylePatch(one, { fontSize: px }))}
          />
        </Line>
      )}
    </div>
  );
}
