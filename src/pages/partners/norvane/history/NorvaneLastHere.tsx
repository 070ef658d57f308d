/*
 * Shows the league's earlier races at the current track as a board, called up by hand or once
 * before the start. The session names the track, the history gives the record for it, and a forced
 * board can fall back to another race when there is none. The first visit supplies the title, the
 * pictures and the caption, and each visit becomes a row in a grid that the part switches shape.
 * Rows and grid read the same switches and have to agree on them.
 */
import './norvaneBoards.css';
import { AnimatePresence, motion } from 'motion/react';
import type { CSSProperties } from 'react';
import type { LeagueHistory } from '#common/domain/live/payloads.ts';
import type { NorvaneHistorySettings } from '#common/domain/scene/norvane/history.ts';
import {
  historyFinishText,
  historyLapText,
  historyUsable,
  lastHereModel,
} from '#common/race/leagueHistoryCards.ts';
import type { HistoryDriver, HistoryVisit, LastHereRecord } from '#common/race/leagueHistoryStats.ts';
import { FrameCover } from '../../../core/frame/FrameCover.tsx';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useEntrance } from '../../../overlays/kit/entrance.ts';
import { FittedText } from '../../../overlays/kit/FittedText.tsx';
import { Flag } from '../../../overlays/kit/Flag.tsx';
import { type HasPart, useCardParts } from '../../../overlays/kit/norvane/useCardParts.ts';
import { useNumberArt } from '../../../overlays/kit/useNumberArt.ts';
import { BoardHead, boardRoom, CAPTION_PX, PANEL_CAPTION_PX } from './BoardHead.tsx';
import { joinDriverNames, sharedCountry } from './driverNames.ts';
import { CarNumber, ListFlag, MediaPanel, NameLine, useLineInRoom, usePictures } from './pieces.tsx';
import { preRaceSubject } from './subjects.ts';
import { useOncePerSubject } from './useCardCues.ts';
import { useCountries, useEntries } from './useEntries.ts';
import { useHistoryCard } from './useHistoryCard.ts';

/** What happened when the league raced here before. Comes by itself when the field lines up for the start. */
export function NorvaneLastHere() {
  const { settings, history, isForced, shot, isUp } = useHistoryCard();
  const { autoPreRace, holdSec, layout } = settings.lastHere;
  // Until the session is known the track is an empty name with id 0, so that the model can be
  // asked in every render.
  const trackName = useTopic('session', (session) => session.trackName) ?? '';
  const trackId = useTopic('session', (session) => session.trackId) ?? 0;
  const own = lastHereModel(history, { trackName, trackId }, settings);
  const held = useOncePerSubject(useTopic('session', preRaceSubject), {
    auto: autoPreRace,
    holdMs: holdSec * 1000,
    hasContent: own !== null,
  });
  // The cue above looks at the track's own record, so the fallback cannot bring the board up by
  // itself. It fills a forced board and nothing else.
  const record = own ?? (isForced ? lastHereFallback(history, settings) : null);
  // The key is the shot alone, so a record that changes while the board is up is redrawn in place.
  return (
    <AnimatePresence mode="wait">
      {isUp(held) && record && (
        <LastHereBoard key={shot} record={record} layout={layout} trackName={trackName} />
      )}
    </AnimatePresence>
  );
}

/** For previews away from any track: where the league raced last. */
export function lastHereFallback(
  history: LeagueHistory | null,
  settings: NorvaneHistorySettings,
): LastHereRecord | null {
  // This also rules out null, which the loop below depends on.
  if (!historyUsable(history)) return null;
  // Goes from the end of the list to its start and stops at the first race that gives a record. If
  // the last of three races gives none, the second is tried. The reversed list is a copy, so the
  // history that others read keeps its order.
  for (const race of history.races.toReversed()) {
    // The race itself serves as the track to look for, as it carries the name and id that the
    // session gives otherwise.
    const record = lastHereModel(history, race, settings);
    if (record) return record;
  }
  return null;
}

type Layout = NorvaneHistorySettings['lastHere']['layout'];

interface BoardProps {
  record: LastHereRecord;
  layout: Layout;
  /**
   * Title of the board when the first visit has no track name of its own.
   */
  trackName: string;
}

/** Of the column, px. */
const widths = { standard: 1240, wide: 1160, compact: 1160 } as const;
/** Of the count of races at the head's end, px. */
const META_PX = 136;

function LastHereBoard({ record, layout, trackName }: BoardProps) {
  const { visits, totalVisits, mostWins, lapRecord } = record;
  const has = useCardParts('lastHere');
  const findEntry = useEntries();
  const countryOf = useCountries(findEntry);
  const entrance = useEntrance('board');
  // The first podium group of the first visit holds the winner. It can have several drivers, of
  // whom the first gives the pictures. With no visit or no podium the winner is undefined and the
  // id becomes 0, so the picture hook can still run.
  const [winner] = visits[0]?.podium ?? [];
  const winnerId = winner?.drivers[0]?.custId ?? 0;
  const pictures = usePictures(winnerId, findEntry(winnerId), { photo: has('photo'), car: has('car') });
  // These follow the cells of a visit in order and in their switches. Pole and fastest lap share
  // one column, so either of them is enough to keep it.
  const tracks = [
    '210px',
    has('winner') && '320px',
    has('podium') && '250px',
    (has('pole') || has('fastest')) && '290px',
  ].filter((track) => track !== false);
  // One element for two places: beside the column in wide, inside the head otherwise. The caption
  // joins all drivers of the winning entry, not just the one in the picture.
  const media = (
    <MediaPanel pictures={pictures}>
      {layout !== 'compact' && winner && (
        <p className="nv-bd-caption">
          <small>{historyFinishText(winner)}</small>
          <NameLine
            name={joinDriverNames(winner.drivers, findEntry)}
            room={layout === 'wide' ? PANEL_CAPTION_PX : CAPTION_PX}
            size={layout === 'wide' ? 25 : 20}
          />
        </p>
      )}
    </MediaPanel>
  );
  // For the two records in the footer, which are held by one driver each; the list of one lets
  // them use the same name rules as the rows.
  const driver = (one: HistoryDriver, room: number) => (
    <>
      {has('flag') && <Flag country={countryOf(one.custId)} />}
      <NameLine name={joinDriverNames([one], findEntry)} room={room} size={22} />
    </>
  );
  // The count of races is taken off the title's room as well. In standard with both pictures that
  // leaves 1240 - 128 - 36 - 136 - 212 - 88 - 176 = 464 px, where a title of more than 24
  // characters takes two lines; without the car it is 640 and stays on one.
  return (
    <motion.section
      className="air-card nv-hc nv-bd nv-lh"
      style={{ '--tracks': gridTracks(tracks) } as CSSProperties}
      data-layout={layout}
      data-slot="board"
      {...entrance}
    >
      <FrameCover overlay="norvane-last-here" />
      {layout === 'wide' && media}
      <div className="nv-hc-column">
        <BoardHead
          tile="HISTORY"
          kicker={has('kicker') && 'LAST TIME HERE'}
          title={visits[0]?.race.trackName || trackName}
          room={boardRoom({ width: widths[layout], layout, pictures, taken: META_PX })}
        >
          {layout !== 'wide' && media}
          <p className="nv-lh-count">
            <b>{totalVisits}</b>
            <small>{totalVisits === 1 ? 'RACE HERE' : 'RACES HERE'}</small>
          </p>
        </BoardHead>
        <ol className="air-solid nv-bd-body">
          {visits.map((visit, index) => (
            <Visit
              key={visit.race.id}
              visit={visit}
              index={index}
              has={has}
              isTight={layout !== 'standard'}
            />
          ))}
        </ol>
        {((has('mostWins') && mostWins) || (has('lapRecord') && lapRecord)) && (
          <footer className="air-head nv-lh-foot" data-slot="footer">
            {has('mostWins') && mostWins && (
              <span>
                <small>MOST WINS HERE</small>
                {driver(mostWins, 300)}
                <b>×{mostWins.wins}</b>
              </span>
            )}
            {has('lapRecord') && lapRecord && (
              <span>
                <small>LAP RECORD</small>
                {driver(lapRecord, 300)}
                <b data-slot="lapTime">{historyLapText(lapRecord.bestLapMs)}</b>
              </span>
            )}
          </footer>
        )}
      </div>
    </motion.section>
  );
}

/** The last column takes what the others leave. */
function gridTracks(tracks: readonly string[]): string {
  // 210px, 320px and 290px become 210px 320px minmax(290px, 1fr). The list must not be empty; the
  // race column, which has no switch, sees to that.
  return [...tracks.slice(0, -1), `minmax(${tracks.at(-1)}, 1fr)`].join(' ');
}

interface VisitProps {
  visit: HistoryVisit;
  /**
   * Position in the list, handed to the styles as --row.
   */
  index: number;
  has: HasPart<'lastHere'>;
  /** The columns stand closer together. */
  isTight: boolean;
}

function Visit({ visit, index, has, isTight }: VisitProps) {
  const { race, seasonName, podium, pole, fastest } = visit;
  const findEntry = useEntries();
  const countryOf = useCountries(findEntry);
  const lineInRoom = useLineInRoom();
  const numberArt = useNumberArt({ enabled: has('numberArt') });
  // The first group is the winner and the rest fill the podium column. An empty podium leaves
  // winner undefined and others empty.
  const [winner, ...others] = podium;
  // The number beside the winner is that of the first driver, even where several shared the win.
  const [first] = winner?.drivers ?? [];
  // Shows the country that the drivers of one entry share. The second argument holds the groups of
  // the same column, so that an entry without a flag knows whether its neighbours have one; left
  // out, the entry is judged by itself.
  const flag = (drivers: readonly HistoryDriver[], listed = [drivers]) =>
    has('flag') && (
      <ListFlag
        country={sharedCountry(drivers, countryOf)}
        isListed={listed.some((one) => sharedCountry(one, countryOf))}
      />
    );
  const behind = others.map(({ drivers }) => drivers);
  // Pole is a list of drivers while the fastest lap is a single one or missing, so the latter is
  // wrapped to give both the same shape.
  const bests = [pole, fastest ? [fastest] : []];
  // Beside the time of the fastest lap; the name above it is as large.
  const bestPx = isTight ? 126 : 150;
  // One line of label, flag, name and an optional time, used for the podium places, pole and
  // fastest lap. It is a plain function whose results also stand in a list, hence the key on the
  // label.
  const placed = (
    label: string,
    drivers: readonly HistoryDriver[],
    listed: (readonly HistoryDriver[])[],
    room: number,
    end?: string,
  ) => (
    <span key={label} className="nv-lh-placed">
      <small>{label}</small>
      {flag(drivers, listed)}
      <FittedText
        text={lineInRoom(joinDriverNames(drivers, findEntry), room)}
        room={room}
        size={20}
        className=""
        slot="driverName"
      />
      {end && <b data-slot="lapTime">{end}</b>}
    </span>
  );
  // Season and round are joined from what is there: without a season name, round 3 reads just R3.
  // A switched on column keeps its cell even when the visit has nothing for it, as a missing cell
  // would pull the later ones to the left. A fastest lap without a time, or with 0, is shown
  // without one.
  return (
    <li className="nv-lh-visit nv-bd-row" style={{ '--row': index } as CSSProperties} data-slot="row">
      <div>
        <FittedText
          text={[seasonName, race.round !== null && `R${race.round}`].filter(Boolean).join(' · ')}
          room={210}
          size={16}
        />
        <FittedText text={race.name || race.trackName} room={210} size={24} className="nv-lh-race" />
      </div>
      {has('winner') && (
        <div>
          <small>{winner ? historyFinishText(winner) : 'WINNER'}</small>
          {winner && first && (
            <span className="nv-hc-line">
              <CarNumber carNumber={first.carNumber} art={numberArt(first)} />
              {flag(winner.drivers)}
              <NameLine name={joinDriverNames(winner.drivers, findEntry)} room={216} size={24} />
            </span>
          )}
        </div>
      )}
      {has('podium') && (
        <div>{others.map(({ finish, drivers }) => placed(`P${finish}`, drivers, behind, 180))}</div>
      )}
      {(has('pole') || has('fastest')) && (
        <div className="nv-lh-bests">
          {has('pole') && pole.length > 0 && placed('POLE', pole, bests, bestPx)}
          {has('fastest') &&
            fastest &&
            placed(
              'FL',
              [fastest],
              bests,
              bestPx,
              fastest.bestLapMs ? historyLapText(fastest.bestLapMs) : undefined,
            )}
        </div>
      )}
    </li>
  );
}
