/*
 * Shows one driver's card for a fixed time and then takes it out of the document. The car is
 * matched with its newest entry in the standings, norvaneDriverCardModel turns that into a place,
 * a large figure and cells, and the scene decides which of them appear. Cells of the league join
 * the others in one row, whose fit useCellFit looks after. A stage held in state runs from shown
 * through leaving to gone: the timer starts the exit, and the end of the exit animation removes
 * the card.
 */
import './norvaneCard.css';
import equal from 'fast-deep-equal';
import { motion } from 'motion/react';
import { type CSSProperties, useEffect, useRef, useState } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { NorvaneLeagueCell } from '#common/domain/scene/norvane/leagueData.ts';
import { carByIdx } from '#common/race/carTables.ts';
import { isPoleOpen } from '#common/race/sceneMoment.ts';
import { profileOf, useDriverProfiles } from '../../../core/drivers/driverProfiles.ts';
import { headshotUrl } from '../../../core/drivers/headshot.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { lazyPage } from '../../../core/page/lazyPage.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { usePausableTimers } from '../../../core/timers/usePausableTimers.ts';
import { useOwnLaps } from '../../../logic/race/useOwnLaps.ts';
import { useEntrance } from '../../kit/entrance.ts';
import { FittedText } from '../../kit/FittedText.tsx';
import { Flag } from '../../kit/Flag.tsx';
import { NvTriangle } from '../../kit/norvane/NvIcons.tsx';
import { NvName } from '../../kit/norvane/NvName.tsx';
import { splitNvName } from '../../kit/norvane/nvText.ts';
import { teamColour } from '../../kit/norvane/teamColour.ts';
import { useCardParts } from '../../kit/norvane/useCardParts.ts';
import { Picture } from '../../kit/Picture.tsx';
import { loadLeagueFigures } from './loadLeagueFigures.ts';
import { type NorvaneCell, norvaneDriverCardModel } from './norvaneCardModel.ts';
import { useCellFit } from './useCellFit.ts';

const HOLD_MS = 12_000;
/** For the surname: beside a photo and without one, px. */
const NAME_PX = { photo: 290, alone: 400 } as const;
/**
 * One array for every render: a literal at the place of use would be a new object each time, and
 * whatever compares by identity would see a change.
 */
const noCars: readonly StandingsCar[] = [];
const noCells: readonly NorvaneLeagueCell[] = [];

/** Comes up with the car in the picture, says its one figure large, and leaves by itself. */
export function NorvaneCard({ car }: { car: StandingsCar }) {
  // Moves one way only. The timer sets leaving, the end of the exit animation sets gone, and
  // nothing leads back; a card that is to show again has to be mounted anew.
  const [stage, setStage] = useState<'shown' | 'leaving' | 'gone'>('shown');
  const leagueFields = useSceneValue((config) => config.norvaneLeagueData?.driverCard) ?? noCells;
  // False as well while the director has sent nothing, so the hold isn't paused for want of data.
  const inReplay = useTopic('director', ({ replay }) => replay.state !== 'live') ?? false;
  const timers = usePausableTimers(inReplay);
  const field = useTopic('standings', ({ cars }) => cars) ?? noCars;
  const withOwnLaps = useOwnLaps();
  // The selector builds a new object on each call; comparing with equal keeps an unchanged session
  // from counting as a new value.
  const session = useTopic(
    'session',
    (live) => ({
      kind: live.sessionKind,
      isPoleOpen: isPoleOpen(live),
      teams: live.theme?.teamTable,
    }),
    equal,
  );
  const profile = profileOf(useDriverProfiles(), car.custId);
  const { initial, animate, exit, transition } = useEntrance('card');
  // Depends on timers alone, so new standings don't start the hold again. The cleanup stops a card
  // that is unmounted early from setting its stage later.
  useEffect(() => {
    const timer = timers.setTimeout(() => setStage('leaving'), HOLD_MS);
    return () => timers.clearTimeout(timer);
  }, [timers]);

  const has = useCardParts('driverCard');
  // The prop may be older than the standings, so the entry in the field is preferred; the prop
  // serves when the car is no longer listed.
  const model = norvaneDriverCardModel(
    withOwnLaps(carByIdx(field, car.carIdx) ?? car),
    field,
    session?.kind,
    session?.isPoleOpen,
  );
  const photo = has('photo') ? headshotUrl(car.custId, profile?.photoHash) : null;
  const room = photo ? NAME_PX.photo : NAME_PX.alone;
  const { first, last } = splitNvName(car.driverName);
  // A single car of another class is enough. An empty field counts as one class.
  const hasClasses = field.some(({ classId }) => classId !== car.classId);
  // The model makes its cells without knowing the settings; the choice of the operator is applied
  // here.
  const cells = model.cells.filter(({ part }) => has(part));
  const hasLeague = has('league') && leagueFields.length > 0;
  const hasCells = cells.length > 0 || hasLeague;
  const figures = cells.map((cell) => <Cell key={cell.part} cell={cell} />);
  // False without league fields, and then the plain cells are drawn directly. Otherwise they are
  // handed to the loaded component as its children, so that both kinds share a row.
  const LeagueFigures = hasLeague && lazyPage(loadLeagueFigures);
  const row = useRef<HTMLDivElement>(null);
  // The row exists only while hasCells is true, so the ref is null otherwise. This is the last
  // hook, and it has to stay above the early return below: React needs the same hooks on every
  // render.
  useCellFit(row, hasCells);
  // What stayed in the picture unseen would count as on air.
  if (stage === 'gone') return null;
  // onAnimationComplete also fires when the entrance ends. The updater therefore looks at the
  // current stage and lets only leaving become gone; without that test the card would vanish as
  // soon as it had come in.
  return (
    <motion.div
      className="nv-dc-move"
      initial={initial}
      animate={stage === 'shown' ? animate : exit}
      onAnimationComplete={() => setStage((now) => (now === 'leaving' ? 'gone' : now))}
      exit={exit}
      transition={transition}
    >
      <div
        className="air-card nv-dc"
        style={{ '--tc': teamColour(session?.teams, car, hasClasses) } as CSSProperties}
        data-hidden={inReplay ? '' : undefined}
        data-short={hasCells ? undefined : ''}
        data-places={has('position') ? '' : undefined}
        data-slot="card"
      >
        <div className="air-solid nv-dc-top">
          {has('position') && (
            <div className="nv-dc-place" data-slot="position">
              <small>{model.posLabel}</small>
              <b>{model.pos ?? '–'}</b>
            </div>
          )}
          <div className="nv-dc-who">
            <Picture sources={[photo]} data-slot="headshot" />
            {has('number') && (
              <b className="nv-dc-number" data-slot="carNumber">
                {car.carNumber}
              </b>
            )}
            <div>
              {first && <span>{first}</span>}
              <FittedText text={last} room={room} size={40} className="nv-dc-last" slot="driverName" />
              <span className="nv-dc-line">
                {has('flag') && <Flag country={car.country} />}
                {has('teamLine') && model.line2 && (
                  <FittedText text={model.line2} room={room - 34} size={18} slot="teamName" />
                )}
              </span>
            </div>
          </div>
          {has('hero') && (
            <div className="nv-dc-hero">
              {model.hero && (
                <>
                  <small>{model.hero.label}</small>
                  <b>{model.hero.value}</b>
                </>
              )}
            </div>
          )}
        </div>
        {hasCells && (
          <div ref={row} className="air-head nv-dc-cells">
            {LeagueFigures ? (
              <LeagueFigures car={car} fields={leagueFields}>
                {figures}
              </LeagueFigures>
            ) : (
              figures
            )}
          </div>
        )}
      </div>
    </motion.div>
  );
}

/**
 * The value is either a name, drawn by NvName, or a ready text.
 */
function Cell({ cell: { label, value } }: { cell: NorvaneCell }) {
  // Missing, null and 0 all mean no arrow. A gain of -3 gives a triangle pointing down, the tone
  // loss and the figure 3, since the direction already carries the sign.
  const gain = 'gain' in value ? (value.gain ?? 0) : 0;
  return (
    <span data-slot="statCell">
      <small data-slot="statLabel">{label}</small>
      <b data-slot="statValue">{'name' in value ? <NvName name={value.name} last="span" /> : value.text}</b>
      {gain !== 0 && (
        <em data-tone={gain > 0 ? 'gain' : 'loss'}>
          <NvTriangle up={gain > 0} />
          {Math.abs(gain)}
        </em>
      )}
    </span>
  );
}
