/*
 * Shows the settings sections in their groups and narrows them while something is typed. The query
 * runs over entries built from the translated texts, the studio flag and the form labels; its
 * result decides which sections stay, which hits are printed under them and where a click or Enter
 * leads. The parent owns the current section and is told through `onOpen`, with a hit when the
 * search found one.
 */
import { useMemo, useRef, useState } from 'react';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Icon } from '../../core/ui/Icon.tsx';
import { SearchField } from '../../core/ui/SearchField.tsx';
import { useArrowKeys } from '../../core/ui/useArrowKeys.ts';
import { useNewStudioFlag } from '../../core/windows/newStudio.ts';
import { useFormLabels } from '../../forms/formLabels.ts';
import { useSearchHighlight } from '../../logic/searchHighlight.ts';
import { shownSettingsGroups } from '../sections.ts';
import { type SettingsHit, searchSettings, settingsEntries } from './searchSettings.ts';

/**
 * Limits only the printed labels. With three hits, two are shown, joined by a dot, and a click
 * still opens the first.
 */
const HITS_SHOWN = 2;

interface Props {
  current: string;
  onOpen: (section: string, hit: SettingsHit | null) => void;
}

/** The sections; a search leaves those that have what it asks for. */
export function SettingsNav({ current, onOpen }: Props) {
  const t = useTranslate();
  const list = useRef<HTMLDivElement>(null);
  const arrowKeys = useArrowKeys(list, 'column');
  const [query, setQuery] = useState('');
  const [newStudio] = useNewStudioFlag();
  const formLabels = useFormLabels(query !== '');
  // Kept apart from the search below, so that another letter in the query doesn't by itself build
  // the entries anew.
  const entries = useMemo(() => settingsEntries(t, newStudio, formLabels), [t, newStudio, formLabels]);
  const results = useMemo(() => searchSettings(entries, query), [entries, query]);
  useSearchHighlight('qor-set', list, query, '.set-nav-label, .set-nav-hit', results);

  // Without a result to filter by, `results` is null and `?? true` keeps every section. With one,
  // `has` gives a real false for a section that wasn't found, which `??` leaves alone. Groups left
  // without sections go too, so no heading stands over nothing, and an empty list means that the
  // search found nothing.
  const groups = shownSettingsGroups()
    .map((group) => ({
      ...group,
      sections: group.sections.filter(({ id }) => results?.hits.has(id) ?? true),
    }))
    .filter(({ sections }) => sections.length > 0);
  return (
    <nav className="set-nav" aria-label={t('control.settings.nav.title')}>
      <form
        className="set-nav-search"
        onSubmit={(event) => {
          // The browser would otherwise submit the form and load the page anew.
          event.preventDefault();
          // Enter goes to the best result, which needn't be in the first section listed. With no
          // result it does nothing.
          if (results?.best) onOpen(results.best.id, results.best.hit);
        }}
      >
        <SearchField label={t('control.settings.nav.search.ph')} value={query} onChange={setQuery} wide />
      </form>
      <div ref={list} {...arrowKeys}>
        {groups.map(({ labelKey, sections }) => (
          <div key={labelKey} className="set-nav-group">
            <h2>{t(labelKey)}</h2>
            {sections.map(({ id, labelKey: name, icon }) => {
              // Empty while nothing is searched: the button then has no hit line and opens its
              // section with null.
              const hits = results?.hits.get(id) ?? [];
              return (
                <button
                  key={id}
                  type="button"
                  className={`set-nav-item ${id === current ? 'on' : ''} ${hits.length > 0 ? 'has-hit' : ''}`}
                  aria-current={id === current ? 'page' : undefined}
                  onClick={() => onOpen(id, hits[0] ?? null)}
                >
                  <Icon name={icon} size={18} />
                  <span className="set-nav-label">{t(name)}</span>
                  {hits.length > 0 && (
                    <span className="set-nav-hit">
                      <Icon name="corner-down-right" size={12} />
                      <span>
                        {hits
                          .slice(0, HITS_SHOWN)
                          .map(({ label }) => label)
                          .join(' · ')}
                      </span>
                    </span>
                  )}
                </button>
              );
            })}
          </div>
        ))}
      </div>
      {groups.length === 0 && (
        <p className="set-nav-none" role="status">
          {t('control.settings.nav.search.none')}
        </p>
      )}
    </nav>
  );
}
