/*
 * Draws the navigation as groups of buttons and reports each press by the item's id. It doesn't
 * remember which section is open: the caller changes its view and passes the id back as `current`,
 * which marks the button. Two settings of the scene configuration go through `shownSections`,
 * which gives the groups and items to draw.
 */
import { useRef } from 'react';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Icon } from '../../core/ui/Icon.tsx';
import { useArrowKeys } from '../../core/ui/useArrowKeys.ts';
import { shownSections } from './sections.ts';
import './shellTexts.ts';

interface Props {
  /** Id of the section in view. */
  current: string;
  /**
   * Called with the pressed item's id, even when that section is already in view.
   */
  onOpen: (id: string) => void;
}

export function ControlNav({ current, onOpen }: Props) {
  const t = useTranslate();
  const navHidden = useSceneValue((config) => config.navHidden);
  const navExtra = useSceneValue((config) => config.navExtra);
  // The hook gets the ref and not the element, because the element doesn't exist yet during the
  // first render.
  const nav = useRef<HTMLElement>(null);
  // `aria-current` is undefined on the other buttons, so React leaves the attribute off them.
  return (
    <nav
      ref={nav}
      className="cp-nav"
      aria-label={t('control.nav.aria')}
      data-region
      {...useArrowKeys(nav, 'column')}
    >
      {shownSections({ navHidden, navExtra }).map(({ labelKey, items }) => (
        <div key={labelKey} className="cp-nav-group">
          <h2>{t(labelKey)}</h2>
          {items.map((item) => (
            <button
              key={item.id}
              type="button"
              className={item.id === current ? 'on' : ''}
              aria-current={item.id === current ? 'page' : undefined}
              title={t(item.labelKey)}
              onClick={() => onOpen(item.id)}
            >
              <Icon name={item.icon} size={18} />
              <span className="ui-cut">{t(item.labelKey)}</span>
            </button>
          ))}
        </div>
      ))}
    </nav>
  );
}
