/*
 * Asks whether something that exists already should be restyled or a new design begun. It draws
 * one row for each existing entry and a last one for a new design, inside the popup that handles
 * focus and closing. It decides nothing itself: a press calls `onRestyle` with the entry's id or
 * `onNew`, and the caller has to close the popup and go on from there.
 */
import { useRef } from 'react';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Icon } from '../../../core/ui/Icon.tsx';
import type { IconName } from '../../../core/ui/icons.ts';
import { useArrowKeys } from '../../../core/ui/useArrowKeys.ts';
import type { DesignType } from '../../state/designTypes.ts';
import { StartPopup } from './StartPopup.tsx';

interface Props {
  /**
   * Gives the title, the icon and, by its id, which of the two wordings is used.
   */
  type: DesignType;
  /** What there is of this kind, by its id. */
  existing: readonly { readonly id: string; readonly name: string }[];
  anchor: Element;
  onRestyle: (id: string) => void;
  onNew: () => void;
  onClose: () => void;
}

/** The broadcast has something of this kind already: is that meant, or a new one? */
export function TypeChoice({ type, existing, anchor, onRestyle, onNew, onClose }: Props) {
  const t = useTranslate();
  const title = t(type.labelKey);
  // Just the lead and the line below the last row differ for a look; the rows themselves are the
  // same.
  const isLook = type.id === 'broadcast';
  const choices = useRef<HTMLDivElement>(null);
  const keys = useArrowKeys(choices, 'column');
  return (
    <StartPopup label={title} className="hub-choice" anchor={anchor} onClose={onClose}>
      <header>
        <Icon name={type.icon} size={18} />
        <b>{title}</b>
      </header>
      <p>{t(`control.studio.typeChoice.${isLook ? 'leadLook' : 'lead'}`)}</p>
      <div ref={choices} {...keys}>
        {existing.map(({ id, name }) => (
          <Choice
            key={id}
            icon="palette"
            words={t('control.studio.typeChoice.restyle')}
            more={t('control.studio.typeChoice.restyleSub', { name })}
            onPress={() => onRestyle(id)}
          />
        ))}
        <Choice
          icon="plus"
          words={t('control.studio.typeChoice.new')}
          more={t(`control.studio.typeChoice.${isLook ? 'newLookSub' : 'newSub'}`)}
          onPress={onNew}
        />
      </div>
    </StartPopup>
  );
}

/**
 * A row with a bold line and a note below it. A plain button, so that Enter and Space press it
 * without further code.
 */
function Choice(props: { icon: IconName; words: string; more: string; onPress: () => void }) {
  return (
    <button type="button" className="ui-row" onClick={props.onPress}>
      <Icon name={props.icon} />
      <span className="ui-row-text">
        <b>{props.words}</b>
        <small className="ui-row-note">{props.more}</small>
      </span>
    </button>
  );
}
