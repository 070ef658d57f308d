/*
 * Shows how two drivers have done against each other, called up by hand or by a fight around the
 * focused car that lasts. The pair comes from the cue's key, from the settings or from the closest
 * battle, and is then held while the card is up. The record of that pair is read from the league
 * history and split into two mirrored sides with the shared figures between or below them. Holding
 * the pair matters because the closest battle can change with every update of the standings.
 */
import './norvaneHeadToHead.css';
import equal from 'fast-deep-equal';
import { AnimatePresence, motion } from 'motion/react';
import type { LeagueHistory } from '#common/domain/live/payloads.ts';
import type { NorvaneHistorySettings } from '#common/domain/scene/norvane/history.ts';
import { closestClassBattle } from '#common/race/battles.ts';
import {
  type DriverPair,
  headToHeadModel,
  headToHeadPair,
  historyStatusText,
  mostFrequentDrivers,
} from '#common/race/leagueHistoryCards.ts';
import type { HeadToHeadRecord } from '#common/race/leagueHistoryStats.ts';
import { usePlaceTaken } from '../../../core/frame/covers.tsx';
import { FrameCover } from '../../../core/frame/FrameCover.tsx';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useEntrance } from '../../../overlays/kit/entrance.ts';
import { FittedText } from '../../../overlays/kit/FittedText.tsx';
import { NvTopoRings } from '../../../overlays/kit/norvane/NvTopoRings.tsx';
import { useCardParts } from '../../../overlays/kit/norvane/useCardParts.ts';
import { type DuelFigure, duelFigures } from './duelFigures.ts';
import { HeadToHeadSide, type SideDriver } from './HeadToHeadSide.tsx';
import { MediaPanel } from './pieces.tsx';
import { battleSubjectKey, pairKey, pairOfKey, recordedSubject } from './subjects.ts';
import { useDwellCooldownCue } from './useCardCues.ts';
import { useGreenRacing } from './useGreenRacing.ts';
import { useHistoryCard } from './useHistoryCard.ts';
import { useKept } from './useKept.ts';
import { useRecordedDriver } from './useRecordedDriver.ts';

/** How two drivers have fared against each other in this league. Comes by itself when their fight lasts. */
export function NorvaneHeadToHead() {
  const { settings, history, isForced, shot, isUp } = useHistoryCard();
  const { pair: choice, autoOnBattle, dwellSec, cooldownMin, holdSec, layout } = settings.headToHead;
  const closenessSec = useSceneValue(({ battles }) => battles.closenessSec);
  // Null means that the pair has nothing to show. It serves both as the test before a card is
  // called and as the source of what is drawn.
  const recordOf = (pair: DriverPair | null) => headToHeadModel(history, pair, settings);

  const focusedIdx = useTopic('director', ({ focusedCarIdx }) => focusedCarIdx);
  const isRacing = useGreenRacing();
  // No battle is handed in, so this pair rests on the settings alone. In the other modes it is
  // null, and so is its key.
  const picked = choice === 'pick' ? headToHeadPair(settings, null) : null;
  const pickedKey = picked && pairKey(picked);
  // Undefined stands for not known yet and null for no fight. With a picked pair, a fight between
  // other drivers counts as null too; the keys are compared as text, so both must write the same
  // pair in the same way.
  const fight = useTopic('standings', ({ cars }) => {
    if (focusedIdx === undefined || isRacing === undefined) return;
    const key = isRacing ? battleSubjectKey(cars, focusedIdx, closenessSec) : null;
    return choice === 'pick' && key !== pickedKey ? null : key;
  });
  // The record test needs just the pair that the key names, so it is made with an empty list of
  // cars.
  const held = useDwellCooldownCue(
    recordedSubject(fight, history, (key) => recordOf(pairOfKey(key, [])) !== null),
    {
      auto: autoOnBattle,
      isTaken: usePlaceTaken('norvane-head-to-head'),
      dwellMs: dwellSec * 1000,
      cooldownMs: cooldownMin * 60_000,
      holdMs: holdSec * 1000,
    },
  );

  // The pair is kept under the cue's key, or under the shot with the picked key or the focused car
  // when the card was called by hand. In that last case a change of focus makes a new key and lets
  // the pair change.
  const isOn = isUp(held);
  // A pair that the cue has called is read back from its key; otherwise the settings decide, with
  // the closest battle at hand. The selector can return a new object for the same two drivers, so
  // the results are compared by content to avoid needless renders.
  const now = useTopic(
    'standings',
    ({ cars }) =>
      held ? pairOfKey(held, cars) : headToHeadPair(settings, closestClassBattle(cars, focusedIdx)),
    equal,
  );
  // The card stays with the pair that it has come for.
  const pair = useKept(isOn ? (held ?? `${shot} ${pickedKey ?? focusedIdx}`) : null, now ?? null);
  // A forced card without a record of its own takes the two drivers seen most often. Without force
  // nothing is drawn.
  const record = recordOf(pair) ?? (isForced ? recordOf(mostFrequentPair(history)) : null);
  // The key holds the shot and both drivers, so another pair mounts a new card after the old one
  // has left.
  return (
    <AnimatePresence mode="wait">
      {isOn && record && (
        <HeadToHeadCard
          key={`${shot} ${record.a.custId} ${record.b.custId}`}
          record={record}
          history={history}
          layout={layout}
        />
      )}
    </AnimatePresence>
  );
}

/**
 * A history with fewer than two drivers leaves b undefined and gives null, not half a pair.
 */
function mostFrequentPair(history: LeagueHistory | null): DriverPair | null {
  const [a, b] = mostFrequentDrivers(history, 2);
  return a && b ? [a, b] : null;
}

interface CardProps {
  record: HeadToHeadRecord;
  history: LeagueHistory | null;
  layout: NorvaneHistorySettings['headToHead']['layout'];
}

function HeadToHeadCard({ record, history, layout }: CardProps) {
  const { a, b, aAhead, bAhead, lastMeeting } = record;
  const has = useCardParts('headToHead');
  const entrance = useEntrance('card');
  const shown = {
    number: has('numbers'),
    numberArt: has('numberArt'),
    flag: has('flag'),
    photo: has('photo'),
    car: has('car'),
  };
  // Both sides take the same switches, and each gets its own count of races ahead. The hook runs
  // twice in a fixed order, a on the left and b on the right.
  const left = { ...useRecordedDriver(a, history, shown), ahead: aAhead };
  const right = { ...useRecordedDriver(b, history, shown), ahead: bAhead };
  const figures = duelFigures(record, has);
  // The race name gives way to the track name when it is empty. The result of a is written first,
  // in line with the left side.
  const last = has('lastMeeting')
    ? {
        race: lastMeeting.race.name || lastMeeting.race.trackName,
        text: `${historyStatusText(lastMeeting.a)} v ${historyStatusText(lastMeeting.b)}`,
      }
    : null;
  // Made once and placed by layout. The meetings switch also governs the counts on the two sides,
  // so turning it off removes all three numbers together.
  const middle = <Middle meetings={record.meetings} hasKicker={has('kicker')} hasCount={has('meetings')} />;
  // Called as a function and not used as a component: a component defined in here would be a new
  // type in each render and would mount its side again.
  const side = (driver: SideDriver, at: 'l' | 'r') => (
    <HeadToHeadSide driver={driver} side={at} layout={layout} hasCount={has('meetings')} />
  );
  // Wide puts the pictures in panels at the two outer edges. Compact moves the figures into the
  // centre and leaves out the race name of the last meeting; the other layouts have a strip below,
  // which is dropped when it would be empty.
  return (
    <motion.div className="air-card nv-hc nv-hh" data-layout={layout} data-slot="card" {...entrance}>
      <FrameCover overlay="norvane-head-to-head" />
      {layout === 'wide' && <MediaPanel pictures={left.pictures} />}
      <div className="nv-hc-column">
        <div className="air-solid nv-hh-top">
          {side(left, 'l')}
          {layout === 'compact' ? (
            <div className="air-head nv-hh-centre">
              {middle}
              {figures.map((figure) => (
                <Figure key={figure.label} {...figure} />
              ))}
              {last && (
                <div className="nv-hh-last" data-slot="statCell">
                  <small data-slot="statLabel">LAST MEETING</small>
                  <b data-slot="statValue">{last.text}</b>
                </div>
              )}
            </div>
          ) : (
            middle
          )}
          {side(right, 'r')}
        </div>
        {layout !== 'compact' && (figures.length > 0 || last) && (
          <div className="air-head nv-hh-figures">
            {figures.map((figure) => (
              <Figure key={figure.label} {...figure} />
            ))}
            {last && (
              <div className="nv-hh-last" data-slot="statCell">
                <small data-slot="statLabel">LAST MEETING</small>
                <FittedText text={last.race} room={layout === 'wide' ? 130 : 420} size={20} className="" />
                <b data-slot="statValue">{last.text}</b>
              </div>
            )}
          </div>
        )}
      </div>
      {layout === 'wide' && <MediaPanel pictures={right.pictures} />}
    </motion.div>
  );
}

function Middle({
  meetings,
  hasKicker,
  hasCount,
}: {
  meetings: number;
  hasKicker: boolean;
  hasCount: boolean;
}) {
  // The rings are decoration, hidden from screen readers and cropped to fill the box. One meeting
  // reads RACE, while 0 or 2 read RACES.
  return (
    <div className="nv-hc-red nv-hh-middle">
      <svg viewBox="0 0 340 200" preserveAspectRatio="xMidYMid slice" aria-hidden="true">
        <NvTopoRings {...{ cx: 170, cy: 100, n: 10, step: 12, seed: 5.1, sx: 1.5 }} stroke="#fff" w={1.3} />
      </svg>
      {hasKicker && <small data-slot="headerTitle">HEAD TO HEAD</small>}
      {hasCount && (
        <>
          <b>{meetings}</b>
          <small>{meetings === 1 ? 'RACE' : 'RACES'}</small>
        </>
      )}
    </div>
  );
}

/**
 * At most one side is marked. An undefined value leaves the attribute off altogether, so styles
 * can go by its presence.
 */
function Figure({ label, a, b, better }: DuelFigure) {
  return (
    <div className="nv-hh-figure" data-slot="statCell">
      <b data-better={better === 'a' ? '' : undefined}>{a}</b>
      <small data-slot="statLabel">{label}</small>
      <b data-better={better === 'b' ? '' : undefined}>{b}</b>
    </div>
  );
}
