/*
 * Draws the running order as one card, with the head above the rows, for whichever theme is set.
 * The room below the head limits how many rows the field is asked for, and the same room later
 * sets the pitch of the rows. Field, look, layout and popout build on each other, so their order
 * matters. The theme's id picks the popout and the takeovers, with 'standard' named second for the
 * takeovers.
 */
import './tower.css';
import type { CSSProperties } from 'react';
import { useOverlayThemeId } from '../../../core/theme/useOverlayThemeId.ts';
import { useRaceFlag } from '../../kit/useRaceFlag.ts';
import { battleRows } from './battleRows.ts';
import { ClassHeading } from './ClassHeading.tsx';
import { PopoutColumn } from './PopoutColumn.tsx';
import { pitchWithin, rowsWithin, useRowsRoom } from './rowsInPicture.ts';
import { TowerHead } from './TowerHead.tsx';
import { TowerRow } from './TowerRow.tsx';
import { TowerRowList, towerItems } from './TowerRowList.tsx';
import { TowerTakeovers } from './TowerTakeovers.tsx';
import { usePopoutColumn } from './usePopoutColumn.ts';
import { useTowerField } from './useTowerField.ts';
import { useTowerHead } from './useTowerHead.ts';
import { useTowerLayout } from './useTowerLayout.ts';
import { useTowerRows } from './useTowerRows.ts';

/** The head with its line, and the edges that some themes have. */
const HEAD_PX = 71;

/** The running order as most themes show it. */
export function StandardTower() {
  const themeId = useOverlayThemeId('leaderboard');
  const roomPx = useRowsRoom(HEAD_PX);
  const view = useTowerField(rowsWithin(roomPx));
  const look = useTowerRows(view);
  // Spread whole into TowerHead, where the subtitle is then replaced: it stays only if
  // raceInfoWhenNoStatus is on, else it is null.
  const head = useTowerHead(view);
  const { cells, columns, width } = useTowerLayout(view, look);
  const popout = usePopoutColumn(view, look, themeId, columns);
  const raceFlag = useRaceFlag();
  // Without listed cars nothing is drawn, not even the head. It must stay below the hooks, since
  // React needs the same hooks in the same order at each drawing.
  if (view.rows.cars.length === 0) return null;

  const { tower, t } = look;
  const items = towerItems(view.rows);
  // Looked up by carIdx for each row. When the highlight is off this is null, the lookup gives
  // undefined, and TowerRow draws no bracket.
  const battles = tower.battleHighlight ? battleRows(view, tower.battleThresholdSec) : null;
  return (
    <section
      className={`lb-tower ${popout.classes}`}
      style={{ width, '--pitch': `${pitchWithin(roomPx, items.length)}px` } as CSSProperties}
      data-slot="tower"
      data-race-flag={raceFlag}
    >
      <div className="air-card">
        <TowerHead
          {...head}
          subtitle={tower.raceInfoWhenNoStatus ? head.subtitle : null}
          lapWord={t('overlay.progress.lapShort')}
          width={width}
        />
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
      <PopoutColumn popout={popout} rows={view.rows} />
      <TowerTakeovers looks={[themeId, 'standard']} />
    </section>
  );
}
