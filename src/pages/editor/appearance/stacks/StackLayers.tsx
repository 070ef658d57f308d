/*
 * Renders a row for each child of the selected stack, and under the rows the delay between their
 * entrances. Changes go out through the edit that useStack returns. Those from stackEdits name
 * their layer by id or concern the stack as a whole, so they run with the stack selected. General
 * edits such as deleteSelected work on the selection instead, so a row first wraps them in
 * ofLayer, which points them at its own layer.
 */
import type { GraphicElement, StackElement } from '#common/document/format/elements.ts';
import { docLimits } from '#common/document/format/limits.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Icon } from '../../../core/ui/Icon.tsx';
import type { IconName } from '../../../core/ui/icons.ts';
import { Line } from '../../../core/ui/Line.tsx';
import { NumberField } from '../../../core/ui/NumberField.tsx';
import { TextField } from '../../../core/ui/TextField.tsx';
import { deleteSelected } from '../../doc/arrange.ts';
import type { Edit } from '../../doc/edit.ts';
import { changeElements } from '../../doc/elements.ts';
import { isText } from '../../doc/place/textRoles.ts';
import {
  fitsItsText,
  moveInStack,
  setCascade,
  setStackItem,
  takeOutOfStack,
} from '../../doc/stacks/stackEdits.ts';
import { typeInfo } from '../../doc/typeInfo.ts';
import { useBuilder } from '../../graphic/builder.ts';
import { useSay, useShownWords } from '../../preview/useShownWords.ts';
import { useElementName } from '../../values/useElementName.ts';
import { useStack } from './useStack.ts';
import '../appearanceTexts.ts';
import '../appearance.css';

/** What the selected stack holds, in its order: how each layer takes its place, and when it comes in. */
export function StackLayers() {
  const t = useTranslate();
  const selected = useStack();
  if (!selected) return null;
  const { stack, edit } = selected;
  // The cascade is stored in milliseconds but shown and typed in seconds: a stepMs of 250 shows as
  // 0.25, and committing 0.3 stores 300. The limit is divided by 1000 for the same reason.
  // Rounding keeps the stored step a whole number, whatever the multiplication leaves behind the
  // point.
  return (
    <>
      <ol className="ap-layers" aria-label={t('control.studio.toolbar.items')}>
        {stack.children.map((layer, index) => (
          <Layer key={layer.id} stack={stack} layer={layer} index={index} edit={edit} />
        ))}
      </ol>
      <Line label={t('control.studio.stack.cascade')} tip={t('control.studio.stack.cascadeHint')} size="s">
        <NumberField
          plain
          value={(stack.childStagger?.stepMs ?? 0) / 1000}
          min={0}
          max={docLimits.staggerMs / 1000}
          step={0.05}
          decimals={2}
          unit="s"
          onCommit={(sec) => edit(setCascade(Math.round(sec * 1000)), 'cascade')}
        />
      </Line>
      <p className="ui-section-hint">{t('control.studio.stack.cascadeHint')}</p>
    </>
  );
}

/**
 * The row needs the whole stack, not just its layer, because the number of siblings decides which
 * of its buttons are disabled.
 */
interface LayerProps {
  stack: StackElement;
  layer: GraphicElement;
  /**
   * Position in stack.children. Among three layers, 0 disables the button for earlier and 2 the
   * one for later.
   */
  index: number;
  edit: (edit: Edit, mark?: string) => void;
}

/**
 * One row: a text layer gets a field for its words, another type its icon and name, and both get
 * the same buttons for place and size. The row keeps no state of its own, so what it shows follows
 * the stack after each edit.
 */
function Layer({ stack: { children }, layer, index, edit }: LayerProps) {
  const t = useTranslate();
  const builder = useBuilder();
  const name = useElementName()(layer);
  // wordsOf fills the field and mostOf limits its length. The way back is say, which turns the
  // typed text into the change that changeElements applies.
  const { wordsOf, mostOf } = useShownWords();
  const say = useSay();
  const { id, item } = layer;
  // The last layer can be neither taken out nor removed here, so these buttons can't leave a stack
  // with nothing in it.
  const isAlone = children.length < 2;
  const fits = fitsItsText(layer);
  // Just an explicit true counts as filling. Switching it off writes undefined, since false ||
  // undefined is undefined, so grow is cleared and not stored as false. The hug switch differs: it
  // writes true or false outright.
  const fills = item?.grow === true;
  /** About the layer itself; the stack stays selected. */
  const ofLayer =
    (change: Edit): Edit =>
    (doc, selection) => {
      // The rest of the selection is kept and just ids is replaced, so the change sees this layer
      // as the only one selected.
      const edited = change(doc, { ...selection, ids: [id] });
      // A change may return a bare document or an object that has one under doc. Passing on the
      // document alone drops whatever came with it, such as a new selection, which would otherwise
      // move the selection away from the stack.
      return 'doc' in edited ? edited.doc : edited;
    };
  // Builds one icon button. Its accessible label adds the layer's name, because the same buttons
  // repeat in each row and would sound alike without it; the tooltip can do with the bare text.
  // The edit is made without a mark, unlike that of the cascade.
  const tool = (
    labelKey: string,
    icon: IconName,
    change: Edit,
    more: { disabled?: boolean; on?: boolean },
  ) => (
    <Button
      kind="quiet"
      size="s"
      icon={icon}
      label={`${t(labelKey)}: ${name}`}
      title={t(labelKey)}
      {...more}
      onClick={() => edit(change)}
    />
  );
  return (
    <li>
      {layer.type === 'text' ? (
        <TextField
          wide
          size="s"
          label={name}
          value={wordsOf(layer)}
          maxLength={mostOf(layer)}
          onCommit={(text) => edit(ofLayer((doc, selection) => changeElements(doc, selection, say(text))))}
        />
      ) : (
        <span className="ap-layer-name">
          <Icon name={typeInfo(layer.type).icon} size={14} />
          <span className="ui-cut">{name}</span>
        </span>
      )}
      <span className="ap-keys">
        {isText(layer) && (
          <Button
            kind="quiet"
            size="s"
            icon="typography"
            label={`${t('control.builder.style.text')}: ${name}`}
            title={t('control.builder.style.text')}
            onClick={() => builder.select([id], builder.get().selection.listId)}
          />
        )}
        {tool('control.studio.stack.fitsText', 'arrow-autofit-width', setStackItem(id, { hug: !fits }), {
          on: fits,
        })}
        {tool(
          'control.studio.stack.fillsSpace',
          'arrows-horizontal',
          setStackItem(id, { grow: !fills || undefined }),
          {
            on: fills,
          },
        )}
        {tool('control.studio.stack.earlier', 'chevron-up', moveInStack(id, -1), { disabled: index === 0 })}
        {tool('control.studio.stack.later', 'chevron-down', moveInStack(id, 1), {
          disabled: index === children.length - 1,
        })}
        {tool('control.studio.stack.takeOut', 'logout', takeOutOfStack(id), { disabled: isAlone })}
        {tool('control.studio.stack.remove', 'trash', ofLayer(deleteSelected), { disabled: isAlone })}
      </span>
    </li>
  );
}
