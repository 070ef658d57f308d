// The columns that the tower shows, and how wide they and the whole tower are.
import { useCallback, useMemo } from 'react';
import { type TowerColumnKey, towerDefaultColumns } from '#common/domain/columns/surfaces.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { LayoutBox } from '#common/domain/scene/layout.ts';
import { drawnTowerWidth, POPOUT_PX } from '#common/domain/scene/towerWidth.ts';
import { towerColumns } from '#common/domain/themes/lookup.ts';
import { useNamesakes } from '../../../core/drivers/useNamesakes.ts';
import { useLongestOverlayName } from '../../../core/drivers/useOverlayName.ts';
import { useHideClass } from '../../../core/frame/useHideClass.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useOverlayThemeId } from '../../../core/theme/useOverlayThemeId.ts';
import { columnsOfSession } from '../../../logic/tower/columnsOfSession.ts';
import { nameColumnWidth } from '../../../logic/tower/nameColumnWidth.ts';
import { useColumnIsTold } from '../../../logic/tower/useColumnIsTold.ts';
import { useListNames, useWidestName } from '../../kit/listNames.ts';
import { nameForms } from '../../kit/nameForms.ts';
import { useListLettering, useNameRuler, useReadableName } from '../../kit/useNameInRoom.ts';
import { towerColumnsCustomised } from './columns.tsx';
import { type GridSkin, towerGridTemplate } from './columnTracks.ts';
import { FASTEST_SIGN_PX } from './lookConstants.ts';
import type { TowerRowProps } from './TowerRow.tsx';
import { useQualifyingSectors } from './useQualifyingSectors.ts';
import type { TowerField } from './useTowerField.ts';
import type { TowerRowsLook } from './useTowerRows.ts';

export interface TowerLayout {
  /** What each row needs to know of it. */
  cells: Pick<TowerRowProps, 'columns' | 'tracks' | 'name' | 'nameRoom' | 'longest' | 'lettering' | 'wide'>;
  columns: readonly TowerColumnKey[];
  /** CSS grid tracks. */
  tracks: string;
  /** Px at design size. */
  width: number;
}

/** A name has at least this room, px; the tower gets wider for it. */
const MIN_NAME_PX = 150;
/** And so much where the tower stays within its place on the screen. */
const GOOD_NAME_PX = 187;
const HOME_PX = 470;
const NAME_PADDING_PX = 9;
/**
 * Cars that are home have their gaps in thousandths. Seconds with these take as much room as minutes with so many decimals,
 * which is kept from the start: at the flag names would get narrower.
 */
const FINISH_DECIMALS = 2;
const noBox: LayoutBox = {};

/** `ownColumns`: the look's own, until the operator picks some. */
export function useTowerLayout(
  view: TowerField,
  { tower, name, sectorCount, timeDecimals, gapIntDecimals }: TowerRowsLook,
  ownColumns?: readonly TowerColumnKey[],
  skin: GridSkin | null = null,
): TowerLayout {
  const themeId = useOverlayThemeId('leaderboard');
  const box = useSceneValue((config) => config.layout.leaderboard) ?? noBox;
  // Where all rows are of one class, or stand under its name, the rows don't repeat it.
  const hidesClass = useHideClass() || view.rows.grouped || !view.isMulticlass;
  const chosen = towerColumnsCustomised(tower.columns)
    ? tower.columns
    : columnsOfSession(ownColumns ?? towerColumns(themeId) ?? towerDefaultColumns, view.isNonRace);
  const isTold = useColumnIsTold();
  const addsSectors = useQualifyingSectors(view.kind) && !chosen.includes('sectors');
  // The same list while nothing changes, so that rows aren't drawn for nothing.
  const columns = useMemo(() => {
    const shown = chosen.filter((key) => key !== 'class' || !hidesClass);
    return (addsSectors ? [...shown, 'sectors' as const] : shown).filter(isTold);
  }, [chosen, hidesClass, addsSectors, isTold]);
  const longestName = useLongestOverlayName('leaderboard');
  const fittedPx = tower.fitNames ? nameColumnWidth(view.field, longestName, tower.fitTeamNames) : null;
  const tracks = towerGridTemplate(columns, {
    sizes: tower.columnWidths,
    // The name takes what the tower leaves it, so that rows also end within the themes that put room around them.
    nameW: null,
    sectorCount,
    timeDecimals,
    gapDecimals: Math.max(gapIntDecimals, FINISH_DECIMALS),
    skin,
  });

  const othersPx = pixelsOf(tracks);
  const widthPx = drawnTowerWidth(themeId, tower.roadStyle, box);
  const atLeastPx = Math.max(MIN_NAME_PX, Math.min(GOOD_NAME_PX, HOME_PX - othersPx));
  // Fitted to its names it gets no wider: the status strip begins beside what pops out of the theme's own width.
  const mostFittedPx = drawnTowerWidth(themeId, 'card', noBox) + POPOUT_PX;
  const mostPx = Math.max(atLeastPx, mostFittedPx - othersPx);
  const namePx = fittedPx === null ? Math.max(atLeastPx, widthPx - othersPx) : Math.min(fittedPx, mostPx);
  const nameRoom = namePx - NAME_PADDING_PX - (skin?.besideName ?? 0);
  const formOf = useListNames('tower', view.field, name, { themeId, room: nameRoom });
  const readable = useReadableName(themeId);
  const nameInRoom = useCallback(
    (car: StandingsCar, takenPx = 0) => readable(formOf(car, takenPx), nameRoom - takenPx),
    [readable, formOf, nameRoom],
  );
  const wide = useNameRuler(themeId);
  const letters = useMemo(
    () => view.field.map((car) => wide(nameInRoom(car))),
    [view.field, nameInRoom, wide],
  );
  // Whoever has the fastest lap, the names stay as they are.
  const lettering = useListLettering(themeId, letters, nameRoom - FASTEST_SIGN_PX);
  const hasNamesake = useNamesakes();
  /** Beside a flag a name rather gets shorter than it stands alone in the narrow font. */
  const nameInRow = useCallback(
    (car: StandingsCar, takenPx = 0) => {
      const shown = nameInRoom(car, takenPx);
      const isInFontOfAll = (text: string) =>
        lettering(wide(text), nameRoom - takenPx) === lettering(1, nameRoom);
      const whole = car.driverName.trim();
      if (isInFontOfAll(shown) || name(car) !== whole) return shown;
      return nameForms(whole, hasNamesake(whole)).find(isInFontOfAll) ?? shown;
    },
    [nameInRoom, lettering, wide, nameRoom, name, hasNamesake],
  );
  const place = { themeId, room: nameRoom };
  const longest = useWidestName(view.field, nameInRoom, place, lettering(1, nameRoom));
  const cells = {
    columns,
    tracks,
    name: nameInRow,
    nameRoom,
    longest,
    lettering,
    wide,
  };
  return { cells, columns, tracks, width: othersPx + namePx };
}

/** Of all tracks that have a width of their own. */
function pixelsOf(tracks: string): number {
  return tracks
    .split(' ')
    .reduce((sum, track) => sum + (/^[\d.]+px$/.test(track) ? Number.parseFloat(track) : 0), 0);
}
