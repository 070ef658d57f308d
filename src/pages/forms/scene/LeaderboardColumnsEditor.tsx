/*
 * Edits the columns of the leaderboard tower: order, presence and width. Two stored values are
 * behind it, the list of columns and the widths by column, and they are changed independently. As
 * long as the stored list equals the default, the columns of the current look are shown in its
 * place. The first move, removal or addition stores the complete list as shown, which then holds
 * for whatever look is chosen.
 */
import equal from 'fast-deep-equal';
import { columnOn } from '#common/domain/columns/registry.ts';
import {
  columnSizeFactors,
  type TowerColumnKey,
  towerCoreKeys,
  towerDefaultColumns,
  towerKeys,
} from '#common/domain/columns/surfaces.ts';
import { towerColumns } from '#common/domain/themes/lookup.ts';
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { useOverlayThemeId } from '../../core/theme/useOverlayThemeId.ts';
import { MenuButton } from '../../core/ui/Menu.tsx';
import { OrderList } from '../../core/ui/OrderList.tsx';
import { Segments } from '../../core/ui/Segments.tsx';
import './sceneFormTexts.ts';

/**
 * `Object.keys` gives plain strings, hence the cast. The order of the sizes in `columnSizeFactors`
 * is also that of the buttons.
 */
const sizes = Object.keys(columnSizeFactors) as (keyof typeof columnSizeFactors)[];
const sizeChoices = sizes.map((value) => ({ value, label: value.toUpperCase() }));

/** Which columns the tower has, in which order and how wide. The look's own stand here until the first change. */
export function LeaderboardColumnsEditor() {
  const t = useTranslate();
  const { setters } = useSceneControls();
  const themeId = useOverlayThemeId('leaderboard');
  const stored = useSceneValue((config) => config.leaderboard.columns);
  const widths = useSceneValue((config) => config.leaderboard.columnWidths);
  // Compared by content, as no mark tells whether the list was ever changed. A list put back into
  // exactly the default order therefore counts as untouched, and the look's columns return.
  const isOwn = !equal(stored, towerDefaultColumns);
  // A look without columns of its own gets the default ones.
  const columns = isOwn ? stored : (towerColumns(themeId) ?? towerDefaultColumns);
  // Measured against the columns shown, not the stored ones, so a column that the look brings
  // along isn't offered a second time.
  const missing = towerKeys.filter((key) => !columns.includes(key));

  // A key that the registry doesn't know is shown as it is.
  const nameOf = (key: TowerColumnKey) => {
    const column = columnOn('tower', key);
    return column ? t(column.labelKey) : key;
  };
  // Takes the whole list, never a single change. Widths aren't touched, so a column that is
  // removed and added again finds its old one.
  const set = (next: readonly TowerColumnKey[]) => setters.setLeaderboard({ columns: next });
  return (
    <div className="form-block">
      <span>{t('control.settings.scene.columns.label')}</span>
      <OrderList
        label={t('control.settings.scene.columns.label')}
        items={columns}
        keyOf={(key) => key}
        nameOf={nameOf}
        upLabel={t('control.settings.scene.columns.moveUp')}
        downLabel={t('control.settings.scene.columns.moveDown')}
        onMove={set}
        onRemove={(removed) => set(columns.filter((key) => key !== removed))}
        isKept={(key) => towerCoreKeys.includes(key)}
      >
        {(key) =>
          key === 'name' || key === 'sectors' ? (
            <small className="form-note">
              {t(`control.settings.scene.columns.${key === 'name' ? 'flex' : 'fixed'}`)}
            </small>
          ) : (
            <Segments
              size="s"
              label={t('control.settings.scene.columns.widthAria', { label: nameOf(key) })}
              value={widths[key] ?? 'm'}
              choices={sizeChoices}
              onChange={(width) => {
                // The usual width isn't stored: written out, it would wait as a change.
                if (width !== (widths[key] ?? 'm'))
                  setters.setLeaderboard({ columnWidths: { [key]: width } });
              }}
            />
          )
        }
      </OrderList>
      {missing.length > 0 && (
        <div>
          <MenuButton
            icon="plus"
            label={t('control.settings.scene.columns.addAria')}
            items={missing.map((key) => ({ label: nameOf(key), onSelect: () => set([...columns, key]) }))}
          >
            {t('control.settings.scene.columns.add')}
          </MenuButton>
        </div>
      )}
      <p className="form-note">{t('control.settings.scene.columns.widthHint')}</p>
    </div>
  );
}
