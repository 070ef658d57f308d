import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Empty } from '../../core/ui/Empty.tsx';
import { findDesignType } from '../state/designTypes.ts';
import { browseTemplates, type GalleryQuery } from './browse.ts';

interface Props {
  query: GalleryQuery;
  isFiltered: boolean;
  onClearSearch: () => void;
  onClearDesignType?: (search: string) => void;
}

/** Says so, and the way on: other kinds may have what is searched. */
export function NothingFound({ query, isFiltered, onClearSearch, onClearDesignType }: Props) {
  const t = useTranslate();
  const isSearched = query.search.trim() !== '';
  const elsewhere =
    isSearched && query.type && onClearDesignType
      ? browseTemplates({ ...query, type: null, purpose: 'all', pack: null }).total
      : 0;
  if (!isFiltered) return null;
  if (elsewhere > 0) {
    const type = t(findDesignType(query.type)?.labelKey ?? '');
    return (
      <Empty
        icon="search"
        fact={t('control.studio.gallery.searchElsewhere', { type, n: elsewhere })}
        action={
          <Button onClick={() => onClearDesignType?.(query.search)}>
            {t('control.studio.gallery.searchElsewhereAction', { n: elsewhere })}
          </Button>
        }
      />
    );
  }
  return (
    <Empty
      icon="search"
      fact={t('control.builder.gallery.searchNone')}
      action={isSearched && <Button onClick={onClearSearch}>{t('control.panelState.clearSearch')}</Button>}
    />
  );
}
