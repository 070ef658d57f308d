// What the cards about a league's past are made of.
import './historyCards.css';
import type { CSSProperties, ReactNode } from 'react';
import { BLANK_IMAGE, carAssetUrl, carImageKey } from '../../../core/cars/carImage.ts';
import { useStableCarImage } from '../../../core/cars/useStableCarImage.ts';
import { profileOf, useDriverProfiles } from '../../../core/drivers/driverProfiles.ts';
import { headshotUrl } from '../../../core/drivers/headshot.ts';
import { useNamesakes } from '../../../core/drivers/useNamesakes.ts';
import { useHideFlags } from '../../../core/frame/useHideFlags.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { FittedText } from '../../../overlays/kit/FittedText.tsx';
import { Flag } from '../../../overlays/kit/Flag.tsx';
import { nameForms } from '../../../overlays/kit/nameForms.ts';
import { splitNvName } from '../../../overlays/kit/norvane/nvText.ts';
import { Picture } from '../../../overlays/kit/Picture.tsx';
import { useFirstPicture } from '../../../overlays/kit/pictures.ts';
import { useLongestForm, useNameRuler } from '../../../overlays/kit/useNameInRoom.ts';
import { isSharedLine, lineParts } from './driverNames.ts';
import type { Entry } from './useEntries.ts';

interface NameProps {
  name: string;
  /** Width of its place in px. */
  room: number;
  /** Type size in px, where it has room. */
  size: number;
}

/** Names that have no room at this size are hard to read. */
const EASY_PX = 19;

/** Shorter forms of a driver's name where the whole one would be too small; last names that share a line stay. */
export function useLineInRoom(): (line: string, room: number) => string {
  const longest = useLongestForm('norvane');
  const hasNamesake = useNamesakes();
  return (line, room) =>
    isSharedLine(line) ? line : longest(nameForms(line, hasNamesake(line)), room, EASY_PX);
}

/** First name and surname on one line: a long name gets narrower, then smaller, then shorter. */
export function NameLine({ name, room, size }: NameProps) {
  const { first, last } = lineParts(useLineInRoom()(name, room));
  const style = {
    '--len': useNameRuler('norvane')(`${first} ${last}`.trim()),
    '--room': room,
    '--size': size,
  } as CSSProperties;
  return (
    <span className="air-fit nv-hc-name" style={style} data-slot="driverName">
      {first && <span className="nv-lt">{first} </span>}
      <b>{last}</b>
    </span>
  );
}

/** Such letters take more room than others. */
const BOLD = 0.94;

/** The first name above the surname, which has the room for itself. */
export function StackedName({ name, room, size }: NameProps) {
  const { first, last } = splitNvName(name);
  return (
    <>
      {first && <span className="nv-hc-first">{first}</span>}
      <FittedText text={last} room={room * BOLD} size={size} className="nv-hc-last" slot="driverName" />
    </>
  );
}

interface TeamProps {
  team: string;
  country: string | null;
  /** Of the team's name, px. */
  room: number;
  size: number;
}

/** Below the driver's name; absent without both. */
export function TeamLine({ team, country, room, size }: TeamProps) {
  if (!team && !country) return null;
  return (
    <span className="nv-hc-line">
      <Flag country={country} />
      {team && <FittedText text={team} room={room} size={size} slot="teamName" />}
    </span>
  );
}

/** In a list whose names begin below each other. Its place stays free where only others have one: `isListed`. */
export function ListFlag({ country, isListed }: { country: string | null; isListed: boolean }) {
  const isHidden = useHideFlags();
  if (country || isHidden || !isListed) return <Flag country={country} />;
  return <span className="nv-hc-no-flag" />;
}

/** The number in its frame, or the picture that the operator has uploaded for it. */
export function CarNumber({ carNumber, art }: { carNumber: string; art: readonly string[] }) {
  if (!carNumber) return null;
  return (
    <span className="nv-hc-number" data-slot="carNumber">
      <Picture sources={art} alt={carNumber}>
        <b>{carNumber}</b>
      </Picture>
    </span>
  );
}

export interface Pictures {
  readonly photo: string | null;
  readonly car: string | null;
}

/** A driver's photo and today's car; null for what is switched off or can't be had. */
export function usePictures(
  custId: number,
  entry: Entry | null,
  has: { readonly photo: boolean; readonly car: boolean },
): Pictures {
  const profile = profileOf(useDriverProfiles(), custId);
  const carRenderOverrides = useSceneValue((config) => config.carRenderOverrides);
  const wanted = has.car && entry ? carAssetUrl({ carRenderOverrides }, entry) : null;
  const car = useStableCarImage(wanted, entry ? carImageKey(entry) : '');
  return {
    photo: useFirstPicture([has.photo ? headshotUrl(custId, profile?.photoHash) : null]),
    car: useFirstPicture([car === BLANK_IMAGE ? null : car]),
  };
}

export function DriverPhoto({ pictures: { photo } }: { pictures: Pictures }) {
  return photo && <Picture sources={[photo]} className="nv-hc-photo" data-slot="headshot" />;
}

export function CarBay({ pictures: { car } }: { pictures: Pictures }) {
  return (
    car && (
      <span className="air-livery is-wall nv-hc-car">
        <Picture sources={[car]} data-slot="carImage" />
      </span>
    )
  );
}

/** Beside or in the head of a card; absent without any picture. */
export function MediaPanel({ pictures, children }: { pictures: Pictures; children?: ReactNode }) {
  if (!pictures.photo && !pictures.car) return null;
  return (
    <div className="nv-hc-media">
      <DriverPhoto pictures={pictures} />
      <CarBay pictures={pictures} />
      {children}
    </div>
  );
}
