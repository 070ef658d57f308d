/*
 * Draws the shell of one studio panel and loads its content lazily from the entry in studioPanels.
 * The chosen tab and the open state belong to the parent, while the search text is kept here and
 * handed to the content, which can change it as well. A panel can stay mounted while hidden.
 */
import { use, useId } from 'react';
import { ViewBoundary, ViewWaiting } from '../../control/shell/PanelView.tsx';
import { lazyPage } from '../../core/page/lazyPage.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Icon } from '../../core/ui/Icon.tsx';
import { keepPressed } from '../../core/ui/keepPressed.ts';
import { SearchField } from '../../core/ui/SearchField.tsx';
import { Tabs, tabPanel } from '../../core/ui/Tabs.tsx';
import { useKeptState } from '../../core/ui/useKeptState.ts';
import { BuilderContext } from '../graphic/builder.ts';
import { returnToCanvas } from '../graphic/canvasRegion.ts';
import type { PanelId, PanelRequest, Surface } from '../state/panels.ts';
import { panelElementId } from './panelFocus.ts';
import { studioPanels } from './panels.ts';

interface Props {
  surface: Surface;
  id: PanelId;
  /** As it was chosen last. */
  tab: string | undefined;
  /**
   * Handed on to the content as it is.
   */
  request: PanelRequest | undefined;
  /** Kept as it is while another one is open. */
  hidden: boolean;
  onTab: (tab: string) => void;
  onClose: () => void;
}

/** One panel with its title, its search and its tabs. */
export function FramePanel({ surface, id, tab, request, hidden, onTab, onClose }: Props) {
  const t = useTranslate();
  const tabsId = useId();
  // Whoever goes on with another graphic looks for something else.
  const docId = use(BuilderContext)?.draft.id ?? '';
  // Surface and panel are part of the key too, so a search in one panel doesn't show up in
  // another. Without a builder the last part is empty.
  const [query, setQuery] = useKeptState(`studio.${surface}.${id}.search.${docId}`, '');
  const panel = studioPanels[surface][id];
  // Not each surface has to offer each panel. The check stands after the hooks because React needs
  // them to run in the same order on each render.
  if (!panel) return null;
  const { icon, tabs = [], searches, load } = panel;
  // A tab that the panel doesn't have falls back to the first: with tabs a and b, a stored c gives
  // a. Without any tabs this is undefined.
  const chosen = tab !== undefined && tabs.includes(tab) ? tab : tabs[0];
  const Content = lazyPage(load, ViewWaiting);
  const title = t(`control.studio.frame.item.${id}`);
  // `searches` is either true for the whole panel or a list of the tabs that can be searched, so
  // the field can come and go with the tab.
  const canSearch = searches === true || (chosen !== undefined && searches?.includes(chosen));
  // A hidden panel gives up the shared element id, so the id can belong to the open panel that the
  // rail points to. Tabs are drawn from two upwards, and a panel without tabs still passes the raw
  // `tab` to its content.
  return (
    <aside
      id={hidden ? undefined : panelElementId}
      className="studio-panel"
      hidden={hidden}
      aria-label={title}
    >
      <header className="studio-panel-head">
        <Icon name={icon} />
        <h2 className="studio-panel-title" tabIndex={-1}>
          {title}
        </h2>
        <Button
          kind="quiet"
          size="s"
          icon="x"
          label={t('control.studio.frame.panel.close')}
          onClick={onClose}
        />
      </header>
      {canSearch && (
        <div className="studio-panel-search">
          <SearchField
            label={t(`control.studio.frame.search.${id}`)}
            value={query}
            onChange={setQuery}
            wide
            picks={id === 'elements' || id === 'text'}
            onPicked={returnToCanvas}
          />
        </div>
      )}
      {chosen !== undefined && tabs.length > 1 && (
        <Tabs
          id={tabsId}
          label={title}
          value={chosen}
          tabs={tabs.map((value) => ({ value, label: t(`control.studio.frame.tab.${value}`) }))}
          onChange={onTab}
        />
      )}
      <div ref={keepPressed} className="studio-panel-body" {...(tabs.length > 1 && tabPanel(tabsId))}>
        <ViewBoundary name={`studio.${id}`} part={chosen}>
          <Content tab={chosen ?? tab} query={query} onQuery={setQuery} request={request} />
        </ViewBoundary>
      </div>
    </aside>
  );
}
