/*
 * Shows a card for the car the director has in focus, with its number, signs, driver and team
 * names, and beside them either a career record or the latest results. The focused index picks a
 * car from the standings, and that car's customer id picks its entry in the session's driver
 * context. The helpers of careerContent.ts then choose the block, and without a car or a block
 * nothing is drawn. The identity part measures the width left to it and fits both names to that,
 * so whatever changes the division of the card has to reach it through `shares`.
 */
import './career.css';
import equal from 'fast-deep-equal';
import { AnimatePresence, motion } from 'motion/react';
import { type CSSProperties, use } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { carAssetUrl, carImageKey } from '../../../core/cars/carImage.ts';
import { useStableCarImage } from '../../../core/cars/useStableCarImage.ts';
import { profileOf, useDriverProfiles } from '../../../core/drivers/driverProfiles.ts';
import { headshotUrl } from '../../../core/drivers/headshot.ts';
import { carMakeFromPath } from '../../../core/drivers/names.ts';
import { useOverlayName } from '../../../core/drivers/useOverlayName.ts';
import { useCoverReport } from '../../../core/frame/covers.tsx';
import { FrameRootContext } from '../../../core/frame/frameContexts.ts';
import { useChosenWidth } from '../../../core/frame/useBoardWidth.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { motionReduced } from '../../../core/page/pageKind.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useOverlayThemeId } from '../../../core/theme/useOverlayThemeId.ts';
import { useSceneMotion } from '../../../core/theme/useSceneMotion.ts';
import { CarMfrLogo } from '../../kit/CarMfrLogo.tsx';
import { ClassChip } from '../../kit/ClassChip.tsx';
import { useClassStyle } from '../../kit/classStyle.ts';
import { DriverName } from '../../kit/DriverName.tsx';
import { FittedText } from '../../kit/FittedText.tsx';
import { Flag } from '../../kit/Flag.tsx';
import { NumberPlate } from '../../kit/NumberPlate.tsx';
import { Picture } from '../../kit/Picture.tsx';
import { useNameInRoom } from '../../kit/useNameInRoom.ts';
import { useNumberArt } from '../../kit/useNumberArt.ts';
import { useRoomUpTo } from '../../kit/useRoom.ts';
import { CareerBlock, FormBlock } from './careerBlocks.tsx';
import { careerNameLen, pickCareerLine, resolveBlock } from './careerContent.ts';

/** Who the driver on screen is: the car, the name, and a career or the last results. */
export function CareerCard() {
  const focusedIdx = useTopic('director', ({ focusedCarIdx }) => focusedCarIdx) ?? null;
  // With nobody in focus the index is null, which equals no `carIdx`, so `shownOf` returns null
  // and the card leaves. The deep comparison is needed because `shownOf` builds a new object each
  // time; by identity, each standings update would count as a change.
  const car = useTopic(
    'standings',
    ({ cars }) => shownOf(cars.find(({ carIdx }) => carIdx === focusedIdx)),
    equal,
  );
  const context = useTopic('session', ({ driverContext }) => (car ? driverContext?.[car.custId] : undefined));
  const settings = useSceneValue(({ careerCard }) => careerCard, equal);
  const width = useChosenWidth('career-card');
  const scene = useSceneMotion();
  const classStyle = useClassStyle();

  const line = pickCareerLine(context?.career);
  // Results without a track name are dropped before the block is chosen and before the list is cut
  // to `formCount`. A driver with nothing but unnamed tracks therefore counts as having no form.
  const form = (context?.recentForm ?? []).filter(({ track }) => track.trim() !== '');
  const block = resolveBlock(settings.block, line, form);
  // The condition is the same as the one for drawing the card below; change both together, or the
  // report no longer matches what is on screen.
  useCoverReport('career-card', use(FrameRootContext), car !== null && block !== null);
  // With another width, or other parts, the words have other room.
  const shares = [width, settings.showCar, settings.showPhoto, block].join(' ');
  // With reduced motion the card only fades, for 0.12 s; otherwise it also slides 18 px in from
  // the left and leaves the same way.
  const reduced = motionReduced();
  const away = reduced ? { opacity: 0 } : { opacity: 0, x: -18 };
  // The car index is the key: another car in focus plays an exit and an entrance, while a changed
  // setting or width keeps the same element. `popLayout` takes the leaving card out of the layout,
  // so the new one has its place at once. The form block has `shares` as its key and is mounted
  // anew when the division changes.
  return (
    <AnimatePresence mode="popLayout" initial={false}>
      {car && block && (
        <motion.div
          key={car.carIdx}
          className="air-card career"
          style={{ ...(classStyle(car.classColor) as Record<string, string>), ...(width && { width }) }}
          data-style={settings.style}
          data-slot="card"
          initial={away}
          animate={reduced ? { opacity: 1 } : { opacity: 1, x: 0 }}
          exit={away}
          transition={reduced ? { duration: 0.12 } : scene.transition(slide)}
        >
          <i className="career-rail" data-slot="accentRail" />
          {settings.showCar && <CarBay car={car} scale={settings.carScale} />}
          {settings.showPhoto && <Photo custId={car.custId} />}
          <Identity car={car} shares={shares} />
          {block === 'career' && line ? (
            <CareerBlock line={line} />
          ) : (
            <FormBlock key={shares} results={form.slice(0, settings.formCount)} />
          )}
        </motion.div>
      )}
    </AnimatePresence>
  );
}

const slide = { type: 'spring', stiffness: 380, damping: 34 } as const;

/**
 * The intersection with `object` takes null out of the type, so the parts below need no check of
 * their own.
 */
type ShownCar = ReturnType<typeof shownOf> & object;

/** Positions and times change all the time, and the card shows none of them. */
function shownOf(car: StandingsCar | undefined) {
  if (!car) return null;
  const { carIdx, custId, carNumber, driverName, team, className, classColor } = car;
  const { carId, carPath, paintUrl, country } = car;
  return {
    carIdx,
    custId,
    carNumber,
    driverName,
    team,
    className,
    classColor,
    carId,
    carPath,
    paintUrl,
    country,
  };
}

/** The car before its own number, large. */
function CarBay({ car, scale }: { car: ShownCar; scale: number }) {
  const overrides = useSceneValue(({ carRenderOverrides }) => carRenderOverrides);
  const image = useStableCarImage(carAssetUrl({ carRenderOverrides: overrides }, car), carImageKey(car));
  return (
    <div className="air-livery is-wall career-car" data-slot="backdrop">
      <b style={{ '--len': car.carNumber.length } as CSSProperties} aria-hidden="true">
        {car.carNumber}
      </b>
      <Picture sources={[image]} style={{ transform: `scale(${scale})` }} data-slot="carImage" />
    </div>
  );
}

function Photo({ custId }: { custId: number }) {
  const profile = profileOf(useDriverProfiles(), custId);
  return <Picture sources={[headshotUrl(custId, profile?.photoHash)]} className="air-solid career-photo" />;
}

/**
 * Letter sizes by the class from `careerNameLen`, in which the longest word decides: a word of 14
 * letters gives `l` and so 37.
 */
const nameSizes = { s: 47, m: 42, l: 37 } as const;
/** At most: a narrow card has less. */
const NAME_PX = 380;
/**
 * An upper limit for the team line; the measured room may be less.
 */
const TEAM_PX = 480;

/** `shares`: another text where the card leaves it another part of its width. */
function Identity({ car, shares }: { car: ShownCar; shares: string }) {
  const { showNumberArt, showFlag, showMfr } = useSceneValue(({ careerCard }) => careerCard, equal);
  const numberArt = useNumberArt({ withBuiltIn: true, enabled: showNumberArt });
  const nameOf = useOverlayName('career-card');
  const name = nameOf(car);
  // The second argument is a text that differs with the driver and with the division of the card,
  // the two things that can change the room.
  const [place, room] = useRoomUpTo(TEAM_PX, `${car.custId} ${shares}`);
  // With 430 px measured, the name gets 380 and the team all 430; with 300 px, both get 300.
  const nameRoom = Math.min(NAME_PX, room);
  // The name is fitted at the smallest of the three sizes. Its final size is chosen below from the
  // name as shown, so a shortened name may be written larger than the full one would be.
  const shown = useNameInRoom(useOverlayThemeId('career-card'), nameOf, nameRoom, nameSizes.l)(car);
  // A missing or blank team gives no line. The comparison below uses the full name, not the
  // shortened one, so a team named after its driver isn't repeated.
  const team = car.team?.trim();
  return (
    <div className="air-solid career-who">
      <div className="career-signs">
        <NumberPlate carNumber={car.carNumber} art={numberArt(car)} />
        {showFlag && <Flag country={car.country} />}
        <ClassChip name={car.className} />
        {showMfr && (
          <CarMfrLogo carId={car.carId} fallback={carMakeFromPath(car.carPath)} slot="manufacturerLogo" />
        )}
      </div>
      <div ref={place} className="career-names">
        <DriverName name={shown} room={nameRoom} size={nameSizes[careerNameLen(shown)]} />
        {team && team !== name && (
          <FittedText text={team} room={room} size={23} className="career-team" slot="teamName" />
        )}
      </div>
    </div>
  );
}
