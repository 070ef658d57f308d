import { useRef } from 'react';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Icon } from '../../../core/ui/Icon.tsx';
import { useArrowKeys } from '../../../core/ui/useArrowKeys.ts';
import { type DesignType, designTypes } from '../../state/designTypes.ts';

interface Props {
  types?: readonly DesignType[];
  /** With the key that was pressed: what there is to ask stands below it. */
  onOpen: (id: string, key: Element) => void;
}

/** One stop of the Tab key; the arrows go from kind to kind. */
export function DesignTypeRow({ types = designTypes, onOpen }: Props) {
  const t = useTranslate();
  const list = useRef<HTMLUListElement>(null);
  const keys = useArrowKeys(list, 'grid');
  return (
    <ul
      ref={list}
      className="hub-types"
      aria-label={t('control.studio.home.types.aria')}
      data-tour="sh-types"
      {...keys}
    >
      {types.map(({ id, icon, labelKey, hintKey }) => (
        <li key={id}>
          <button type="button" title={t(hintKey)} onClick={(event) => onOpen(id, event.currentTarget)}>
            <i>
              <Icon name={icon} size={20} />
            </i>
            <span>{t(labelKey)}</span>
            {/* As its templates are marked in the gallery. */}
            {id === 'sting' && <Icon name="transition-right" size={12} />}
          </button>
        </li>
      ))}
    </ul>
  );
}
