/*
 * Shows the result of one class as a cover: the winner large, and up to two tiles for those
 * behind. The section is keyed by the class, so another class mounts it anew and plays the
 * entrances again. All entrances and exits come from rise(), with the tiles delayed so that they
 * follow the winner. Names and teams are fitted into the room that useRoom gives for the box
 * around them. Places count from 0, for the cars as for resultOf.
 */
import './ferroTexts.ts';
import './ferroWinHero.css';
import { motion, type TargetAndTransition } from 'motion/react';
import type { CSSProperties } from 'react';
import { countryAlpha3 } from '#common/domain/countries.ts';
import { isPlaced } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { lapTimeDecimals } from '#common/domain/scene/features.ts';
import { useOverlayName } from '../../../core/drivers/useOverlayName.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { motionReduced } from '../../../core/page/pageKind.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { winnerRaceTimeText } from '../../../logic/ferro/raceTimeText.ts';
import { splitFerroName } from '../../../logic/ferro/splitFerroName.ts';
import { classLabel } from '../../../logic/tower/classLabel.ts';
import { FittedText } from '../../kit/FittedText.tsx';
import { FerroCoverZone } from '../../kit/ferro/FerroCoverZone.tsx';
import { FerroLamps } from '../../kit/ferro/FerroLamps.tsx';
import { useRoom } from '../../kit/useRoom.ts';
import type { PodiumLookProps } from '../podium/podiumLooks.ts';

/** The winner of one class, large, and the two who finished behind. */
export function FerroWinHero(props: PodiumLookProps) {
  const { group, isForced } = props;
  const [winner, ...others] = group.cars;
  // A class without cars draws nothing, not even the cover zone. With one car the row of tiles
  // stays empty, and a fourth car is left out.
  if (!winner) return null;
  return (
    <FerroCoverZone coverKey="ferro-winner" active={!isForced} className="fe-win-home">
      <motion.section key={group.classId} className="fe-win" data-slot="board" {...rise(0, 20, 0.38, 0.64)}>
        <Winner {...props} car={winner} />
        <div className="fe-win-others">
          {others.slice(0, 2).map((car, index) => (
            <Tile key={car.carIdx} car={car} index={index + 1} gap={props.resultOf(index + 1)} />
          ))}
        </div>
      </motion.section>
    </FerroCoverZone>
  );
}

function Winner(props: PodiumLookProps & { car: StandingsCar }) {
  const { car, group, isMultiClass, isLive, round, lapsDone, gridPlace } = props;
  const t = useTranslate();
  const name = useOverlayName('podium')(car);
  const decimals = useSceneValue(lapTimeDecimals);
  // Outside a live result there is no race time, and the laps take its place as the large figure.
  const time = useTopic('session', ({ raceControl }) =>
    isLive ? winnerRaceTimeText(raceControl, car.carIdx, decimals) : null,
  );
  const { lead, surname } = splitFerroName(name, car);
  // Parts that don't apply are false and fall out in joined(). The round is compared with null, so
  // that any number counts as known.
  const tag = [
    props.resultOf(0),
    isMultiClass && classLabel(group.className, t).toUpperCase(),
    round !== null && t('overlay.podium.ferro.round', { n: round }),
  ];
  // Where the overlay name is already that of the team, the line below would only repeat it, so
  // the team is left out and the country stands alone. A car without a team gives undefined here,
  // which no name equals.
  const isTeam = name.trim() === car.team?.trim();
  const about = [isTeam ? '' : car.team?.trim().toUpperCase(), countryAlpha3(car.country)];
  // A lapsDone of 0 is kept; only a missing one falls back to the laps of the car.
  const laps = lapsDone ?? car.lapsCompleted;
  const from = isPlaced(gridPlace) && t('overlay.podium.ferro.fromGrid', { n: gridPlace });
  const [place, room] = useRoom(760);
  // Laps go into the small line only beside a race time. With a time and 20 laps, the time is
  // large and the laps stand below; without a time, 20 is the large figure and isn't said twice.
  // The place on the grid can follow in both cases.
  const below = [time && laps > 0 && t('overlay.podium.ferro.lapsN', { n: laps }), from];
  return (
    <div className="air-card fe-win-main" data-slot="winnerSlot">
      <div className="air-head fe-win-number" style={{ '--len': car.carNumber.length } as CSSProperties}>
        <b className="air-big" data-slot="carNumber">
          {car.carNumber}
        </b>
      </div>
      <div ref={place} className="air-solid fe-win-who">
        <span className="fe-win-tag" data-slot="headerTitle">
          <FerroLamps tone="chq" />
          {joined(tag)}
        </span>
        {lead && <span className="fe-win-lead">{lead.toUpperCase()}</span>}
        <FittedText
          text={surname.toUpperCase()}
          room={room}
          size={88}
          className="fe-win-name"
          slot="driverName"
        />
        {joined(about) && <FittedText text={joined(about)} room={room} size={26} slot="teamName" />}
      </div>
      {(time || laps > 0) && (
        <div className="air-solid fe-win-stat">
          <span className="air-note">
            {t(time ? 'overlay.podium.ferro.raceTime' : 'overlay.podium.ferro.laps')}
          </span>
          <b className="air-big">{time ?? laps}</b>
          {joined(below) && <span className="air-note">{joined(below)}</span>}
        </div>
      )}
    </div>
  );
}

/** Seconds until the second and the third come up. */
const delays = [0, 0.8, 1.05] as const;

/**
 * The index is the place less one: the second has index 1, reads place 2 and waits 0.8 s, the
 * third waits 1.05 s.
 */
function Tile({ car, index, gap }: { car: StandingsCar; index: number; gap: string }) {
  const t = useTranslate();
  // Put in capitals at once, because the team is too: the comparison below then finds them equal
  // however they were typed, and the name isn't shown twice.
  const name = useOverlayName('podium')(car).toUpperCase();
  const team = car.team?.trim().toUpperCase();
  const [place, room] = useRoom(370);
  return (
    <motion.div
      className="air-card air-solid fe-win-tile"
      data-slot="slot"
      {...rise(delays[index] ?? 0, 14, 0.32, 0.52)}
    >
      <b className="air-big" data-slot="position">
        {t('overlay.podium.ferro.place', { n: index + 1 })}
      </b>
      <div ref={place}>
        <FittedText text={name} room={room} size={29} className="fe-win-tile-name" slot="driverName" />
        {team && team !== name && <FittedText text={team} room={room} size={18} slot="teamName" />}
      </div>
      <span className="air-big" data-slot="gap">
        {gap}
      </span>
    </motion.div>
  );
}

/**
 * Drops false, null, undefined, 0 and the empty string, so no separator is left hanging: "A",
 * false and "B" give "A · B". If nothing remains the result is empty, by which the callers leave
 * out the whole line.
 */
function joined(parts: readonly (string | false | null | undefined | 0)[]): string {
  return parts.filter(Boolean).join(' · ');
}

/** This look keeps its own pace in every theme. */
function rise(
  delay: number,
  y: number,
  fadeSec: number,
  riseSec: number,
): Record<'initial' | 'animate' | 'exit', TargetAndTransition> {
  // The exit has no delay, so winner and tiles go together however far apart they came.
  const gone = { opacity: 0, transition: { duration: 0.26 } };
  // With reduced motion the shift and the delays fall away, and only a fade is left.
  if (motionReduced()) return { initial: { opacity: 0 }, animate: { opacity: 1 }, exit: gone };
  // Fade and rise start together but end apart. The tile of the second starts 14 px low at 0.8 s,
  // is fully visible at 1.12 s and at rest at 1.32 s.
  return {
    initial: { opacity: 0, y },
    animate: {
      opacity: 1,
      y: 0,
      transition: {
        opacity: { delay, duration: fadeSec, ease: 'easeOut' },
        y: { delay, duration: riseSec, ease: [0.16, 1, 0.3, 1] },
      },
    },
    exit: gone,
  };
}
