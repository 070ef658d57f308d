import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { SearchField } from '../../core/ui/SearchField.tsx';
import { Select } from '../../core/ui/Select.tsx';
import { completeTourStep } from '../../core/windows/tourSteps.ts';
import { BOARD_FILTERS, BOARD_SORTS, BOARD_TAGS } from './boardRows.ts';
import type { useBoardView } from './useBoardView.ts';
import './boardTexts.ts';

interface Props {
  view: ReturnType<typeof useBoardView>;
  query: string;
  onQuery: (query: string) => void;
  moving: boolean;
  onDone: () => void;
  /** Opens the menu of the board, which also comes by a right click. */
  onMenu: (anchor: Element) => void;
}

/** Finds graphics on the board, and sets which ones it shows. */
export function BoardBar({ view, query, onQuery, moving, onDone, onMenu }: Props) {
  const t = useTranslate();
  if (moving) {
    return (
      <div className="ui-bar ob-bar">
        <span className="ob-hint ui-grow">{t('control.ob.moveHint')}</span>
        <Button kind="primary" onClick={onDone}>
          {t('control.ob.done')}
        </Button>
      </div>
    );
  }
  const tags: readonly string[] = BOARD_TAGS;
  return (
    <div className="ui-bar ob-bar">
      <SearchField className="ob-search" label={t('control.ob.search.ph')} value={query} onChange={onQuery} />
      <Select
        className="ob-pick ob-pick--filter"
        label={t('control.ob.filter.aria')}
        value={view.filter}
        options={BOARD_FILTERS.map((value) =>
          tags.includes(value)
            ? { value, label: t(`control.ob.tag.${value}`), group: t('control.ob.filter.discipline') }
            : { value, label: t(`control.ob.filter.${value}`) },
        )}
        onChange={view.setFilter}
      />
      <Select
        className="ob-pick ob-pick--sort"
        label={t('control.ob.sort.aria')}
        value={view.sort}
        options={BOARD_SORTS.map((value) => ({ value, label: t(`control.ob.sort.${value}`) }))}
        onChange={view.setSort}
      />
      <span className="ob-hint ui-hint ui-grow">{t('control.ob.hint')}</span>
      <Button
        kind="quiet"
        icon="eye-off"
        on={view.compact}
        className="ob-hide-off"
        title={t('control.ob.hideOff.title')}
        aria-label={t('control.ob.hideOff')}
        data-tour="ob-hide-off"
        onClick={() => {
          view.setCompact(!view.compact);
          completeTourStep('overlays-hideoff');
        }}
      >
        <span className="ui-word">{t('control.ob.hideOff')}</span>
      </Button>
      <Button
        kind="quiet"
        icon="dots"
        label={t('control.ob.menu.open')}
        aria-haspopup="menu"
        onClick={({ currentTarget }) => onMenu(currentTarget)}
      />
    </div>
  );
}
