/*
 * Lays out one championship table in columns and pages, with bands, a cut row and names fitted to
 * the width they really have. The rows are cut to the current page, split into columns and turned
 * into lines; the longest column and the room then give row pitch and letter size. Names are
 * shortened to a room that starts as an estimate and is replaced by what `useNameFitting` reports
 * after layout. A change to anything that affects widths must therefore also be in `layoutKey`.
 */
import './board.css';
import { type CSSProperties, useState } from 'react';
import type { ChampionshipOverlay } from '#common/domain/scene/championshipOverlay.ts';
import { moverShown } from '#common/league/points/ranking.ts';
import type { DriverStandingsRow } from '#common/league/points/types.ts';
import { namesakesAmong } from '../../../core/drivers/useNamesakes.ts';
import { useHideFlags } from '../../../core/frame/useHideFlags.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useOverlayThemeId } from '../../../core/theme/useOverlayThemeId.ts';
import { useTheme } from '../../../core/theme/useTheme.ts';
import { championshipBands } from '../../../logic/race/championshipBubble.ts';
import { useListNames } from '../../kit/listNames.ts';
import { useCrewNames } from '../../kit/useCrewNames.ts';
import { useNumberArt } from '../../kit/useNumberArt.ts';
import { columnCount, rowSizes, splitColumns, TEAM_ROOM } from './boardLayout.ts';
import { boardLines, longestColumn } from './boardLines.ts';
import { ChampionshipRow } from './ChampionshipRow.tsx';
import { BandHeader, bandLabeller, cutWords } from './pieces.tsx';
import { useClassColours } from './useClassColours.ts';
import { TEAM_LETTERS, TEAM_SHARE, useNameFitting } from './useNameFitting.ts';
import { useSecondPages } from './useSecondPages.ts';

/**
 * The room for the whole table in px, before it is divided into columns and before the pager takes
 * its part.
 */
export interface BoardRoom {
  width: number;
  height: number;
}

type Rows = readonly DriverStandingsRow[];

interface Props {
  rows: Rows;
  /** Of the tables side by side, this one too: their rows are of one height. */
  beside: readonly Rows[];
  settings: ChampionshipOverlay;
  pointsOf: (row: DriverStandingsRow) => number;
  isProjected: boolean;
  /** Whom a row names: people's first names may be left out. */
  names: 'driver' | 'crew' | 'team';
  /** The last rank that goes through; null = none. */
  cutLine: number | null;
  isTakeover: boolean;
  /** So many columns have room. */
  mostColumns: number;
  room: BoardRoom;
}

/** Between columns. */
const GAP = { over: 0, takeover: 24 };
const PITCH = { over: 44, takeover: 64 };
/** In narrower columns a team would leave its driver no room that anybody could read. */
const LEAST_TEAM_COLUMN = 600;
/** A page number below the columns. */
const PAGER_H = 34;

/**
 * Kept outside the component, so it is the same function on each render.
 */
const driverNameOf = ({ driverName }: { driverName: string }) => driverName;

/** One table in its columns, page by page. */
export function ChampionshipBoard(props: Props) {
  const { rows, beside, settings, pointsOf, isProjected, names, cutLine, isTakeover, mostColumns, room } =
    props;
  const t = useTranslate();
  const classColour = useClassColours();
  const hidesFlags = useHideFlags();
  const themeId = useOverlayThemeId();
  const artOf = useNumberArt({ withBuiltIn: true, enabled: settings.numberArt });
  const { bubble, pageSize } = settings;

  // 45 rows with a page size of 20 make 3 pages. A page size of 0 means one page with everything,
  // and an empty table still counts as one page.
  const pages = pageSize > 0 ? Math.max(1, Math.ceil(rows.length / pageSize)) : 1;
  const page = useSecondPages(pages, settings.pageSeconds);
  const shown = pages > 1 ? rows.slice(page * pageSize, (page + 1) * pageSize) : rows;

  // Worked out from all rows and not from the page, so a driver's band doesn't depend on the page
  // shown.
  const bands = bubble.enabled
    ? championshipBands({ rows, cutLine, bubbleSize: bubble.bubbleSize, pointsOf })
    : null;
  const columnsOf = (some: Rows) =>
    splitColumns(some, Math.min(mostColumns, columnCount(some.length, settings, isTakeover)));
  const linesOf = (some: Rows) =>
    boardLines(columnsOf(some), { cutLine, bands, mode: bubble.mode, expandTop: settings.expandTop });
  const lines = linesOf(shown);
  // Only the first page of the neighbouring tables is measured. A page size of 0 has to become
  // undefined here: `slice(0, 0)` would be empty, while `slice(0, undefined)` takes all rows.
  const firstPages = beside.map((others) => linesOf(others.slice(0, pageSize || undefined)));

  const home = isTakeover ? 'takeover' : 'over';
  // The gaps come off first: 1920 px in three takeover columns is (1920 - 48) / 3 = 624 px each,
  // just enough for teams.
  const columnW = (room.width - GAP[home] * (lines.length - 1)) / lines.length;
  // Teams are gathered from all rows, so the team column keeps its width from page to page.
  // Duplicates and blank names are dropped, and an empty list means no team column at all.
  const teams =
    settings.showTeam && columnW >= LEAST_TEAM_COLUMN
      ? [...new Set(rows.map(({ team }) => team.trim()).filter(Boolean))]
      : [];
  // A single column is wider for them, not for larger letters.
  const typeW = columnW * (teams.length > 0 && lines.length === 1 ? 1 - TEAM_ROOM : 1);
  const height = room.height - (pages > 1 ? PAGER_H : 0);
  // The neighbours' lines count as well as this table's own, so tables side by side arrive at the
  // same pitch when they have the same room and settings.
  const { pitch, type } = rowSizes(
    Math.max(...[lines, ...firstPages].map(longestColumn)),
    { width: typeW, height, pitch: PITCH[home] },
    settings.density,
    settings.textScale,
  );

  // Spreading a string counts characters by code point, so a letter outside the basic plane is one
  // and not two. The 0 is for an empty list, where `Math.max` alone would give -Infinity.
  const teamLetters = Math.min(TEAM_LETTERS, Math.max(0, ...teams.map((team) => [...team].length)));
  const classes = new Set(shown.map(({ carClass }) => carClass).filter(Boolean));
  // A column is shown for all rows or for none, so that they line up. Car numbers are looked for
  // in the whole table, the others on the current page; classes need at least two different ones,
  // since a single one tells rows apart in nothing.
  const cells = {
    number: settings.showCarNumber && rows.some(({ carNumber }) => carNumber),
    flag: settings.showFlag && !hidesFlags && shown.some(({ country }) => country),
    classes: settings.showClass && classes.size > 1,
    team: teamLetters > 0,
    wins: settings.showWins && shown.some(({ wins }) => wins > 0),
    mover: settings.showMovers && isProjected && shown.some((row) => moverShown(row) !== 0),
  };
  // The column width is only the first guess, used on the first render; later values come from the
  // fitting below through `setFreeW`.
  const [freeW, setFreeW] = useState(columnW);
  const drivers = rows.map(({ displayName }) => ({ driverName: displayName, team: '' }));
  const nameRoom = Math.floor(freeW * (cells.team ? 1 - TEAM_SHARE : 1));
  // Hooks can't be called conditionally, so both naming hooks run on every render and the one not
  // needed gets an empty list.
  const crews = names === 'crew' ? rows.map(({ displayName }) => displayName) : [];
  const crewName = useCrewNames(crews, { themeId, room: nameRoom, size: type });
  const nameOf = useListNames('board', names === 'driver' ? drivers : [], driverNameOf, {
    themeId,
    room: nameRoom,
    size: type,
    hasNamesake: namesakesAmong(rows.map(({ displayName }) => displayName)),
  });
  // Team names are passed on whole; only people's names are shortened here.
  const shownName = ({ displayName }: DriverStandingsRow) => {
    if (names === 'team') return displayName;
    return names === 'crew' ? crewName(displayName) : nameOf({ driverName: displayName, team: '' });
  };
  // A font that is there already brings no news of itself.
  const { theme } = useTheme();
  // One string in place of many dependencies: it changes only when a value in it does, not when an
  // array is built anew. `freeW` is part of it, so a newly reported width leads to another fitting
  // with the names that follow from it.
  const layoutKey = JSON.stringify([
    [themeId, theme.fontOverride && theme.fontId, page, pitch, type, columnW, cells],
    shown.map((row) => [row.custId, row.team, row.displayName, pointsOf(row)]),
    freeW,
  ]);
  const root = useNameFitting(
    layoutKey,
    teams.map((team) => [...team].slice(0, TEAM_LETTERS).join('')),
    setFreeW,
  );

  // Values for the stylesheet. Without teams the letter count is undefined and the property is not
  // set; `--cho-type-no` repeats the letter size without a unit, and the class column is at least
  // two characters wide.
  const style = {
    '--cho-text': settings.textScale,
    '--cho-tm-ch': teamLetters || undefined,
    '--cho-h': `${pitch}px`,
    '--cho-type': `${type}px`,
    '--cho-type-no': type,
    '--cho-col': `${columnW}px`,
    '--cho-cls': Math.max(2, ...[...classes].map((name) => name?.length ?? 0)),
  } as CSSProperties;
  const label = bandLabeller(bubble, t);
  return (
    <div
      ref={root}
      className={`chb density-${settings.density} columns-${lines.length}`}
      data-home={home}
      style={style}
      data-slot="rowArea"
    >
      <div className="chb-columns">
        {lines.map((column, at) => (
          <ol key={at} className={isTakeover ? 'chb-rows' : 'air-rows chb-rows'} data-fit-list="">
            {column.map((line, index) => {
              if (line.kind === 'band') {
                return <BandHeader key={`${line.band}:${index}`} band={line.band} label={label(line.band)} />;
              }
              if (line.kind === 'cut') {
                return (
                  <li key={`cut:${index}`} className="air-say chb-cut" data-slot="cutRow">
                    <b>{cutWords('qualifyTop', cutLine, t)}</b>
                  </li>
                );
              }
              // The row is copied with its fitted name, so the standings themselves keep the full
              // one. The gap to the cut is taken out of the rest, as a setting decides whether it
              // is passed.
              const { row, toCut, ...state } = line;
              return (
                <ChampionshipRow
                  key={row.custId}
                  {...state}
                  row={{ ...row, displayName: shownName(row) }}
                  points={pointsOf(row)}
                  cells={cells}
                  art={artOf(row)}
                  style={classColour(row)}
                  toCut={bubble.showToCut ? toCut : undefined}
                />
              );
            })}
          </ol>
        ))}
      </div>
      {pages > 1 && (
        <p className="air-num chb-pager" data-slot="pageRange">
          {page + 1} / {pages}
        </p>
      )}
    </div>
  );
}
