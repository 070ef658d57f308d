import equal from 'fast-deep-equal';
import { motion } from 'motion/react';
import type { CSSProperties } from 'react';
import type { DriverProfile, StandingsCar } from '../../../../common/domain/live/payloads.ts';
import { profileOf, socialNetworks, useDriverProfiles } from '../../../core/lib/driverProfiles.ts';
import { headshotUrl } from '../../../core/lib/headshot.ts';
import { carMakeFromPath } from '../../../core/lib/names.ts';
import { useOverlayName } from '../../../core/lib/useOverlayName.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { splitSpotlightName } from '../../../logic/boards/splitSpotlightName.ts';
import { CarMfrLogo } from '../kit/CarMfrLogo.tsx';
import { ClassChip } from '../kit/ClassChip.tsx';
import { useClassStyle } from '../kit/classStyle.ts';
import { DriverName } from '../kit/DriverName.tsx';
import { DriverSponsorStrip } from '../kit/DriverSponsorStrip.tsx';
import { useEntrance } from '../kit/entrance.ts';
import { Picture } from '../kit/Picture.tsx';
import { TyreChip } from '../kit/TyreChip.tsx';
import { useRaceFlag } from '../kit/useRaceFlag.ts';
import {
  CardCar,
  CardCountry,
  CardPlace,
  CardPlate,
  StatCells,
  useCardStats,
  useIsNumberForward,
} from './cardPieces.tsx';
import { DriverCardSectorStrip } from './DriverCardSectorStrip.tsx';
import { DriverStory } from './DriverStory.tsx';
import type { SectorBests } from './useSectorBests.ts';

/** For the longest names: with all that stands beside them they fill the card's place, 900 px. */
const NAME_PX = 560;

interface Props {
  car: StandingsCar;
  /** The card speaks in sentences. */
  tellsStory: boolean;
  /** Shown in place of figures and sentences. */
  sectorBests: SectorBests | null;
}

/** Place and number at the left, who it is, and what there is to tell. */
export function ClassicCard({ car, tellsStory, sectorBests }: Props) {
  const classStyle = useClassStyle();
  const settings = useSceneValue(({ driverCard }) => driverCard, equal);
  const profile = profileOf(useDriverProfiles(), car.custId);
  const isForward = useIsNumberForward() || tellsStory;
  const allStats = useCardStats(car);
  const hasPlate = isForward || settings.stats.includes('num');
  const stats = tellsStory ? [] : allStats.filter(({ key }) => key !== 'num');
  const photo = settings.showPhoto ? headshotUrl(car.custId, profile?.photoHash) : null;
  const sponsor = settings.sponsorLogos === 'off' ? null : <DriverSponsorStrip custId={car.custId} />;
  const isSponsorBeside = settings.sponsorLogos === 'header' || settings.sponsorLogos === 'corner';
  const beside =
    (photo ? 114 : 0) +
    (settings.showCar ? 200 : 0) +
    (sponsor && isSponsorBeside ? 140 : 0) +
    (tellsStory && !sectorBests ? 260 : 0);
  return (
    <motion.div
      className="air-card driver-card"
      style={classStyle(car.classColor) as Record<string, string>}
      data-race-flag={useRaceFlag()}
      data-sponsor-slot={sponsor ? settings.sponsorLogos : undefined}
      data-slot="card"
      {...useEntrance('card')}
    >
      <div className="driver-side">
        <CardPlace classPosition={car.classPosition} />
        {hasPlate && <CardPlate car={car} hasArt={isForward} />}
      </div>
      <Picture sources={[photo]} className="air-solid driver-photo" data-slot="headshot" />
      <div className="driver-main">
        <div className="air-solid driver-id" data-slot="header">
          <Identity
            car={car}
            tellsStory={tellsStory}
            room={NAME_PX - beside}
            profile={settings.showSocials ? profile : null}
            isLow={sectorBests !== null}
          />
          {settings.sponsorLogos === 'header' && sponsor}
        </div>
        {(sectorBests || stats.length > 0) && (
          <div className="air-head air-cells driver-data">
            {sectorBests ? (
              <DriverCardSectorStrip car={car} bests={sectorBests} />
            ) : (
              <StatCells stats={stats} />
            )}
            {settings.sponsorLogos === 'footer' && sponsor}
          </div>
        )}
      </div>
      {tellsStory && !sectorBests && <DriverStory car={car} />}
      <CardCar car={car} />
      {settings.sponsorLogos === 'corner' && sponsor}
    </motion.div>
  );
}

interface IdentityProps {
  car: StandingsCar;
  tellsStory: boolean;
  /** Px for the name. */
  room: number;
  /** Whose handles are shown. */
  profile: DriverProfile | null;
  /** Something stands below. */
  isLow: boolean;
}

function Identity({ car, tellsStory, room, profile, isLow }: IdentityProps) {
  const showMfr = useSceneValue(({ driverCard }) => driverCard.showMfr);
  const name = useOverlayName('driver-card')(car);
  const team = car.team?.trim();
  const isTeam = name === team;
  const { lead, surname } = tellsStory && !isTeam ? splitSpotlightName(name) : { lead: '', surname: name };
  const handles = socialHandles(profile);
  const isTight = handles.length > 0 || (lead !== '' && isLow);
  return (
    <div className="driver-who" data-lines={handles.length > 0 || lead ? 3 : 2}>
      {lead && <span className="driver-lead">{lead}</span>}
      <div className="driver-name">
        <DriverName name={surname} room={room} size={isTight ? 36 : 47} />
        <CardCountry country={car.country} />
        <TyreChip code={car.tyreCompound} />
        {tellsStory && showMfr && (
          <CarMfrLogo carId={car.carId} fallback={carMakeFromPath(car.carPath)} slot="manufacturerLogo" />
        )}
      </div>
      <div className="driver-team">
        <ClassChip name={car.className} />
        {team && !isTeam && (
          <span className="air-note" style={{ '--len': team.length } as CSSProperties} data-slot="teamName">
            {team}
          </span>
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

const marks = { twitch: 'TW', youtube: 'YT', x: 'X', instagram: 'IG', tiktok: 'TT', discord: 'DC' };

function socialHandles(profile: DriverProfile | null) {
  return socialNetworks.flatMap(({ id }) => {
    const handle = profile?.socials?.[id]?.trim();
    return handle ? [{ id, mark: marks[id], handle }] : [];
  });
}
