/*
 * Shows a whole championship table, as a card over the picture or as a takeover of it.
 * selectChampionshipTable picks the table; its rows become one board, or one per class when the
 * split is on and more than one class exists. Widths and heights are worked out first, since each
 * ChampionshipBoard gets its room as fixed numbers. Heading, place and content are then built once
 * and put into whichever of the two frames is set. Hooks, the report on showing among them, come
 * before the return for a missing table.
 */
import './board.css';
import equal from 'fast-deep-equal';
import { AnimatePresence, motion } from 'motion/react';
import type { ReactNode } from 'react';
import type { DriverStandingsRow } from '#common/league/points/types.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { FrameCover } from '../../../core/frame/FrameCover.tsx';
import { useBoardWidth } from '../../../core/frame/useBoardWidth.ts';
import { useReportShowing } from '../../../core/frame/useReportShowing.ts';
import { useSceneClass } from '../../../core/frame/useSceneClass.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useEntrance } from '../../kit/entrance.ts';
import { FittedText } from '../../kit/FittedText.tsx';
import { TakeoverBoard } from '../../kit/TakeoverBoard.tsx';
import { useRaceFlag } from '../../kit/useRaceFlag.ts';
import { columnCount, TEAM_ROOM } from './boardLayout.ts';
import { type BoardRoom, ChampionshipBoard } from './ChampionshipBoard.tsx';
import {
  type ChampionshipTable,
  pointsShown,
  selectChampionshipTable,
  splitClasses,
} from './championshipTable.ts';
import { LeagueLockup } from './LeagueLockup.tsx';
import { ChampionshipSponsorStrip, StandingsPill, useWhere } from './pieces.tsx';
import { useChampionship } from './useChampionship.ts';
import { useClassColours } from './useClassColours.ts';

const TAKEOVER: BoardRoom = { width: 1728, height: 836 };
/** Right of the tower; one column needs less. The operator may want other widths. */
const OVER: BoardRoom = { width: 1380, height: 800 };
/**
 * Widths for a board of one column, before room for teams is added and the operator's share is
 * applied.
 */
const OVER_ONE = 720;
const TAKEOVER_ONE = 1180;
/** Sponsors below the board; the class over it. */
const FOOT_H = 48;
const CLASS_H = 44;
/**
 * Between class boards side by side; taken off the width in a takeover only.
 */
const BOARD_GAP = 24;
/** A title of more letters takes two lines in the head of the smaller board. */
const LONG_TITLE = 28;
/** More names don't stand side by side. */
const MOST_COLUMNS = 4;

/** The whole table of the championship, right of the tower or over the whole picture. */
export function ChampionshipStandings() {
  useSceneClass();
  const t = useTranslate();
  const entrance = useEntrance('board');
  // The chosen width is kept as a share of 1380, so one setting scales both forms: 1104 gives 0.8,
  // and a full takeover of 1728 becomes 1382.
  const widthShare = useBoardWidth('championship-standings') / OVER.width;
  const raceFlag = useRaceFlag();
  const where = useWhere();
  const classColour = useClassColours();
  const { standings: active, settings } = useChampionship();
  const endurance = useTopic('championship', (payload) => payload.endurance, equal);
  const hasSponsors = useSceneValue((config) => config.sponsors.images.length > 0) && settings.showSponsors;
  const table = selectChampionshipTable(settings, { standings: active, endurance });
  // Has to run before the return below, so that a table that goes away is reported as no longer
  // showing.
  useReportShowing('championship-standings', settings.takeover && table !== null);
  // An empty AnimatePresence instead of null keeps the same component mounted, so a board that
  // leaves can still play its exit.
  if (!table) return <AnimatePresence />;

  const { takeover: isTakeover } = settings;
  const { standings, kind } = table;
  const title = standings.name || t('overlay.champ.championship');
  const subtitle = subtitleOf(table, t);
  // A setting of 0 means no limit: slice with an undefined end keeps all rows.
  const most = settings.standingsRows > 0 ? settings.standingsRows : undefined;
  const rows = table.rows.slice(0, most);
  // Splits the full table, not the shortened rows, so that the limit applies to each class. With a
  // limit of 10, three classes can show 30 drivers together.
  const classes = settings.classSplit && kind === 'drivers' ? splitClasses(table.rows) : [];
  const isSplit = classes.length > 1;
  const boards = isSplit
    ? classes.map((board) => ({ ...board, rows: board.rows.slice(0, most) }))
    : [{ name: '', rows }];
  // Follows the projected flag of the table that was selected, the same one the boards get as
  // isProjected.
  const pointsOf = (row: DriverStandingsRow) => pointsShown(row, settings, standings.projected);
  // Before anybody has points nobody stands above a cut.
  const hasCut = !isSplit && kind === 'drivers' && rows.some((row) => pointsOf(row) !== 0);
  // Class boards get no cut, since the line counts places in the whole table and not in a class.
  const cutLine = hasCut ? standings.cutLine : null;
  // Boards share the four columns: two classes get 2 each, three get 1, and five would get 0
  // without the lower bound.
  const mostColumns = Math.max(1, Math.floor(MOST_COLUMNS / boards.length));

  const room = isTakeover ? TAKEOVER : OVER;
  // A pageSize of 0 puts all rows on one page. The smaller number counts, so a short table isn't
  // sized for a full page.
  const pageRows = Math.min(rows.length, settings.pageSize || rows.length);
  const isOne = !isSplit && columnCount(pageRows, settings, isTakeover) === 1;
  // Blank team names don't count: without one real name no room is set aside.
  const hasTeams = settings.showTeam && kind === 'drivers' && rows.some(({ team }) => team.trim());
  // TEAM_ROOM is a share of the final width, hence the division: at a share of 0.2, 720 would grow
  // to 900 and leave 720 for the rest.
  const one = (isTakeover ? TAKEOVER_ONE : OVER_ONE) / (hasTeams ? 1 - TEAM_ROOM : 1);
  const wanted = Math.round((isOne ? one : room.width) * widthShare);
  // A takeover can't grow beyond its 1728, whereas the smaller board takes the width the operator
  // asked for.
  const width = isTakeover ? Math.min(room.width, wanted) : wanted;
  // Two classes in a full takeover get (1728 - 24) / 2 = 852 each. With sponsors and class heads
  // 836 - 48 - 44 = 744 is left in height.
  const boardRoom = {
    width: (width - (isTakeover ? BOARD_GAP * (boards.length - 1) : 0)) / boards.length,
    height: room.height - (hasSponsors ? FOOT_H : 0) - (isSplit ? CLASS_H : 0),
  };

  const content = (
    <>
      <div className="chb-boards" data-split={isSplit ? '' : undefined}>
        {boards.map((board) => (
          <section key={board.name}>
            {isSplit && (
              <h2 className="air-head chb-class" style={classColour(board.rows[0])}>
                <span className="air-chip" data-slot="classChip">
                  {board.name}
                </span>
              </h2>
            )}
            <ChampionshipBoard
              // Another table begins with its first page.
              key={table.table}
              rows={board.rows}
              beside={isSplit ? boards.map((one) => one.rows) : []}
              settings={settings}
              pointsOf={pointsOf}
              isProjected={standings.projected}
              names={kind === 'teams' ? 'team' : table.table === 'drivers' ? 'driver' : 'crew'}
              cutLine={cutLine}
              isTakeover={isTakeover}
              mostColumns={mostColumns}
              room={boardRoom}
            />
          </section>
        ))}
      </div>
      <ChampionshipSponsorStrip settings={settings} />
    </>
  );
  const isLong = !isTakeover && title.length > LONG_TITLE;
  // A function, as the two frames need other sizes. A long title ignores titleSize and takes 16 on
  // two lines.
  const heading = (titleSize: number, titleRoom: number): ReactNode => (
    <div className="chb-title">
      <FittedText
        text={title}
        room={titleRoom}
        lines={isLong ? 2 : 1}
        size={isLong ? 16 : titleSize}
        className="air-say"
        slot="headerTitle"
      />
      <p>
        <FittedText text={subtitle} room={titleRoom * 0.6} size={isTakeover ? 28 : 17} slot="subtitle" />
        {isTakeover && <StandingsPill standings={standings} />}
      </p>
    </div>
  );
  // Narrow boards give the place less than 220: at a width of 600 it gets 166, at 720 the full
  // 220.
  const placeRoom = isTakeover ? 420 : Math.min(220, width / 2 - 134);
  const place = (
    <p className="chb-where" data-slot="track">
      <FittedText text={where.track} room={placeRoom} size={isTakeover ? 34 : 20} className="" />
      <FittedText text={where.round} room={placeRoom} size={isTakeover ? 28 : 17} className="" />
    </p>
  );

  // The two frames have different keys, so a switch between them is one board leaving and another
  // entering.
  return (
    <AnimatePresence>
      {isTakeover ? (
        <TakeoverBoard
          key="takeover"
          className="chb-takeover"
          mark={
            <>
              <LeagueLockup />
              {heading(58, 820)}
              {place}
            </>
          }
        >
          {content}
        </TakeoverBoard>
      ) : (
        <motion.section
          key="over"
          className="air-card chb-over"
          style={{ width }}
          data-race-flag={raceFlag}
          data-slot="board"
          {...entrance}
        >
          <FrameCover overlay="championship-standings" />
          <header className="air-head chb-head" data-slot="header">
            {heading(20, width / 2 - 60)}
            <StandingsPill standings={standings} />
            {place}
          </header>
          {content}
        </motion.section>
      )}
    </AnimatePresence>
  );
}

/**
 * The order matters: endurance and teams are named by their table whatever the phase is, and the
 * phase decides for drivers alone. A playoff stage without a label falls back to the general word.
 */
function subtitleOf({ table, kind, standings }: ChampionshipTable, t: Translate): string {
  if (table === 'endurance') return t('overlay.champ.table.endurance');
  if (kind === 'teams') return t('overlay.champ.table.teams');
  if (standings.phase === 'complete') return t('overlay.champ.decided');
  if (standings.phase === 'playoff') return standings.currentStageLabel || t('overlay.champ.playoffs');
  return t('overlay.champ.standings');
}
