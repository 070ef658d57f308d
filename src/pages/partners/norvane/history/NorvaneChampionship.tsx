/*
 * Shows the top of the championship as a board, called up by hand or once for a race that is
 * flagged off. The live standings are narrowed to one title, whose class is held while the board
 * is up, and then turned into the rows to draw. The board fits its head and grid columns to the
 * layout and the part switches, and the rows fill the same columns. Points and order can still
 * change while the board is shown, as the table is built anew from the standings in every render.
 */
import './norvaneBoards.css';
import { AnimatePresence, motion } from 'motion/react';
import type { CSSProperties } from 'react';
import type { NorvaneHistorySettings } from '#common/domain/scene/norvane/history.ts';
import { missedPlayoff } from '#common/league/points/ranking.ts';
import {
  type ChampionshipCardRow,
  type ChampionshipCard as ChampionshipTable,
  championshipModel,
} from '#common/race/leagueHistoryCards.ts';
import { FrameCover } from '../../../core/frame/FrameCover.tsx';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { titleTables } from '../../../overlays/graphics/championship/championshipTable.ts';
import {
  useChampionship,
  useTitle,
  withClass,
} from '../../../overlays/graphics/championship/useChampionship.ts';
import { useEntrance } from '../../../overlays/kit/entrance.ts';
import { FittedText } from '../../../overlays/kit/FittedText.tsx';
import { NvTriangle } from '../../../overlays/kit/norvane/NvIcons.tsx';
import { type HasPart, useCardParts } from '../../../overlays/kit/norvane/useCardParts.ts';
import { useNumberArt } from '../../../overlays/kit/useNumberArt.ts';
import { BoardHead, boardRoom, CAPTION_PX, PANEL_CAPTION_PX } from './BoardHead.tsx';
import { CarNumber, ListFlag, MediaPanel, NameLine, StackedName, usePictures } from './pieces.tsx';
import { atFlagSubject } from './subjects.ts';
import { useOncePerSubject } from './useCardCues.ts';
import { useCountries, useEntries } from './useEntries.ts';
import { useHistoryCard } from './useHistoryCard.ts';
import { useKept } from './useKept.ts';

/** The top of the championship. Comes by itself when a race is flagged off. */
export function NorvaneChampionship() {
  const { settings, shot, isUp } = useHistoryCard();
  const { autoAtFlag, holdSec, layout } = settings.championship;
  const { standings } = useChampionship();
  // Content is tested on the standings as a whole, because the class is chosen further down and
  // that choice needs to know whether the board is up.
  const held = useOncePerSubject(useTopic('session', atFlagSubject), {
    auto: autoAtFlag,
    holdMs: holdSec * 1000,
    hasContent: championshipModel(standings, settings) !== null,
  });
  // This has to come before the class is chosen: it decides whether there is a key to keep the
  // class under.
  const isOn = isUp(held);
  // Where each class has a title, the board has one of them for as long as it is read.
  const title = useTitle(standings);
  // The title on offer can move on to another class, so the first one is kept under a key of
  // subject and shot. A new shot makes a new key and may bring another class; while the board is
  // down the key is null.
  const carClass = useKept(isOn ? `${held} ${shot}` : null, title.carClass);
  // Only the class is kept, not its rows, which are looked up again in the current standings. If
  // that class is no longer among the tables, the title on offer takes its place.
  const shown = titleTables(standings?.drivers ?? []).find((one) => one.carClass === carClass) ?? title;
  // The model gets the standings with the name and drivers of the one title put over the
  // originals. Missing standings are passed on as they are.
  const table = championshipModel(
    standings && { ...standings, name: withClass(standings.name, shown), drivers: [...shown.rows] },
    settings,
  );
  // The key is the shot alone, so new points or a changed order update the rows in place and do
  // not replay the entrance.
  return (
    <AnimatePresence mode="wait">
      {isOn && table && <ChampionshipBoard key={shot} table={table} layout={layout} />}
    </AnimatePresence>
  );
}

type Layout = NorvaneHistorySettings['championship']['layout'];

/** More rows are lower, and hold the team beside the name, where it has room there. */
const HIGH_ROWS = 10;

function ChampionshipBoard({ table, layout }: { table: ChampionshipTable; layout: Layout }) {
  const { name, projected, rows } = table;
  const has = useCardParts('championship');
  const findEntry = useEntries();
  // With no rows there is no leader, and the id becomes 0. The picture hook still has to be called
  // then, since hooks must run in the same order in every render.
  const [leader] = rows;
  const leaderId = leader?.custId ?? 0;
  const pictures = usePictures(leaderId, findEntry(leaderId), { photo: has('photo'), car: has('car') });
  const entrance = useEntrance('board');
  // One entry for each cell of the header and of a row, in the same order and under the same
  // switches. A part added or removed here must change in both of those too, or the cells slip
  // into the wrong columns. With rank, driver and points alone the result is 52px minmax(220px,
  // 1fr) 92px.
  const tracks = [
    '52px',
    has('number') && '66px',
    'minmax(220px, 1fr)',
    has('wins') && '64px',
    '92px',
    has('gap') && '84px',
    has('movers') && '52px',
  ].filter(Boolean);
  // One element for two places: beside the column in wide, inside the head otherwise. Compact has
  // no caption, which is why boardRoom takes no caption width off for it.
  const media = (
    <MediaPanel pictures={pictures}>
      {layout !== 'compact' && leader && (
        <p className="nv-bd-caption">
          <StackedName
            name={leader.name}
            room={layout === 'wide' ? PANEL_CAPTION_PX : CAPTION_PX}
            size={layout === 'wide' ? 28 : 22}
          />
        </p>
      )}
    </MediaPanel>
  );
  // Compact is dense at any length, the other layouts from 11 rows on. In standard with both
  // pictures the title gets 880 - 128 - 36 - 212 - 88 - 176 = 240 px, and in wide 596, as the
  // pictures stand outside the head.
  return (
    <motion.section
      className="air-card nv-hc nv-bd nv-ch"
      style={{ '--tracks': tracks.join(' ') } as CSSProperties}
      data-layout={layout}
      data-dense={layout === 'compact' || rows.length > HIGH_ROWS ? '' : undefined}
      data-slot="board"
      {...entrance}
    >
      <FrameCover overlay="norvane-championship" />
      {layout === 'wide' && media}
      <div className="nv-hc-column">
        <BoardHead
          tile="STANDINGS"
          kicker={has('kicker') && (projected ? 'CHAMPIONSHIP · PROVISIONAL' : 'CHAMPIONSHIP')}
          title={name}
          room={boardRoom({ width: widths[layout], layout, pictures })}
        >
          {layout !== 'wide' && media}
        </BoardHead>
        <div className="air-solid nv-bd-body">
          <div className="nv-ch-row nv-ch-heads" data-slot="columnHeader">
            <span />
            {has('number') && <span />}
            <span>DRIVER</span>
            {has('wins') && <span className="is-value">WINS</span>}
            <span className="is-value">PTS</span>
            {has('gap') && <span className="is-value">GAP</span>}
            {has('movers') && <span />}
          </div>
          <Rows rows={rows} layout={layout} has={has} />
        </div>
      </div>
    </motion.section>
  );
}

/** Of the column, px. */
const widths = { standard: 880, wide: 760, compact: 770 } as const;
/** All columns but the driver's, px. */
const OTHER_COLUMNS = 410;
/**
 * Kept free in every row, even with the flags switched off, so the names have the same room either
 * way.
 */
const FLAG_PX = 34;

interface RowsProps {
  rows: readonly ChampionshipCardRow[];
  layout: Layout;
  has: HasPart<'championship'>;
}

function Rows({ rows, layout, has }: RowsProps) {
  const countryOf = useCountries(useEntries());
  const numberArt = useNumberArt({ enabled: has('numberArt') });
  // This gives 424 px in standard, 304 in wide and 314 in compact. Name and team line share it.
  const room = widths[layout] - OTHER_COLUMNS - FLAG_PX - 12;
  // Asked once for the whole list, so that a row without a country still tells its flag cell
  // whether other rows have one.
  const hasFlags = rows.some(({ custId }) => countryOf(custId));
  // The lead mark goes by rank and not by index, so two rows ranked 1 would both have it. Points
  // are blank for a driver who missed the playoff, while a plain 0 is printed. A gap of 12 reads
  // -12, a gap of 0 reads 0, and null leaves the cell empty.
  return (
    <ol>
      {rows.map((row, index) => (
        <li
          key={`${row.custId} ${row.name}`}
          className="nv-ch-row nv-bd-row"
          style={{ '--row': index } as CSSProperties}
          data-lead={row.rank === 1 ? '' : undefined}
          data-slot="row"
        >
          <b className="nv-ch-rank" data-slot="position">
            {row.rank}
          </b>
          {has('number') && (
            <span>
              <CarNumber carNumber={row.carNumber} art={numberArt(row)} />
            </span>
          )}
          <span className="nv-ch-who">
            <span className="nv-hc-line">
              {has('flag') && <ListFlag country={countryOf(row.custId)} isListed={hasFlags} />}
              <NameLine name={row.name} room={room} size={23} />
            </span>
            {has('team') && row.team && <FittedText text={row.team} room={room} size={16} slot="teamName" />}
          </span>
          {has('wins') && <span className="is-value">{row.wins}</span>}
          <b className="is-value nv-ch-points" data-slot="points">
            {!missedPlayoff(row, row.points) && row.points}
          </b>
          {has('gap') && (
            <span className="is-value" data-slot="gap">
              {row.gap !== null && (row.gap > 0 ? `-${row.gap}` : '0')}
            </span>
          )}
          {has('movers') && <Mover places={row.mover} />}
        </li>
      ))}
    </ol>
  );
}

/**
 * Positive places are a gain. The triangle and the tone carry the direction, so -3 is printed as
 * 3.
 */
function Mover({ places }: { places: number }) {
  // An empty cell and not null, so that the row keeps one cell for each grid column.
  if (places === 0) return <span />;
  return (
    <span className="nv-ch-mover" data-tone={places > 0 ? 'gain' : 'loss'} data-slot="movement">
      <NvTriangle up={places > 0} />
      {Math.abs(places)}
    </span>
  );
}
