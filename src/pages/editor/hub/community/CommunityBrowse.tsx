/*
 * Shows shared looks as a list to search and, once one is opened, its details in the list's place.
 * The list is then hidden but stays mounted, so its query and the packages it has loaded outlast
 * the visit; scroll position and focus are noted on leaving and put back on return. The choice of
 * colours and the set of used packages live above both views, so that they agree. Changes to the
 * query go to a store made by createPackageList, and the packages, total and fault code drawn here
 * are read from it.
 */
import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import type { CommunityPackageSummary } from '#common/domain/bridge/community.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Check } from '../../../core/ui/Check.tsx';
import { Empty } from '../../../core/ui/Empty.tsx';
import { SearchField } from '../../../core/ui/SearchField.tsx';
import { Segments } from '../../../core/ui/Segments.tsx';
import { scrollerOf } from '../../../core/ui/scrollerOf.ts';
import { useArrowKeys } from '../../../core/ui/useArrowKeys.ts';
import type { PackageOutcome } from '../../bundles/applyCommunityPackage.ts';
import { useStore } from '../../state/store.ts';
import { askCommunity, communityFault } from './askCommunity.ts';
import { CommunityCard } from './CommunityCard.tsx';
import { CommunityDetail } from './CommunityDetail.tsx';
import { CreatorSection } from './CreatorSection.tsx';
import { createPackageList, type PackageQuery } from './packageList.ts';
import { TagChips } from './TagChips.tsx';
import './community.css';

/** `inMyColours`: as the operator has seen it. */
export type UsePackage = (packageId: string, inMyColours: boolean) => Promise<PackageOutcome>;

interface Props {
  onUse: UsePackage;
  onOpenProjects?: () => void;
}

/** Looks that others share: the list, or one of them in its place. */
export function CommunityBrowse({ onUse, onOpenProjects }: Props) {
  // Null means the list. The whole summary is kept, not just its id, so that the details have
  // something to draw before their own request is answered.
  const [open, setOpen] = useState<CommunityPackageSummary | null>(null);
  const [inMyColours, setInMyColours] = useState(true);
  const [used, setUsed] = useState<ReadonlySet<string>>(new Set());
  const browse = useRef<HTMLDivElement>(null);
  // A ref, since writing it needs no new render. It is null until a look has been opened, which
  // keeps the effect below from taking the focus at the first mount.
  const left = useRef<{ readonly id: string; readonly scrollTop: number }>(null);
  // Adds to the set as it is at that moment. A package used while the first request is still under
  // way is therefore kept when the answer arrives.
  const addUsed = (ids: readonly string[]) => setUsed((known) => new Set([...known, ...ids]));

  useEffect(() => {
    void askCommunity('communityUsed').then((answer) => {
      // A failed answer is passed over: then only what is used from here on is marked.
      if (answer.ok) addUsed(answer.used.map(({ packageId }) => packageId));
    });
  }, []);
  // The list is where it was left, and so is the keyboard.
  useLayoutEffect(() => {
    // As a layout effect this runs before the browser paints, so the list isn't seen at a wrong
    // position first. By then `hidden` is already off, which the card needs to take the focus.
    const { current: list } = browse;
    if (open || !left.current || !list) return;
    // The position comes back by its number, and preventScroll keeps the focus from moving it
    // again. CSS.escape lets the id contain characters that would otherwise end the selector.
    scrollerOf(list).scrollTop = left.current.scrollTop;
    list
      .querySelector<HTMLElement>(`[data-package="${CSS.escape(left.current.id)}"]`)
      ?.focus({ preventScroll: true });
  }, [open]);

  return (
    <>
      <div ref={browse} className="cm-browse" hidden={open !== null}>
        <PackageBrowser
          inMyColours={inMyColours}
          onToggleColours={setInMyColours}
          onOpen={(shared) => {
            // Must be read before setOpen: once the list is hidden, the scroller no longer stands
            // where the user left it.
            if (browse.current) {
              left.current = { id: shared.id, scrollTop: scrollerOf(browse.current).scrollTop };
            }
            setOpen(shared);
          }}
        />
        <CreatorSection />
      </div>
      {open && (
        <CommunityDetail
          summary={open}
          inMyColours={inMyColours}
          onToggleColours={setInMyColours}
          onBack={() => setOpen(null)}
          onUse={async (id) => {
            const outcome = await onUse(id, inMyColours);
            // Whatever isn't a failure counts as used, so the details ask before a repeated use
            // even after they were closed and opened again.
            if (outcome.kind !== 'failed') addUsed([id]);
            return outcome;
          }}
          usedBefore={used.has(open.id)}
          onOpenProjects={onOpenProjects}
        />
      )}
    </>
  );
}

interface BrowserProps {
  inMyColours: boolean;
  onToggleColours: (inMyColours: boolean) => void;
  onOpen: (shared: CommunityPackageSummary) => void;
}

function PackageBrowser({ inMyColours, onToggleColours, onOpen }: BrowserProps) {
  const t = useTranslate();
  const [query, setQuery] = useState<PackageQuery>({ q: '', sort: 'most_used', tags: [] });
  // The function form makes one store per mount. A direct call would make another on each render,
  // though only the first would be used.
  const [list] = useState(() =>
    createPackageList((asked) => askCommunity('communityBrowse', { ...asked, tags: [...asked.tags] })),
  );
  const { packages, total, code, isGettingMore } = useStore(list, (now) => now);
  const cards = useRef<HTMLUListElement>(null);
  const keys = useArrowKeys(cards, 'grid');
  // Follows the identity of the query, not its values. The retry button relies on this: it sets an
  // equal copy, and the search runs again.
  useEffect(() => list.search(query), [list, query]);
  // Does nothing at the start and hands back `close` as the cleanup, so the store is closed on
  // unmounting. Opening a look only hides this component and leaves the store open.
  useEffect(() => list.close, [list]);
  // Decides between the words for no match and those for an empty gallery. The sort order leaves
  // nothing out, so it doesn't count.
  const isFiltered = query.q !== '' || query.tags.length > 0;

  // Fault, loading, emptiness and cards are each decided separately, so a fault can stand above
  // cards that are already there, and an empty list isn't called empty while there is a fault. The
  // button for more depends on the total: with 20 of 45 packages it is shown, with 45 of 45 it is
  // gone.
  return (
    <>
      <p className="cm-hint">{t('control.studio.community.sub')}</p>
      <div className="cm-bar">
        <SearchField
          label={t('control.studio.community.searchPh')}
          value={query.q}
          onChange={(q) => setQuery({ ...query, q })}
        />
        <Segments
          label={t('control.studio.community.sort.label')}
          value={query.sort}
          choices={[
            { value: 'most_used', label: t('control.studio.community.sort.mostUsed') },
            { value: 'newest', label: t('control.studio.community.sort.newest') },
          ]}
          onChange={(sort) => setQuery({ ...query, sort })}
        />
        <Check checked={inMyColours} onChange={onToggleColours}>
          {t('control.studio.community.inMyColours')}
        </Check>
      </div>
      <TagChips
        label={t('control.studio.community.tags.label')}
        chosen={query.tags}
        onChange={(tags) => setQuery({ ...query, tags })}
      />
      {code !== null && (
        <p role="status" className="cm-fault">
          {communityFault(t, code)}{' '}
          <Button size="s" onClick={() => setQuery({ ...query })}>
            {t('control.studio.community.retry')}
          </Button>
        </p>
      )}
      {packages === null && (
        <p role="status" className="cm-hint cm-late">
          {t('control.studio.community.loading')}
        </p>
      )}
      {packages?.length === 0 && code === null && (
        <Empty
          icon={isFiltered ? 'search' : 'users'}
          fact={t(isFiltered ? 'control.studio.community.none' : 'control.studio.community.emptyGallery')}
        />
      )}
      {packages !== null && packages.length > 0 && (
        <section>
          <p role="status" className="cm-count">
            {total === 1
              ? t('control.studio.community.countOne')
              : t('control.studio.community.countMany', { count: total })}
          </p>
          <ul ref={cards} className="hub-cards cm-cards" {...keys}>
            {packages.map((shared) => (
              <CommunityCard key={shared.id} shared={shared} inMyColours={inMyColours} onOpen={onOpen} />
            ))}
          </ul>
          {packages.length < total && (
            <Button className="cm-more" disabled={isGettingMore} onClick={() => void list.more()}>
              {isGettingMore
                ? t('control.studio.community.loading')
                : t('control.studio.community.showMore', { shown: packages.length, total })}
            </Button>
          )}
        </section>
      )}
    </>
  );
}
