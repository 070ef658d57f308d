/*
 * Shows the operator's own drafts and the templates as two sections of cards, both narrowed by one
 * search field. Drafts come from the designs store, which is reloaded when the page is mounted;
 * templates are imported on demand and built in the current language. Both are turned into the
 * same Card, so that one list can draw them, and a press hands the card's intent to goTo. When the
 * server can't be reached, a notice with a retry stands above whatever cards there are.
 */
import { useEffect, useState } from 'react';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { addTexts } from '../../core/texts/translate.ts';
import { useLanguage, useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Empty, Loading } from '../../core/ui/Empty.tsx';
import { rankSearchResults } from '../../core/ui/fuzzySearch.ts';
import { Icon } from '../../core/ui/Icon.tsx';
import { SearchField } from '../../core/ui/SearchField.tsx';
import { serverReachable } from '../api/studioAccess.ts';
import { designs, reloadDesigns } from '../graphic/designs.ts';
import { GraphicThumbnail } from '../preview/GraphicThumbnail.tsx';
import { type EditorIntent, goTo } from '../state/intent.ts';
import { useStore } from '../state/store.ts';
import './hubTexts.ts';
import './home.css';

interface Card {
  readonly id: string;
  readonly name: string;
  readonly about?: string;
  readonly graphic: GraphicDoc;
  /**
   * Handed to goTo as it is: a draft is named by its docId, a template by a start of kind
   * "template".
   */
  readonly opens: EditorIntent;
}

/** What the operator has made, and what he can begin from. */
export function Home({ query }: { query: string }) {
  const t = useTranslate();
  // The query is only the first value of the field. A later one is taken up only if the page is
  // mounted anew.
  const [search, setSearch] = useState(query);
  const templates = useTemplates();
  const own = useStore(designs, ({ drafts }) => drafts);
  const isReachable = useStore(serverReachable, (reachable) => reachable);
  // The void keeps the promise from being returned, since React takes what an effect returns for
  // its cleanup.
  useEffect(() => void reloadDesigns(), []);
  // Newest first, compared as text. A draft without updatedAt counts as '' and so comes last.
  // toSorted makes a copy, which leaves the array in the store in its own order.
  const ownCards = own
    .toSorted((a, b) => (b.updatedAt ?? '').localeCompare(a.updatedAt ?? ''))
    .map(
      (graphic): Card => ({
        id: graphic.id,
        name: graphic.name,
        graphic,
        opens: { kind: 'graphic', design: null, docId: graphic.id },
      }),
    );
  return (
    <div className="ed-home" data-region>
      <h1>{t('control.studio.home.title')}</h1>
      <SearchField label={t('control.studio.home.search.aria')} value={search} onChange={setSearch} wide />
      {!isReachable && (
        <Empty
          isError
          fact={t('control.studio.home.unreachable')}
          action={<Button onClick={() => void reloadDesigns()}>{t('control.studio.save.retry')}</Button>}
        >
          {t('control.studio.home.unreachableHint')}
        </Empty>
      )}
      <LookKey />
      <Cards title={t('control.studio.home.recent')} cards={found(ownCards, search)} />
      {templates ? (
        <Cards title={t('control.studio.home.templates')} cards={found(templates, search)} />
      ) : (
        <Loading />
      )}
    </div>
  );
}

/** Leads to what all graphics share. */
function LookKey() {
  const t = useTranslate();
  return (
    <button type="button" className="ed-look" onClick={() => void goTo({ editor: { kind: 'broadcast' } })}>
      <Icon name="palette" size={20} />
      <b>{t('control.studio.home.look')}</b>
      <span className="ui-cut">{t('control.studio.home.lookHint')}</span>
      <Icon name="chevron-right" />
    </button>
  );
}

function found(cards: readonly Card[], search: string): readonly Card[] {
  // Without a search the cards keep the order they came in; with one, the ranking decides and the
  // order by date no longer holds. A card's description is given the weight 0.5.
  if (search.trim() === '') return cards;
  return rankSearchResults(cards, search, ({ name, about }) => [name, { text: about, weight: 0.5 }]).map(
    ({ item }) => item,
  );
}

function Cards({ title, cards }: { title: string; cards: readonly Card[] }) {
  // The heading goes too when there are no cards or the search finds none in this section.
  if (cards.length === 0) return null;
  return (
    <section aria-label={title}>
      <h2>{title}</h2>
      <ul className="ed-cards">
        {cards.map(({ id, name, about, graphic, opens }) => (
          <li key={id}>
            <button type="button" className="ed-card" onClick={() => void goTo({ editor: opens })}>
              <span className="ed-card-picture">
                <GraphicThumbnail graphic={graphic} label="" />
              </span>
              <b className="ui-cut">{name}</b>
              {about && <small>{about}</small>}
            </button>
          </li>
        ))}
      </ul>
    </section>
  );
}

/** Null until the library is here: it is large. */
function useTemplates(): readonly Card[] | null {
  const language = useLanguage();
  const [templates, setTemplates] = useState<readonly Card[] | null>(null);
  // Runs again when the language changes. The state isn't emptied in between, so the cards in the
  // former language stay until the new ones are built.
  useEffect(() => {
    let isGone = false;
    void Promise.all([
      import('#common/templates/registry.ts'),
      import('#common/templates/templateTexts.ts'),
    ]).then(([{ createOverlayFromTemplate, templateRegistry }, { templateTexts }]) => {
      // The imports can't be called off. If the language has changed or the page has gone
      // meanwhile, this result is dropped, or it could overwrite the cards of the newer language.
      if (isGone) return;
      const texts = templateTexts(language);
      addTexts(templateTexts('en'));
      setTemplates(
        templateRegistry.map((entry): Card => {
          // A template without a text for its label is listed under its id. The same name goes
          // into the graphic made for the thumbnail.
          const name = texts[entry.labelKey] ?? entry.id;
          return {
            id: entry.id,
            name,
            about: texts[entry.descKey],
            graphic: createOverlayFromTemplate(entry, name, language),
            opens: { kind: 'graphic', design: null, start: { kind: 'template', id: entry.id } },
          };
        }),
      );
    });
    return () => {
      isGone = true;
    };
  }, [language]);
  return templates;
}
