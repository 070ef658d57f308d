/*
 * Shows a board with the lap, the leader, the cautions and the lead changes of a live race.
 * RaceRecap decides whether it is up: there must be a session in a live race, a leader, and either
 * a lasting show setting or a recent firing. RecapRows then works out the figures and leaves out
 * tallies that cover only part of the race. Once the leader has won, the same rows speak of the
 * winner and the laps of the race.
 */
import './session.css';
import './raceRecap.css';
import './sessionTexts.ts';
import { AnimatePresence, motion } from 'motion/react';
import type { ReactNode } from 'react';
import type { SessionPayload, StandingsCar } from '#common/domain/live/payloads.ts';
import { raceRecapSettings } from '#common/domain/scene/ovalPylon/raceRecapShow.ts';
import { fieldByPlace } from '#common/race/carTables.ts';
import { leaderLap } from '#common/race/laps.ts';
import {
  isCautionTallyPartial,
  isCooldown,
  isRaceLive,
  isRaceTallyPartial,
} from '#common/race/raceStates.ts';
import { FrameCover } from '../../../core/frame/FrameCover.tsx';
import { useWithinWindow } from '../../../core/frame/useTimedReveal.ts';
import { useTopic, useTopicPayload } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { pluralText } from '../../../core/texts/translate.ts';
import { useLanguage, useTranslate } from '../../../core/texts/useTranslate.ts';
import { useOverlayThemeId } from '../../../core/theme/useOverlayThemeId.ts';
import { hasWon } from '../../../logic/boards/boardRules.ts';
import { finishedRaceLaps, lapOfTotal, raceDistanceOf } from '../../../logic/race/lapDisplay.ts';
import { DriverName } from '../../kit/DriverName.tsx';
import { useEntrance } from '../../kit/entrance.ts';
import { FittedText } from '../../kit/FittedText.tsx';
import { longestLine } from '../../kit/lettersWide.ts';
import { NumberPlate } from '../../kit/NumberPlate.tsx';
import { useNameInRoom } from '../../kit/useNameInRoom.ts';

/**
 * Used both to choose the form of the name and to draw it, so the two uses must keep the same room
 * and size.
 */
const NAME_PX = 172;
const NAME_SIZE = 25;
/**
 * Picked by pluralText according to the language and the number of laps.
 */
const cautionLaps = { one: 'overlay.raceRecap.cautionLap', other: 'overlay.raceRecap.cautionLaps' } as const;
/**
 * Stands outside the component, so the same function is handed over on each render.
 */
const wholeName = (car: StandingsCar) => car.driverName;

/** The race so far: lap, leader, cautions and lead changes. */
export function RaceRecap() {
  const session = useTopicPayload('session');
  // Before the first standings the list is empty, which gives no leader and so no board.
  const cars = useTopic('standings', (standings) => standings.cars) ?? [];
  const show = useSceneValue(({ ovalPylon }) => raceRecapSettings(ovalPylon).show);
  const fire = useSceneValue(({ ovalPylon }) => raceRecapSettings(ovalPylon).fire);
  const holdSec = useSceneValue(({ ovalPylon }) => raceRecapSettings(ovalPylon).holdSec);
  // Matters only when show is 'fired'; with other settings the board stays up for as long as the
  // race is live.
  const isFired = useWithinWindow(fire, holdSec);
  const entrance = useEntrance('fromRight');
  const leader = leaderOf(cars);
  // The null test also tells TypeScript that session is there when it is passed to RecapRows
  // below, so it has to stay part of this constant.
  const isRace = session !== null && isRaceLive(session.sessionKind, session.racePhase);
  return (
    <AnimatePresence>
      {isRace && leader && (show !== 'fired' || isFired) && (
        <motion.div className="air-card race-recap" data-slot="board" {...entrance}>
          <FrameCover overlay="race-recap" />
          <RecapRows session={session} cars={cars} leader={leader} />
        </motion.div>
      )}
    </AnimatePresence>
  );
}

/** Without anybody in a place the first one of the list. */
export function leaderOf(cars: readonly StandingsCar[]): StandingsCar | null {
  // Null for an empty list only.
  return fieldByPlace(cars)[0] ?? null;
}

function RecapRows({
  session,
  cars,
  leader,
}: {
  session: SessionPayload;
  cars: readonly StandingsCar[];
  leader: StandingsCar;
}) {
  const t = useTranslate();
  const language = useLanguage();
  const nameOf = useNameInRoom(useOverlayThemeId('race-recap'), wholeName, NAME_PX, NAME_SIZE);
  // Comes from another topic than the session, so it can still be absent when the board is up; it
  // then reads 0.
  const cautions = useTopic('liveData', (live) => live.cautionCount) ?? 0;
  const { raceStats } = session;
  // A partial race tally hides the lead changes and the laps under caution. The number of cautions
  // has a test of its own and may stay when those go.
  const isWhole = !isRaceTallyPartial(session);
  // The finished distance comes first, then the lap worked out from the leader's, and 0 if neither
  // is known.
  const driven = finishedRaceLaps(session, cars) ?? leaderLap(session, leader.lap) ?? 0;
  const { lap, total } = lapOfTotal(driven, raceDistanceOf(session));
  // Switches the title and the words for lap and leader together, so the board cannot mix the two
  // ways of speaking.
  const isWon = hasWon(leader, isCooldown(session.racePhase));
  const words = {
    lap: `${t(isWon ? 'overlay.raceRecap.laps' : 'overlay.raceRecap.lap')}:`,
    leader: `${t(isWon ? 'overlay.raceRecap.winner' : 'overlay.raceRecap.leader')}:`,
    cautions: `${t('overlay.raceRecap.cautions')}:`,
    leadChanges: `${t('overlay.raceRecap.leadChanges')}:`,
  };
  // Found among the words in use now, after translation, so the size of the labels suits the
  // language and changes with the winner's wording.
  const longest = longestLine(Object.values(words));
  return (
    <>
      <div className="air-head race-recap-head" data-slot="header">
        <b className="air-say" data-slot="headerTitle">
          {t(isWon ? 'overlay.raceRecap.titleOver' : 'overlay.raceRecap.title')}
        </b>
      </div>
      <div className="air-solid race-recap-rows">
        <RecapRow label={words.lap} longest={longest}>
          <RecapValue>{lap}</RecapValue>
          {total !== null && <RecapNote text={`${t('overlay.raceRecap.of')} ${total}`} />}
        </RecapRow>
        <RecapRow label={words.leader} longest={longest}>
          <NumberPlate carNumber={leader.carNumber} />
          <DriverName name={nameOf(leader)} room={NAME_PX} size={NAME_SIZE} />
        </RecapRow>
        {!isCautionTallyPartial(session) && (
          <RecapRow label={words.cautions} longest={longest}>
            <RecapValue>{cautions}</RecapValue>
            {isWhole && raceStats && raceStats.lapsUnderCaution > 0 && (
              <RecapNote text={pluralText(language, raceStats.lapsUnderCaution, cautionLaps)} />
            )}
          </RecapRow>
        )}
        {isWhole && (
          <RecapRow label={words.leadChanges} longest={longest}>
            <RecapValue>{raceStats?.leadChanges ?? 0}</RecapValue>
          </RecapRow>
        )}
      </div>
    </>
  );
}

/**
 * What the rows share: a label on the left and free content on the right, such as a value with a
 * note or a number plate with a name.
 */
interface RowProps {
  label: string;
  /** All labels have the size of this one. */
  longest: string;
  children: ReactNode;
}

/**
 * FittedText is given the longest label as its text and the row's own label as its content.
 * Fitting each label by itself would make short ones larger than long ones.
 */
function RecapRow({ label, longest, children }: RowProps) {
  return (
    <div className="race-recap-row" data-slot="row">
      <FittedText text={longest} room={162} size={20} slot="statLabel">
        {label}
      </FittedText>
      <div data-slot="statCell">{children}</div>
    </div>
  );
}

/**
 * The smaller words behind a value, such as the total of laps. The caller leaves it out when there
 * is nothing to add, as with 0 laps under caution.
 */
function RecapNote({ text }: { text: string }) {
  return (
    <small>
      <FittedText text={text} room={180} size={23} className="" />
    </small>
  );
}

/**
 * Takes a number, so a count of 0 is drawn as 0 and does not vanish.
 */
function RecapValue({ children }: { children: number }) {
  return (
    <b className="air-num" data-slot="statValue">
      {children}
    </b>
  );
}
