/*
 * Shows what a search on the home page finds, in three groups: the operator's own designs, kinds
 * to begin, and built-in graphics to restyle. The designs come ranked from the caller, while the
 * other two groups are worked out here on each render and stay empty for a read-only operator. Two
 * buttons below lead to the templates with the same words, or clear the search.
 */
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Badge } from '../../../core/ui/Badge.tsx';
import { Button } from '../../../core/ui/Button.tsx';
import { rankSearchResults } from '../../../core/ui/fuzzySearch.ts';
import { Icon } from '../../../core/ui/Icon.tsx';
import { useReadOnly } from '../../graphic/ReadOnly.tsx';
import { designTypes, wordsOfKind } from '../../state/designTypes.ts';
import { DesignCards } from '../cards/DesignCards.tsx';
import type { HubDesign } from '../designs/designList.ts';
import type { HubDesigns } from '../designs/useHubDesigns.ts';
import { restyleOverlay } from '../looks/enterLook.ts';
import { DesignTypeRow } from './DesignTypeRow.tsx';
import { searchBuiltins } from './searchBuiltins.ts';

/**
 * Home draws this only for a trimmed query that isn't empty, and makes `found` from that same
 * text, so the two must be passed together.
 */
interface Props {
  query: string;
  loaded: HubDesigns;
  /** The operator's own that answer it. */
  found: readonly HubDesign[];
  onOpenType: (id: string, key: Element) => void;
  onTemplates: () => void;
  onClear: () => void;
}

/** What answers the search: the operator's own, of which Enter opens the first; kinds, and graphics of the look. */
export function HomeSearch({ query, loaded, found, onOpenType, onTemplates, onClear }: Props) {
  const t = useTranslate();
  const isReadOnly = useReadOnly();
  const config = useSceneValue((scene) => scene);
  // Who may only operate begins nothing.
  const offered = isReadOnly ? [] : designTypes;
  // A kind can be found by its words or by its hint. The hint weighs half, so that a kind named
  // like the query can stand above one whose hint merely mentions it.
  const types = rankSearchResults(offered, query, ({ id, hintKey }) => [
    wordsOfKind(t, id),
    { text: t(hintKey), weight: 0.5 },
  ]).map(({ item }) => item);
  const builtins = isReadOnly ? [] : searchBuiltins(query, t, config);
  // All three groups count, so the line that nothing was found can't stand beside a result. For a
  // read-only operator this comes down to `found` alone.
  const isNothing = types.length + builtins.length + found.length === 0;
  // The focus stays in the field while results change, so aria-live lets a screen reader tell of
  // them. The templates button is the primary one only without a design found, which is also when
  // Enter leads there.
  return (
    <section
      className="hub-results"
      aria-live="polite"
      aria-label={t('control.studio.home.search.results', { q: query })}
    >
      <DesignCards loaded={loaded} designs={found} />
      {types.length > 0 && <DesignTypeRow types={types} onOpen={onOpenType} />}
      {builtins.length > 0 && (
        <div className="hub-builtins">
          <h2>{t('control.studio.home.search.builtins')}</h2>
          {builtins.map(({ key, label, isOn }) => (
            <button key={key} type="button" className="ui-row" onClick={() => void restyleOverlay(key)}>
              <Icon name="device-desktop" />
              <span className="ui-row-text">{label}</span>
              {isOn && <Badge>{t('control.studio.home.search.onStream')}</Badge>}
            </button>
          ))}
        </div>
      )}
      {isNothing && <p>{t('control.studio.home.search.none', { q: query })}</p>}
      <div className="hub-keys">
        <Button kind={found.length > 0 ? undefined : 'primary'} onClick={onTemplates}>
          {t('control.studio.home.search.templates', { q: query })}
        </Button>
        <Button kind="quiet" onClick={onClear}>
          {t('control.studio.home.search.clear')}
        </Button>
      </div>
    </section>
  );
}
