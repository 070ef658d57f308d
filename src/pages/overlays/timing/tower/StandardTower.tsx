import './tower.css';
import { useOverlayThemeId } from '../../../core/theme/useOverlayThemeId.ts';
import { useRaceFlag } from '../../kit/useRaceFlag.ts';
import { battleRows } from './battleRows.ts';
import { ClassHeading } from './ClassHeading.tsx';
import { PopoutColumn } from './PopoutColumn.tsx';
import { TowerHead } from './TowerHead.tsx';
import { TowerRow } from './TowerRow.tsx';
import { TowerRowList, towerItems } from './TowerRowList.tsx';
import { TowerTakeovers } from './TowerTakeovers.tsx';
import { usePopoutColumn } from './usePopoutColumn.ts';
import { useTowerField } from './useTowerField.ts';
import { useTowerHead } from './useTowerHead.ts';
import { useTowerLayout } from './useTowerLayout.ts';
import { useTowerRows } from './useTowerRows.ts';

/** The running order as most themes show it. */
export function StandardTower() {
  const themeId = useOverlayThemeId('leaderboard');
  const view = useTowerField();
  const look = useTowerRows(view);
  const head = useTowerHead(view);
  const { cells, columns, width } = useTowerLayout(view, look);
  const popout = usePopoutColumn(view, look, themeId, columns);
  const raceFlag = useRaceFlag();
  if (view.rows.cars.length === 0) return null;

  const { tower, t } = look;
  const battles = tower.battleHighlight ? battleRows(view, tower.battleThresholdSec) : null;
  return (
    <section
      className={`lb-tower ${popout.classes}`}
      style={{ width }}
      data-slot="tower"
      data-race-flag={raceFlag}
    >
      <div className="air-card">
        <TowerHead {...head} lapWord={t('overlay.progress.lapShort')} width={width} />
        <TowerRowList
          rows={view.rows}
          glideMs={tower.classSwitchGlideMs}
          drawRow={(car, key) => (
            <TowerRow
              key={key}
              rowKey={key}
              {...look.rowOf(car)}
              {...cells}
              popCols={popout.columns}
              battle={battles?.get(car.carIdx)}
            />
          )}
          drawHeader={(group) => <ClassHeading group={group} field={view.field} look={look} width={width} />}
        />
      </div>
      <PopoutColumn popout={popout} items={towerItems(view.rows)} />
      <TowerTakeovers looks={[themeId, 'standard']} />
    </section>
  );
}
