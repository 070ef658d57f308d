/*
 * Lays out the driver card from left to right: place and number, photo, identity above a foot,
 * then the sentences and the car. ClassicCard first settles which parts appear, since sentences,
 * sectors, figures and sponsor share the space, and cardRoom turns that choice into the pixels
 * handed to Identity and the sector strip. Identity then picks its type sizes by the lines it has
 * to hold. The sentences and the sector strip are loaded when a card needs them.
 */
import equal from 'fast-deep-equal';
import { motion } from 'motion/react';
import type { DriverProfile, StandingsCar } from '#common/domain/live/payloads.ts';
import { surnameApart } from '#common/race/driverNames.ts';
import { profileOf, socialNetworks, useDriverProfiles } from '../../../core/drivers/driverProfiles.ts';
import { headshotUrl } from '../../../core/drivers/headshot.ts';
import { carMakeFromPath, isTeamName } from '../../../core/drivers/names.ts';
import { lazyPage } from '../../../core/page/lazyPage.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { CarMfrLogo } from '../../kit/CarMfrLogo.tsx';
import { ClassChip } from '../../kit/ClassChip.tsx';
import { useClassStyle } from '../../kit/classStyle.ts';
import { DriverName } from '../../kit/DriverName.tsx';
import { DriverSponsorStrip } from '../../kit/DriverSponsorStrip.tsx';
import { useEntrance } from '../../kit/entrance.ts';
import { FittedText } from '../../kit/FittedText.tsx';
import { Picture } from '../../kit/Picture.tsx';
import { TyreChip } from '../../kit/TyreChip.tsx';
import { useDriverSponsors } from '../../kit/useDriverSponsors.ts';
import { useRaceFlag } from '../../kit/useRaceFlag.ts';
import { useRoomUpTo } from '../../kit/useRoom.ts';
import {
  CardCar,
  CardCountry,
  CardPlace,
  CardPlate,
  StatCells,
  useCardName,
  useCardStats,
  useIsNumberForward,
  useNumberScale,
} from './cardPieces.tsx';
import { cardRoom, SPONSOR_PX } from './cardRoom.ts';
import { StartTab } from './StartTab.tsx';

/**
 * Both loaders stand outside the component, so lazyPage is given the same function at each render
 * and not a new one.
 */
const loadStory = () => import('./DriverStory.tsx').then((m) => m.DriverStory);
const loadSectorStrip = () => import('./DriverCardSectorStrip.tsx').then((m) => m.DriverCardSectorStrip);

interface Props {
  car: StandingsCar;
  /** The card speaks in sentences. */
  tellsStory: boolean;
  /** Shown in place of figures and sentences. */
  hasSectors: boolean;
}

/** Place and number at the left, who it is, and what there is to tell. */
export function ClassicCard({ car, tellsStory, hasSectors }: Props) {
  const classStyle = useClassStyle();
  const settings = useSceneValue(({ driverCard }) => driverCard, equal);
  const profile = profileOf(useDriverProfiles(), car.custId);
  // A card that speaks in sentences shows its number with art even where the number isn't forward
  // otherwise.
  const isForward = useIsNumberForward() || tellsStory;
  const allStats = useCardStats(car);
  const hasPlate = isForward || settings.stats.includes('num');
  // Sectors win over sentences. A card with both flags set loads the strip, leaves the story out
  // and lets Identity show the start tab, as no sentence can tell the start then.
  const hasStory = tellsStory && !hasSectors;
  const Story = hasStory && lazyPage(loadStory);
  const SectorStrip = hasSectors && lazyPage(loadSectorStrip);
  // The number is left out of the figures because the plate at the left already shows it. A card
  // of the sentence kind has no figures at all, even while its sectors are shown.
  const stats = tellsStory ? [] : allStats.filter(({ key }) => key !== 'num');
  const photo = settings.showPhoto ? headshotUrl(car.custId, profile?.photoHash) : null;
  const sponsorAt = useSponsorPlace(car, hasStory);
  // One element for three possible places; sponsorAt decides which of header, footer or corner
  // gets it.
  const sponsor = <DriverSponsorStrip custId={car.custId} />;
  // Without sectors or figures, a sponsor in the footer is enough to open the foot, and Identity
  // has less height then.
  const hasFoot = hasSectors || stats.length > 0 || sponsorAt === 'footer';
  const numberScale = useNumberScale();
  // What is claimed here must match what is rendered below, or names are fitted to the wrong
  // width. A sponsor in the footer isn't claimed: it takes its SPONSOR_PX from the sector strip's
  // room instead.
  const room = cardRoom(
    {
      plate: true,
      flag: true,
      tyre: car.tyreCompound,
      photo,
      sponsor: sponsorAt === 'header',
      // With a car it stands above that.
      corner: sponsorAt === 'corner' && !settings.showCar,
      story: hasStory,
      car: settings.showCar,
    },
    numberScale,
  );
  return (
    <motion.div
      className="air-card driver-card"
      style={
        { ...classStyle(car.classColor), '--num-scale': hasPlate ? numberScale : 1 } as Record<
          string,
          string | number
        >
      }
      data-race-flag={useRaceFlag()}
      data-sponsor-slot={sponsorAt}
      data-slot="card"
      {...useEntrance('card')}
    >
      <div className="driver-side">
        <CardPlace car={car} />
        {hasPlate && <CardPlate car={car} hasArt={isForward} />}
      </div>
      <Picture sources={[photo]} className="air-solid driver-photo" data-slot="headshot" />
      <div className="driver-main">
        <div className="air-solid driver-id" data-slot="header">
          <Identity
            car={car}
            tellsStory={tellsStory}
            room={room.name}
            profile={settings.showSocials ? profile : null}
            isLow={hasFoot}
            hasTab={tellsStory && !hasStory}
          />
          {sponsorAt === 'header' && sponsor}
        </div>
        {hasFoot && (
          <div className="air-head driver-data">
            {SectorStrip ? (
              <SectorStrip car={car} room={room.main - (sponsorAt === 'footer' ? SPONSOR_PX : 0)} />
            ) : (
              <div className="air-cells driver-cells">
                <StatCells stats={stats} />
              </div>
            )}
            {sponsorAt === 'footer' && sponsor}
          </div>
        )}
      </div>
      {Story && <Story car={car} />}
      <div className="air-solid driver-end">
        {sponsorAt === 'corner' && sponsor}
        {room.hasCar && <CardCar car={car} />}
      </div>
    </motion.div>
  );
}

/** Undefined without a sponsor to show. Sentences leave no room beside the name. */
function useSponsorPlace({ custId }: StandingsCar, hasStory: boolean) {
  const place = useSceneValue(({ driverCard }) => driverCard.sponsorLogos);
  const hasSponsor = useDriverSponsors(custId) !== null;
  // Both hooks above run before this return, so their order stays the same whether or not there is
  // a sponsor.
  if (place === 'off' || !hasSponsor) return undefined;
  // With sentences, 'header' becomes 'footer', which in turn makes hasFoot true and the identity
  // smaller. 'corner' and 'footer' stay as set.
  return hasStory && place === 'header' ? 'footer' : place;
}

interface IdentityProps {
  car: StandingsCar;
  /**
   * Lets the name be split over two lines and the maker's logo be shown.
   */
  tellsStory: boolean;
  /** Px for the name. */
  room: number;
  /** Whose handles are shown. */
  profile: DriverProfile | null;
  /** Something stands below. */
  isLow: boolean;
  /** Tells where the driver started, which the sentences do otherwise. */
  hasTab: boolean;
}

function Identity({ car, tellsStory, room, profile, isLow, hasTab }: IdentityProps) {
  const hasMake = useSceneValue(({ driverCard }) => driverCard.showMfr) && tellsStory;
  const handles = socialHandles(profile);
  // 47 is the largest type size of the name, the same as DriverName gets below when there is no
  // lack of height.
  const { name, shown } = useCardName(car, room, 47);
  // A missing or blank team name hides the team, as does one equal to the name already shown.
  const team = car.team?.trim();
  // The first part of the name gets a line of its own, but not for a team's name, which has no
  // surname, and not when handles and a foot both need height. The start tab stands on that same
  // line, so it comes and goes with it.
  const isSplit = tellsStory && !isTeamName(name, car) && !(isLow && handles.length > 0);
  // The split starts from the full name, not from the form fitted to one line. Unsplit, the fitted
  // form is shown and the empty lead counts as no extra line below.
  const { lead, surname } = isSplit ? surnameApart(name) : { lead: '', surname: shown };
  // It may go on below the flag, as far as the class leaves it room.
  const [teamPlace, teamRoom] = useRoomUpTo(room + (hasMake ? -20 : 40), car.carIdx);
  // Handles or a lead line add to the name and team lines, so the team shrinks from 23 to 18.
  const isThree = handles.length > 0 || lead !== '';
  // The name shrinks from 47 to 34 for handles, but for a lead line just when a foot stands below
  // too. So a split name without handles or foot keeps 47 over a team of 18; with a foot it is 34
  // over 18.
  const isTight = handles.length > 0 || (lead !== '' && isLow);
  return (
    <div className="driver-who">
      {isSplit && (
        <div className="driver-lead">
          {lead}
          {hasTab && <StartTab car={car} />}
        </div>
      )}
      <div className="driver-name">
        <DriverName name={surname} room={room} size={isTight ? 34 : 47} />
        <CardCountry country={car.country} />
        <TyreChip code={car.tyreCompound} />
      </div>
      <div className="driver-team">
        <ClassChip name={car.className} />
        {team && team !== name && (
          <span ref={teamPlace} className="driver-crew">
            <FittedText text={team} room={teamRoom} size={isThree ? 18 : 23} slot="teamName" />
          </span>
        )}
        {hasMake && (
          <CarMfrLogo carId={car.carId} fallback={carMakeFromPath(car.carPath)} slot="manufacturerLogo" />
        )}
      </div>
      {handles.length > 0 && (
        <ul className="driver-socials">
          {handles.map(({ id, mark, handle }) => (
            <li key={id} data-platform={id}>
              <b className="air-tag">{mark}</b>
              {handle}
            </li>
          ))}
        </ul>
      )}
    </div>
  );
}

/**
 * Keyed by the ids in socialNetworks: a network added there needs its mark here.
 */
const marks = { twitch: 'TW', youtube: 'YT', x: 'X', instagram: 'IG', tiktok: 'TT', discord: 'DC' };

function socialHandles(profile: DriverProfile | null) {
  // Handles come in the order of socialNetworks, whatever the order in the profile. A null profile
  // gives an empty list, which Identity reads as no line for handles.
  return socialNetworks.flatMap(({ id }) => {
    // A handle of nothing but spaces becomes empty and is dropped like a missing one.
    const handle = profile?.socials?.[id]?.trim();
    return handle ? [{ id, mark: marks[id], handle }] : [];
  });
}
