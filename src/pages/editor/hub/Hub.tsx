/*
 * Frames the home: the navigation at the side, one page from hubPages in the middle, and the
 * create menu, the tour and the dialogs around them. The page to show and the number of the visit
 * come in as props; only the open menu is state of its own. Whether the tour is open lives in a
 * shared store, so it can be started from elsewhere and is closed here.
 */
import { useEffect, useRef, useState } from 'react';
import { lazyPage } from '../../core/page/lazyPage.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Loading } from '../../core/ui/Empty.tsx';
import { LinkedBanner } from '../graphic/LinkedBanner.tsx';
import { ReadOnlyBanner } from '../graphic/ReadOnly.tsx';
import { isHubTourOpen, startHubTour } from '../guides/tour/hubTour.ts';
import { useTourRequests } from '../guides/tour/useTourRequests.ts';
import type { HubPageId } from '../state/intent.ts';
import { useStore } from '../state/store.ts';
import { CreateMenu } from './create/CreateMenu.tsx';
import { HubNav } from './HubNav.tsx';
import { hubPages } from './hubPages.ts';
import { KnownPagesContext } from './KnownPagesContext.ts';
import { focusPage } from './pageFocus.ts';
import { WindowDialogs } from './WindowDialogs.tsx';
import './hubTexts.ts';
import './hub.css';

/**
 * Imported only when the tour is first wanted.
 */
const loadTour = () => import('../guides/tour/EditorTour.tsx').then((m) => m.EditorTour);

const knownPages = Object.keys(hubPages) as HubPageId[];

interface Props {
  page: HubPageId;
  /** What the page is to be searched for. */
  query: string;
  /** Another one for each visit: its page begins anew. */
  visit: number;
}

/** Where the editors begin: all that the operator has made, and all that he can begin from. */
export function Hub({ page: asked, query, visit }: Props) {
  const t = useTranslate();
  const main = useRef<HTMLElement>(null);
  // The pressed key itself, not a flag: it tells that the menu is open and is also what the menu
  // is anchored to.
  const [createKey, setCreateKey] = useState<Element | null>(null);
  // A page that hubPages doesn't have falls back to the home.
  const page = hubPages[asked] ? asked : 'home';
  useEffect(() => {
    // A menu left open doesn't outlast the visit in which it was opened.
    setCreateKey(null);
    // Whoever opens the window hasn't gone anywhere yet.
    if (visit > 0 && main.current) return focusPage(main.current);
  }, [visit]);
  const isTourOpen = useStore(isHubTourOpen, (open) => open);
  const Tour = isTourOpen && lazyPage(loadTour);
  // A waiting request goes through startHubTour, which moves to the home first and opens the tour
  // only if that move succeeds.
  useTourRequests(() => void startHubTour());
  const load = hubPages[page]?.load;
  const Page = load && lazyPage(load, Loading);
  return (
    <div className="hub">
      <HubNav
        page={page}
        isCreateOpen={createKey !== null}
        onCreate={(key) => setCreateKey(createKey ? null : key)}
      />
      <section ref={main} className="hub-main" aria-label={t(`control.studio.nav.${page}`)} data-region>
        <ReadOnlyBanner />
        {/* Tables say it of themselves. */}
        {page !== 'data' && <LinkedBanner />}
        {Page && (
          <KnownPagesContext value={knownPages}>
            <Page key={visit} query={query} />
          </KnownPagesContext>
        )}
      </section>
      {createKey && <CreateMenu anchor={createKey} onClose={() => setCreateKey(null)} />}
      {Tour && <Tour place="home" onClose={() => isHubTourOpen.set(false)} />}
      <WindowDialogs />
    </div>
  );
}
