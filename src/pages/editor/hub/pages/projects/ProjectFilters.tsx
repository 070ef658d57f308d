/*
 * Draws the controls that narrow the project list: a search field, the leagues, the kinds with
 * their counts, and the states of designs. It keeps no state: a press hands the caller a whole new
 * filter or a league id, and the next render shows what came back. The league travels apart from
 * the filter, because the projects that arrive here are already narrowed to it, and so the counts
 * are those of the chosen league.
 */
import type { ReactNode } from 'react';
import { useTranslate } from '../../../../core/texts/useTranslate.ts';
import { Chip } from '../../../../core/ui/Chip.tsx';
import { SearchField } from '../../../../core/ui/SearchField.tsx';
import type { LeagueEntry } from '../../../../settings/setups/leagues.ts';
import { hasState, type Project, type ProjectFilter, projectKinds } from './projectList.ts';
import '../pagesTexts.ts';
import './projects.css';

interface Props {
  /** Of the chosen league. */
  projects: readonly Project[];
  filter: ProjectFilter;
  onFilter: (filter: ProjectFilter) => void;
  leagues: readonly LeagueEntry[];
  /** Null: all of them. */
  leagueId: string | null;
  onLeague: (id: string | null) => void;
}

/**
 * 'all' is no state of a design, so its text has a key of its own below. The others share their
 * texts with the design cards' keys.
 */
const states = ['all', 'draft', 'changed', 'published'] as const;

/** What of the projects is shown. Nothing is offered that would find nothing. */
export function ProjectFilters({ projects, filter, onFilter, leagues, leagueId, onLeague }: Props) {
  const t = useTranslate();
  // Counted before the query and the state are applied, so the numbers stay put while somebody
  // types. Three graphics and one pack give the chips all 4, graphic 3 and pack 1.
  const counts = projectKinds
    .map((kind) => ({ kind, n: projects.filter((project) => project.kind === kind).length }))
    .filter(({ n }) => n > 0);
  // The state chips need a design in the list and a chosen kind that can have a state. Choosing a
  // kind without one also puts the state back to 'all': a hidden 'draft' would otherwise leave a
  // list of packs empty.
  const hasDesigns = counts.some(({ kind }) => hasState(kind));
  return (
    <div className="pj-filters">
      <SearchField
        label={t('control.studio.projects.search.ph')}
        value={filter.query}
        onChange={(query) => onFilter({ ...filter, query })}
      />
      {leagues.length > 1 && (
        <Chips label={t('control.leagues.projects.aria')}>
          <Chip on={leagueId === null} onPress={() => onLeague(null)}>
            {t('control.leagues.projects.all')}
          </Chip>
          {leagues.map(({ league: { id, name } }) => (
            <Chip key={id} on={leagueId === id} onPress={() => onLeague(id)}>
              {name}
            </Chip>
          ))}
        </Chips>
      )}
      <Chips label={t('control.studio.projects.kind.aria')}>
        {[{ kind: 'all' as const, n: projects.length }, ...counts].map(({ kind, n }) => (
          <Chip
            key={kind}
            on={filter.kind === kind}
            onPress={() => onFilter({ ...filter, kind, ...(!hasState(kind) && { state: 'all' }) })}
          >
            {t(`control.studio.projects.kind.${kind}`)} <small>{n}</small>
          </Chip>
        ))}
      </Chips>
      {hasDesigns && (filter.kind === 'all' || hasState(filter.kind)) && (
        <Chips label={t('control.studio.projects.state.aria')}>
          {states.map((state) => (
            <Chip key={state} on={filter.state === state} onPress={() => onFilter({ ...filter, state })}>
              {t(
                state === 'all'
                  ? 'control.studio.projects.state.all'
                  : `control.studio.design.state.${state}`,
              )}
            </Chip>
          ))}
        </Chips>
      )}
    </div>
  );
}

/**
 * The fieldset with its label tells a screen reader what the chips inside choose between.
 */
function Chips({ label, children }: { label: string; children: ReactNode }) {
  return (
    <fieldset aria-label={label} className="pj-chips">
      {children}
    </fieldset>
  );
}
