import './tower.css';
import type { CSSProperties } from 'react';
import { type TowerColumnKey, towerDefaultColumns } from '../../../../common/domain/columns/surfaces.ts';
import type { StandingsCar } from '../../../../common/domain/live/payloads.ts';
import { towerColumns } from '../../../../common/domain/themes/lookup.ts';
import { useHideClass } from '../../../core/lib/useHideClass.ts';
import { useOverlayThemeId } from '../../../core/lib/useOverlayThemeId.ts';
import { useSceneValue } from '../../../core/scene/useSceneConfig.ts';
import { nameColumnWidth } from '../../../logic/tower/nameColumnWidth.ts';
import { useRaceFlag } from '../../graphics/kit/useRaceFlag.ts';
import { battleRows } from './battleRows.ts';
import type { ClassGroup } from './classGroups.ts';
import { towerColumnsCustomised } from './columns.tsx';
import { towerGridTemplate } from './columnTracks.ts';
import { PopoutColumn } from './PopoutColumn.tsx';
import { TowerHead } from './TowerHead.tsx';
import { TowerRow } from './TowerRow.tsx';
import { TowerRowList, towerItems } from './TowerRowList.tsx';
import { TowerTakeovers } from './TowerTakeovers.tsx';
import { drawnTowerWidth } from './towerWidth.ts';
import { usePopoutColumn } from './usePopoutColumn.ts';
import { useTowerField } from './useTowerField.ts';
import { useTowerHead } from './useTowerHead.ts';
import { useTowerRows } from './useTowerRows.ts';

/** A name has at least this room, px; the tower gets wider for it. */
const MIN_NAME_PX = 120;
const NAME_PADDING_PX = 9;
const noBox = {};

/** The running order as most themes show it. */
export function StandardTower() {
  const view = useTowerField();
  const look = useTowerRows(view);
  const head = useTowerHead(view);
  const themeId = useOverlayThemeId('leaderboard');
  const popout = usePopoutColumn(view, look, themeId);
  const box = useSceneValue((config) => config.layout.leaderboard) ?? noBox;
  const hidesClass = useHideClass() || view.rows.grouped || !view.isMulticlass;
  const raceFlag = useRaceFlag();
  const { tower, t, name } = look;
  const { cars } = view.rows;
  if (cars.length === 0) return null;

  const columns = shownColumns(tower.columns, themeId).filter((key) => key !== 'class' || !hidesClass);
  const tracks = towerGridTemplate(columns, {
    sizes: tower.columnWidths,
    nameW: tower.fitNames ? nameColumnWidth(view.field, name, tower.fitTeamNames) : null,
    sectorCount: look.sectorCount,
    timeDecimals: look.timeDecimals,
    gapDecimals: look.gapIntDecimals,
  });
  const { width, nameRoom } = measure(tracks, drawnTowerWidth(themeId, tower.roadStyle, box));
  const battles = tower.battleHighlight ? battleRows(view, tower.battleThresholdSec) : null;
  const popped = popout.stat && columns.some((key) => key === popout.stat) ? [popout.stat] : noColumns;

  const drawRow = (car: StandingsCar, slot: number) => (
    <TowerRow
      key={`car ${car.carIdx}`}
      {...look.rowOf(car)}
      columns={columns}
      tracks={tracks}
      popCols={popped}
      slot={slot}
      glideMs={0}
      inBattle={battles?.has(car.carIdx)}
    />
  );
  const drawHeader = ({ classId, className, classColor }: ClassGroup) => (
    <>
      <b className="air-say" style={look.classStyleOf(classColor)} data-slot="className">
        {className}
      </b>
      <span className="air-note">
        {t('overlay.leaderboard.cars', { n: view.field.filter((car) => car.classId === classId).length })}
      </span>
    </>
  );
  return (
    <section
      className={['lb-tower', popout.stat && 'has-popout', popout.exiting && 'is-popout-exiting']
        .filter(Boolean)
        .join(' ')}
      style={{ width, '--room': nameRoom, '--flash': `${tower.flashMs}ms` } as CSSProperties}
      data-slot="tower"
      data-race-flag={raceFlag}
    >
      <div className="air-card">
        <TowerHead {...head} lapWord={t('overlay.progress.lapShort')} />
        <TowerRowList rows={view.rows} drawRow={drawRow} drawHeader={drawHeader} />
      </div>
      {popout.stat && popped.length === 0 && (
        <PopoutColumn
          {...popout}
          stat={popout.stat}
          items={towerItems(view.rows)}
          followedIdx={tower.followHighlight === 'off' ? null : view.focusedIdx}
        />
      )}
      <TowerTakeovers looks={[themeId, 'standard']} />
    </section>
  );
}

const noColumns: readonly string[] = [];

/** Each theme's own, until the operator picks some. */
export function shownColumns(chosen: readonly TowerColumnKey[], themeId: string): readonly TowerColumnKey[] {
  if (towerColumnsCustomised(chosen)) return chosen;
  return towerColumns(themeId) ?? towerDefaultColumns;
}

/** The width of the tower, and what its other columns leave for the names. */
function measure(tracks: string, wanted: number): { width: number; nameRoom: number } {
  const isFitted = !tracks.includes('1fr');
  const fixed = [...tracks.matchAll(/(?:^| )([\d.]+)px/g)].reduce((sum, [, px]) => sum + Number(px), 0);
  if (isFitted) {
    return { width: fixed, nameRoom: 0 };
  }
  const name = Math.max(MIN_NAME_PX, wanted - fixed);
  return { width: fixed + name, nameRoom: name - NAME_PADDING_PX };
}
