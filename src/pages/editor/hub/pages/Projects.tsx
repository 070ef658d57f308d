/*
 * Lists the operator's projects as cards, narrowed in two steps: first to the chosen league, then
 * by the filter. The designs from useHubDesigns feed useProjectList, and its projects are cut down
 * to the league's by means of the set-up that useSetup fetches through the bridge. The filter
 * controls follow each keystroke at once, while the cards are built from a deferred copy of the
 * filter. Opening the trash replaces the whole page, yet the filter and the league live here and
 * are still set on return.
 */
import { useDeferredValue, useEffect, useMemo, useState } from 'react';
import type { SeriesProfile } from '#common/domain/settings.ts';
import { getBridge } from '../../../core/bridge/getBridge.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Empty } from '../../../core/ui/Empty.tsx';
import { useLeagues } from '../../../settings/setups/useLeagues.ts';
import { useReadOnly } from '../../graphic/ReadOnly.tsx';
import { goTo } from '../../state/intent.ts';
import { DesignCards } from '../cards/DesignCards.tsx';
import { CommunityUpdates } from '../community/CommunityUpdates.tsx';
import { useHubDesigns } from '../designs/useHubDesigns.ts';
import { PageHeading } from '../PageHeading.tsx';
import { KeptCard } from './projects/KeptCards.tsx';
import { ProjectFilters } from './projects/ProjectFilters.tsx';
import { allProjects, filterProjects, isOfLeague, type Project } from './projects/projectList.ts';
import { Trash } from './projects/Trash.tsx';
import { useProjectList } from './projects/useProjectList.ts';
import './pagesTexts.ts';

/** All that the operator has made, saved and added. The trash takes its place. */
export function Projects({ query }: { query: string }) {
  const t = useTranslate();
  const isReadOnly = useReadOnly();
  const [isTrash, showTrash] = useState(false);
  // The query only seeds the filter: a later change of the prop alone does not alter what is
  // already typed.
  const [filter, setFilter] = useState({ ...allProjects, query });
  const loaded = useHubDesigns();
  const { projects, ready, reload } = useProjectList(loaded);
  const { entries } = useLeagues();
  const [chosen, chooseLeague] = useState<string | null>(null);
  // Looked up afresh on each render, so a league that has been deleted falls back to null and the
  // list shows all projects again.
  const league = entries.find((entry) => entry.league.id === chosen) ?? null;
  const setup = useSetup(league?.profileName ?? null);
  const hasLeague = league !== null;
  const ofLeague = useMemo(
    () => (hasLeague ? projects.filter((project) => setup && isOfLeague(project, setup)) : projects),
    [projects, hasLeague, setup],
  );
  // Counts all projects, not those of the league: an operator with 5 projects and none in the
  // league is offered the key that clears the filters, not the way home.
  const isEmpty = projects.length === 0;
  const { isAway } = loaded;
  // Hundreds of cards take longer to draw than the next letter to type.
  const wanted = useDeferredValue(filter);
  const cards = useMemo(() => {
    // Takes away the league too, since either of the two may have hidden the last card.
    const clear = () => {
      setFilter(allProjects);
      chooseLeague(null);
    };
    const nothing = isEmpty ? (
      <Empty
        icon="folder"
        fact={t('control.studio.projects.empty')}
        action={<Button onClick={() => void goTo({ page: 'home' })}>{t('control.studio.nav.home')}</Button>}
      />
    ) : (
      // Until the set-up is there nobody knows what the league has.
      (!hasLeague || setup !== undefined) && (
        <Empty
          icon="search"
          fact={t('control.studio.projects.none')}
          action={<Button onClick={clear}>{t('control.studio.projects.clear')}</Button>}
        />
      )
    );
    const designs = filterProjects(ofLeague, wanted).map(asCard);
    return (
      <DesignCards
        loaded={{ designs: loaded.designs, isAway, ready, retry: reload }}
        designs={designs}
        empty={nothing}
      />
    );
  }, [ofLeague, wanted, loaded.designs, isAway, ready, reload, isEmpty, hasLeague, setup, t]);
  // Must stay below the hooks: React needs the same hooks in the same order whether the trash is
  // open or not.
  if (isTrash) return <Trash onBack={() => showTrash(false)} onRestored={() => void reload()} />;
  return (
    <>
      <PageHeading title={t('control.studio.nav.projects')} hint={t('control.studio.projects.sub')}>
        {!isReadOnly && (
          <Button kind="quiet" icon="trash" onClick={() => showTrash(true)}>
            {t('control.studio.trash.open')}
          </Button>
        )}
      </PageHeading>
      <div className="hub-body">
        {ready && !isEmpty && (
          <ProjectFilters
            projects={ofLeague}
            filter={filter}
            onFilter={setFilter}
            leagues={entries}
            leagueId={league?.league.id ?? null}
            onLeague={chooseLeague}
          />
        )}
        <section>{cards}</section>
        <CommunityUpdates />
      </div>
    </>
  );
}

/**
 * Broadcasts and graphics go to DesignCards as they are; whatever else there is brings its own
 * drawn card under the kind 'other'.
 */
function asCard(project: Project) {
  return project.kind === 'broadcast' || project.kind === 'graphic'
    ? project
    : ({ kind: 'other', key: project.key, card: <KeptCard project={project} /> } as const);
}

/** What the league has in its set-up; undefined until that is known, null when there is none. */
function useSetup(name: string | null): SeriesProfile | null | undefined {
  const [known, setKnown] = useState<{ name: string; setup: SeriesProfile | null } | null>(null);
  useEffect(() => {
    if (name === null) return;
    // Answers may arrive out of order. After a quick change from league A to B, the late answer
    // for A is dropped here.
    let isWanted = true;
    void Promise.resolve(getBridge().getSeriesProfile?.(name))
      .catch(() => null)
      .then((answer) => {
        if (isWanted) setKnown({ name, setup: answer ?? null });
      });
    return () => {
      isWanted = false;
    };
  }, [name]);
  // The name is kept with the answer, so right after a change of league the old set-up is not
  // taken for the new one: the result is undefined until the new answer is in.
  return known?.name === name ? known.setup : undefined;
}
