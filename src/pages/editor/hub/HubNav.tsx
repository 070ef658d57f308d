/*
 * Draws the navigation of the home: the key that opens the create menu, the pages in their groups,
 * and a foot with optional parts. It keeps no state of its own: the current page and the open menu
 * come from the parent, a press on a page goes through goTo, and a press on the create key is
 * handed up with its element. In read-only mode the create key is left out.
 */
import { useRef } from 'react';
import { lazyPage } from '../../core/page/lazyPage.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Icon } from '../../core/ui/Icon.tsx';
import { useArrowKeys } from '../../core/ui/useArrowKeys.ts';
import { useReadOnly } from '../graphic/ReadOnly.tsx';
import { goTo, type HubPageId } from '../state/intent.ts';
import { WindowLamp } from '../studio/WindowLamp.tsx';
import { hubPages } from './hubPages.ts';
import { hubParts } from './hubParts.ts';

/**
 * The order here is the order on screen. An id may stand here without a page in hubPages; it is
 * then left out when drawing.
 */
const groups: readonly (readonly HubPageId[])[] = [
  ['home', 'projects', 'starred', 'pack'],
  ['templates', 'learn'],
  ['brand', 'data'],
];

interface Props {
  page: HubPageId;
  isCreateOpen: boolean;
  /** With the key that was pressed: the menu stands below it. */
  onCreate: (key: Element) => void;
}

export function HubNav({ page, isCreateOpen, onCreate }: Props) {
  const t = useTranslate();
  const isReadOnly = useReadOnly();
  const pages = useRef<HTMLDivElement>(null);
  const keys = useArrowKeys(pages, 'column');
  // Pages are dropped before groups, so that a group which has lost all its pages goes as well.
  // Without "learn" the second group is just "templates"; without both it vanishes. Each group
  // left has a first id, which serves as its key.
  const shown = groups.map((ids) => ids.filter((id) => hubPages[id])).filter((ids) => ids.length > 0);
  // Both parts of the foot are optional, and its box is drawn only if at least one is there.
  const Foot = hubParts.navFoot && lazyPage(hubParts.navFoot);
  const Classic = hubParts.classic && lazyPage(hubParts.classic);
  return (
    <nav className="hub-nav" aria-label={t('control.studio.nav.aria')} data-tour="sh-nav" data-region>
      <WindowLamp />
      <b className="hub-mark">{t('control.studio.name')}</b>
      {!isReadOnly && (
        <Button
          kind="primary"
          icon="plus"
          className="hub-create"
          aria-haspopup="dialog"
          aria-expanded={isCreateOpen}
          onClick={(event) => onCreate(event.currentTarget)}
        >
          {t('control.studio.nav.create')}
        </Button>
      )}
      <div ref={pages} className="hub-pages" {...keys}>
        {shown.map((ids) => (
          <div key={ids[0]}>
            {ids.map((id) => (
              <NavKey key={id} id={id} isNow={id === page} />
            ))}
          </div>
        ))}
      </div>
      {(Foot || Classic) && (
        <div className="hub-foot">
          {Foot && <Foot />}
          {Classic && <Classic />}
        </div>
      )}
    </nav>
  );
}

/**
 * The label is repeated as the title so that it can still be read in full where the visible text
 * is cut.
 */
function NavKey({ id, isNow }: { id: HubPageId; isNow: boolean }) {
  const t = useTranslate();
  const label = t(`control.studio.nav.${id}`);
  return (
    <button
      type="button"
      className={isNow ? 'on' : ''}
      aria-current={isNow ? 'page' : undefined}
      title={label}
      onClick={() => void goTo({ page: id })}
    >
      <Icon name={hubPages[id]?.icon ?? 'home'} size={18} />
      <span className="ui-cut">{label}</span>
    </button>
  );
}
