/*
 * Shows the help sections with a list of contents, a search and a few tools. The query decides
 * which sections are shown. Presses in the contents, Enter in the search and links from elsewhere
 * all become a request, which a layout effect carries out once the matching sections are on the
 * page: it scrolls, marks the section and drops the request. Otherwise the marked section follows
 * the scrolling.
 */
import {
  type KeyboardEvent,
  useCallback,
  useEffect,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from 'react';
import type { SectionPageProps } from '../../control/sectionPages.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Empty } from '../../core/ui/Empty.tsx';
import { rankSearchResults } from '../../core/ui/fuzzySearch.ts';
import { SearchField } from '../../core/ui/SearchField.tsx';
import type { PageFocus } from '../../core/windows/controlNavigation.ts';
import { trackHelp } from '../../core/windows/trackUsage.ts';
import { findFirstSearchMatch, useSearchHighlight } from '../../logic/searchHighlight.ts';
import { FeedbackButton } from '../feedback/FeedbackButton.tsx';
import './helpTexts.ts';
import './help.css';
import { helpSearchTexts } from './searchText.ts';
import { type HelpSection, helpSections } from './sections/helpSections.tsx';
import { useAppVersion } from './useAppVersion.ts';
import { useSectionInView } from './useSectionInView.ts';

/** Requests from elsewhere that were shown: coming back to the help doesn't show them again. */
const shownFocus = new WeakSet<PageFocus>();

/** Everything that the help says on one page, with its contents and a search beside it. */
export function HelpView({ embedded = false, sectionFocus }: SectionPageProps) {
  const t = useTranslate();
  const version = useAppVersion();
  // Kept until the language changes: the search texts are remembered by section object, so new
  // objects would have to be read through again.
  const sections = useMemo(() => helpSections(t), [t]);
  const [query, setQuery] = useState('');
  const shown = useMemo(() => found(sections, query), [sections, query]);
  const [activeId, setActive] = useState(sections[0]?.id);
  /** A new record for each request; without an id the best match is shown. */
  const [request, setRequest] = useState<{ readonly id: string | null } | null>(null);
  const page = useRef<HTMLDivElement>(null);
  const main = useRef<HTMLElement>(null);
  const isSearching = query.trim() !== '';
  useSearchHighlight('qor-help', page, query, '.help-nav-link, .help-section', shown);
  /** A section that was asked for stays marked until the reader moves on by himself: the last ones never reach the top. */
  const isAskedFor = useRef(false);
  const moveOn = () => {
    isAskedFor.current = false;
  };
  // Reads the ref and not a state, so it can stay the same function while a smooth scroll passes
  // other sections.
  const onSection = useCallback((id: string) => {
    if (!isAskedFor.current) setActive(id);
  }, []);
  // Nothing is followed during a search, when the sections shown are only the matches.
  useSectionInView(main, isSearching ? null : sections, onSection);
  useSearchKey(page);

  useEffect(() => {
    // Remembered by object and not by content: a new record that names the same section is shown
    // again.
    if (!sectionFocus || shownFocus.has(sectionFocus)) return;
    shownFocus.add(sectionFocus);
    // Set together with the request, so that the layout effect sees the sections that fit the new
    // query. Without a row, an old search is cleared.
    setQuery(sectionFocus.row ?? '');
    setRequest({ id: sectionFocus.section });
  }, [sectionFocus]);
  // Runs when the sections of this render are in the document; before that there might be no
  // element to scroll to.
  useLayoutEffect(() => {
    if (!request) return;
    // The section asked for may not be among the matches; then the first one serves, as it does
    // for a null id. With no matches nothing scrolls, but the request is still dropped.
    const id = (shown.find((section) => section.id === request.id) ?? shown[0])?.id;
    const element = id === undefined ? null : elementOf(main.current, id);
    const match = findFirstSearchMatch(element, query);
    // Centres the found words, as a long section could otherwise begin on screen with its match
    // far below.
    if (match) match.scrollIntoView({ behavior: 'smooth', block: 'center' });
    else element?.scrollIntoView({ behavior: 'smooth', block: 'start' });
    if (id !== undefined) {
      // Holds the mark against the sections that the scroll passes, until a wheel, pointer or key
      // event in the article releases it.
      isAskedFor.current = true;
      setActive(id);
    }
    // Without this, each later change of the query would scroll again.
    setRequest(null);
  }, [request, shown, query]);

  // Attached for the capture phase around the search field, so it runs before the field's own key
  // handlers.
  const onKey = (event: KeyboardEvent) => {
    if (event.key === 'Escape') {
      setQuery('');
      // Gives the focus back to the page, where "/" works again.
      (event.target as HTMLElement).blur();
    } else if (event.key === 'Enter' && isSearching) {
      event.preventDefault();
      setRequest({ id: null });
    }
  };
  const press = ({ id }: HelpSection) => {
    setRequest({ id });
    // Only presses in the full contents are counted, not those among search results.
    if (!isSearching) trackHelp(id);
  };
  const { startTour } = getBridge();
  return (
    <div ref={page} className="help">
      <header className="help-head">
        {!embedded && (
          <h1>
            <span className="help-mark">
              QOR <b>BROADCAST</b>
            </span>{' '}
            {t('control.help.title')}
          </h1>
        )}
        <span className="ui-soft">{t('control.help.subtitle', { version })}</span>
        <span className="help-tools">
          <FeedbackButton className="help-btn help-feedback-btn" />
          {startTour && (
            <Button
              icon="route"
              title={t('control.help.startTourTitle')}
              onClick={() => void startTour('hub').catch(() => {})}
            >
              {t('control.help.startTour')}
            </Button>
          )}
        </span>
      </header>
      <nav className="help-nav" aria-label={t('control.help.contents')}>
        <div className="help-search" onKeyDownCapture={onKey}>
          <SearchField wide label={t('control.help.search.placeholder')} value={query} onChange={setQuery} />
        </div>
        {shown.length === 0 && <p className="help-none">{t('control.help.search.noMatches')}</p>}
        {shown.map((section) => {
          const isOn = !isSearching && section.id === activeId;
          return (
            <button
              key={section.id}
              type="button"
              className={`help-nav-link ${isOn ? 'on' : ''}`}
              aria-current={isOn || undefined}
              onClick={() => press(section)}
            >
              {section.title}
            </button>
          );
        })}
      </nav>
      <article ref={main} onWheel={moveOn} onPointerDown={moveOn} onKeyDown={moveOn} className="help-main">
        {shown.length === 0 && <NothingFound query={query} onClear={() => setQuery('')} />}
        {shown.map(({ id, title, body }) => (
          <section key={id} id={id} className="help-section">
            <h2>{title}</h2>
            {body}
          </section>
        ))}
        <footer>{t('control.help.footer', { version })}</footer>
      </article>
    </div>
  );
}

function NothingFound({ query, onClear }: { query: string; onClear: () => void }) {
  const t = useTranslate();
  // Split at the placeholder so that the query can stand in bold between the halves, wherever a
  // language puts it.
  const [before, after] = t('control.help.search.nothingMatches').split('{query}');
  return (
    <Empty
      icon="search"
      fact={t('control.help.search.noMatches')}
      action={<Button onClick={onClear}>{t('control.help.search.clear')}</Button>}
    >
      {before}
      <b>{query.trim()}</b>
      {after}
    </Empty>
  );
}

/**
 * A blank query gives back the same array in the order of the contents; any other gives the
 * matches in the order of their rank.
 */
function found(sections: readonly HelpSection[], query: string): readonly HelpSection[] {
  if (query.trim() === '') return sections;
  return rankSearchResults(sections, query, helpSearchTexts).map(({ item }) => item);
}

function elementOf(page: Element | null, id: string): Element | null {
  return page?.querySelector(`#${CSS.escape(id)}`) ?? null;
}

/** "/" leads to the search, but for who is typing. */
function useSearchKey(page: { readonly current: Element | null }): void {
  useEffect(() => {
    const onKey = (event: globalThis.KeyboardEvent) => {
      if (event.key !== '/' || document.activeElement?.matches('input, textarea')) return;
      // Otherwise the slash would be typed into the field that has just received the focus.
      event.preventDefault();
      page.current?.querySelector<HTMLElement>('.help-search input')?.focus();
    };
    addEventListener('keydown', onKey);
    return () => removeEventListener('keydown', onKey);
  }, [page]);
}
