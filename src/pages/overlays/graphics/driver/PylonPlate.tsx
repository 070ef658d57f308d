/*
 * Draws one driver's plate, with number, name, make and badge above and the place, the start tab
 * and the figures on the sill. `PylonPlate` gathers settings, standing, photo and number scale
 * first, then lets `cardRoom` say how much is left for the name and whether the car fits. One
 * standing serves both the badge and the figures. Two pieces of state live in parts of their own:
 * the step that turns the figures, and the count of flag changes that renews the pulse.
 */
import './pylonPlate.css';
import equal from 'fast-deep-equal';
import { motion } from 'motion/react';
import { useEffect, useState } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { surnameApart } from '#common/race/driverNames.ts';
import { profileOf, useDriverProfiles } from '../../../core/drivers/driverProfiles.ts';
import { headshotUrl } from '../../../core/drivers/headshot.ts';
import { carMakeFromPath, isTeamName } from '../../../core/drivers/names.ts';
import { useFlagKnown, useTopic } from '../../../core/live/topicHooks.ts';
import { motionReduced } from '../../../core/page/pageKind.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useFormatLocale, useLanguage, useTranslate } from '../../../core/texts/useTranslate.ts';
import { useSceneMotion } from '../../../core/theme/useSceneMotion.ts';
import { isFieldPlace } from '../../../logic/race/positionText.ts';
import { usePlacesInClass, useShownPlace } from '../../../logic/tower/shownPlaces.ts';
import { CarMfrLogo } from '../../kit/CarMfrLogo.tsx';
import { ChampionshipBadgeChip } from '../../kit/ChampionshipBadgeChip.tsx';
import { useClassStyle } from '../../kit/classStyle.ts';
import { DriverName } from '../../kit/DriverName.tsx';
import { Picture } from '../../kit/Picture.tsx';
import { useRaceFlag } from '../../kit/useRaceFlag.ts';
import type { DriverStanding } from '../championship/driverStanding.ts';
import { useDriverStanding } from '../championship/useDriverStanding.ts';
import { CardCar, CardPlate, useCardName, useNumberScale } from './cardPieces.tsx';
import { cardRoom } from './cardRoom.ts';
import { championshipStats, lapsLedBy, lapsLedStat, type PlateStat, pitStat } from './plateStats.ts';
import { StartTab } from './StartTab.tsx';

const enter = { type: 'spring', stiffness: 520, damping: 38, mass: 0.7 } as const;
const leave = { duration: 0.18, ease: [0.55, 0.06, 0.68, 0.19] } as const;
/** The driver as a number plate on a sill, with one line of figures below. */
export function PylonPlate({ car }: { car: StandingsCar }) {
  const classStyle = useClassStyle();
  const scene = useSceneMotion();
  const reduced = motionReduced(useSceneValue(({ ovalPylon }) => ovalPylon.reducedMotion));
  const settings = useSceneValue(({ driverCard }) => driverCard, equal);
  const { pylonPlate: plate, posPrefix } = settings;
  const standing = useStanding(car.custId);
  const stats = usePlateStats(car, standing);
  const profile = profileOf(useDriverProfiles(), car.custId);
  // A null photo also takes no width in `cardRoom`; a set one takes 114 px from the name.
  const photo = settings.showPhoto ? headshotUrl(car.custId, profile?.photoHash) : null;
  const numberScale = useNumberScale();
  // With all five parts at scale 1 the name would get 900 - 454 - 46 - 210 = 190 px. That is under
  // the least of 200, so `cardRoom` drops the car and the name has 390.
  const room = cardRoom(
    {
      plate: true,
      photo,
      make: settings.showMfr,
      badge: plate.badge.show !== 'off',
      car: settings.showCar,
    },
    numberScale,
  );
  const flag = useRaceFlag();
  // Serves as the React key of the pulse, so each change puts a new element in place of the old
  // one. At 0 there is no pulse, and none comes with the plate itself.
  const flagChanges = useFlagChanges(flag);
  const shownPlace = useShownPlace()(car);
  const isLeading = shownPlace === 1;
  // With reduced motion the plate stands at once and leaves in no time. The car hangs on
  // `room.hasCar` and not on the setting, because the name has already been given the car's px
  // where it had to make way.
  return (
    <motion.div
      className="pylon-plate"
      style={{ ...classStyle(car.classColor), '--num-scale': numberScale } as Record<string, string | number>}
      data-race-flag={flag}
      data-prefix={posPrefix}
      data-slot="card"
      initial={reduced ? false : { opacity: 0, x: -40 }}
      animate={{ opacity: 1, x: 0 }}
      exit={
        reduced
          ? { opacity: 0, transition: { duration: 0 } }
          : { opacity: 0, x: -28, transition: scene.transition(leave) }
      }
      transition={scene.transition(enter)}
    >
      {room.hasCar && <CardCar car={car} />}
      <Picture sources={[photo]} className="air-solid driver-photo" data-slot="headshot" />
      <div className="air-card pylon-plate-body">
        <div
          className="air-solid pylon-plate-top"
          data-leader={isLeading ? '' : undefined}
          data-slot="header"
        >
          <CardPlate car={car} hasArt />
          <PlateName car={car} room={room.name} />
          {settings.showMfr && <CarMfrLogo carId={car.carId} fallback={carMakeFromPath(car.carPath)} />}
          <ChampionshipBadgeChip badge={plate.badge} row={standing?.row} cutLine={standing?.cutLine} />
        </div>
        <div className="air-head pylon-plate-sill">
          <i className="pylon-plate-lamp" />
          {isFieldPlace(shownPlace) && (
            <b className="air-big" data-slot="position">
              {posPrefix !== 'never' && <small>P</small>}
              {shownPlace}
            </b>
          )}
          {plate.startingTab && <StartTab car={car} />}
          {flagChanges > 0 && !reduced && <i key={flagChanges} className="pylon-plate-pulse" />}
          <StatLine key={stats.map(({ key }) => key).join()} stats={stats} />
        </div>
      </div>
    </motion.div>
  );
}

function PlateName({ car, room }: { car: StandingsCar; room: number }) {
  const accent = useSceneValue(({ driverCard }) => driverCard.pylonPlate.nameAccent);
  const { name, shown } = useCardName(car, room, 44);
  // A team's name is not taken apart. For a driver the split starts from the whole `name`, since
  // `shown` may already be cut to an initial.
  const isSplit = accent === 'surname' && !isTeamName(name, car);
  const { lead, surname } = isSplit ? surnameApart(name) : { lead: '', surname: shown };
  return (
    <div className="pylon-plate-name">
      {lead && <span className="driver-lead">{lead}</span>}
      <DriverName name={surname} room={room} size={44} />
    </div>
  );
}

/** One figure at a time, or two below each other. */
function StatLine({ stats }: { stats: readonly PlateStat[] }) {
  const { statRotateSec, pylonPlate } = useSceneValue(({ driverCard }) => driverCard, equal);
  // Stacking needs at least one championship figure; without one the chosen layout is passed over
  // and the figures take turns.
  const isStacked = pylonPlate.statLayout === 'stack' && stats.some(isOfChampionship);
  // The parent keys this component by the joined keys of the figures, so another set starts again
  // at 0, while a new value in the same set keeps the step.
  const [step, setStep] = useState(0);
  const turns = !isStacked && stats.length > 1;
  useEffect(() => {
    if (!turns) return;
    // The step only counts up and is wrapped when drawn: with three figures, step 4 shows index 1.
    // The updater form spares the effect a dependency on `step`, which would restart the timer at
    // each turn.
    const turn = setInterval(() => setStep((before) => before + 1), statRotateSec * 1000);
    return () => clearInterval(turn);
  }, [turns, statRotateSec]);

  // Stacked, at most two championship figures are drawn and those with other keys are left out. In
  // turns all of them are in the page, with all but one hidden.
  const lines = isStacked ? stats.filter(isOfChampionship).slice(0, 2) : stats;
  if (lines.length === 0) return null;
  return (
    <div className="pylon-plate-stats" data-stacked={isStacked ? '' : undefined}>
      {lines.map(({ key, label, value, sign, extra }, index) => (
        // Those that wait keep their place, or the plate would change its width at each turn.
        <p key={key} data-slot="statCell" hidden={turns && index !== step % lines.length}>
          <span className="air-say" data-slot="statLabel">
            {label}
          </span>
          <b className="air-big" data-sign={sign} data-slot="statValue">
            {value}
          </b>
          {extra && <em> · {extra}</em>}
        </p>
      ))}
    </div>
  );
}

function isOfChampionship({ key }: PlateStat): boolean {
  return key === 'champ' || key === 'behind' || key === 'cut';
}

/** Read only where the plate shows something of it. */
function useStanding(custId: number): DriverStanding | null {
  // Any championship figure needs the standing, but of the badge's settings just these two do.
  const isAsked = useSceneValue(({ driverCard: { pylonPlate } }) => {
    const { badge, champStats } = pylonPlate;
    return champStats.length > 0 || badge.show === 'aboveCut' || badge.show === 'inField';
  });
  // The hook is called either way, as hooks can't be skipped; the flag tells it whether the
  // standing is wanted.
  return useDriverStanding(custId, isAsked);
}

function usePlateStats(car: StandingsCar, standing: DriverStanding | null): PlateStat[] {
  const t = useTranslate();
  const language = useLanguage();
  const locale = useFormatLocale();
  const { showLapsLed, showPitDelta, pylonPlate } = useSceneValue(({ driverCard }) => driverCard, equal);
  const lapsLed = useTopic('session', ({ raceStats }) => lapsLedBy(car, raceStats)) ?? null;
  const inClass = usePlacesInClass();
  const context = { t, language, locale };
  // The order here is the order of the turns. Each part is a list, so one that is switched off
  // adds nothing, and if all are empty `StatLine` draws nothing.
  return [
    ...(showLapsLed ? lapsLedStat(lapsLed, context) : []),
    ...(showPitDelta ? pitStat(car, inClass, context) : []),
    ...championshipStats(standing, pylonPlate, context),
  ];
}

/** How often the flag has changed since the plate came up. */
function useFlagChanges(flag: string | undefined): number {
  const isKnown = useFlagKnown();
  // Null means that the flag isn't known yet, 'none' that it is known and there is none. Without
  // the difference the first reading would count as a change.
  const now = isKnown ? (flag ?? 'none') : null;
  const [seen, setSeen] = useState({ flag: now, changes: 0 });
  // React allows a component to set its own state while rendering if a condition ends it, and here
  // `seen.flag` equals `now` on the next pass. From null to 'none' the count is 0, from 'none' to
  // a flag it is 1, and a return from null starts at 0 again.
  if (seen.flag !== now) setSeen({ flag: now, changes: seen.flag === null ? 0 : seen.changes + 1 });
  return seen.changes;
}
