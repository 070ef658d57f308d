/*
 * Announces the round that comes next: its picture, name and track, a line of facts and the
 * sponsors' logos. The main component reads the round from the season's meta data and decides
 * whether there is enough to show. Whether the picture is drawn sets the room for the words, and
 * that one width goes to each fitted text and on to Facts, which divides it among its entries. The
 * logos are built once and placed above the body, in it or below it.
 */
import equal from 'fast-deep-equal';
import { yazrekNextRound } from '#common/domain/scene/yazrek/nextRound.ts';
import { FrameCover } from '../../../core/frame/FrameCover.tsx';
import { useSceneClass } from '../../../core/frame/useSceneClass.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { overlayBaseUrl, resolveMediaPath } from '../../../core/server/serverAddress.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { BrandMark } from '../../kit/BrandMark.tsx';
import { FittedText } from '../../kit/FittedText.tsx';
import { Picture } from '../../kit/Picture.tsx';
import { useYazrekSeason } from './useYazrekSeason.ts';
import { YazrekCard } from './YazrekCard.tsx';
import type { NextRound } from './yazrekMeta.ts';

/** Of the words, in px: beside the round's picture, and without it. */
const ROOM = { beside: 540, alone: 792 };

/** Where the season goes on. */
export function YazrekNextRound() {
  useSceneClass();
  const t = useTranslate();
  const settings = useSceneValue((config) => config.yazrekNextRound ?? yazrekNextRound.of.fallback, equal);
  const { isActive, meta } = useYazrekSeason();
  const next = meta?.nextRound ?? null;
  // A round with number 0 and neither name nor track counts as none, even if it has a date. A
  // track alone is enough to bring the card up, and the round number is then left out.
  const isShown = isActive && next !== null && (next.round > 0 || next.name !== '' || next.track !== '');
  // The comparison with true also covers a missing round, so withArt implies that next is not
  // null.
  const withArt = settings.showArt && next?.hasArt === true;
  const room = withArt ? ROOM.beside : ROOM.alone;
  const { textScale, sponsorLogos } = settings;
  // One element for three possible spots, of which the setting matches one at a time; "off" gives
  // false, which React draws as nothing.
  const logos = sponsorLogos !== 'off' && <SponsorLogos place={sponsorLogos} />;
  return (
    <YazrekCard identity={next?.round ?? 0} className="yz-next" textScale={textScale}>
      {isShown && (
        <>
          <FrameCover overlay="yazrek-next-round" />
          {sponsorLogos === 'header' && logos}
          <div className="air-solid yz-next-body" data-art={withArt ? '' : undefined}>
            {withArt && (
              <div className="yz-art" data-slot="eventArt">
                <Picture sources={[eventArtUrl(next.round, settings.artVariant)]} alt={meta?.seasonName}>
                  <BrandMark className="yz-art-mark" nameClassName="air-say yz-art-name" />
                </Picture>
              </div>
            )}
            <div className="yz-next-words">
              <p className="air-say yz-eyebrow">
                <FittedText
                  text={settings.eyebrow.trim() || t('overlay.yazrek.nextRound')}
                  room={room}
                  lines={2}
                  size={Math.min(26, 19 * textScale)}
                  className="air-say"
                  slot="eyebrow"
                />
                {next.round > 0 && (
                  <span className="is-soft" data-slot="round">
                    {t('overlay.yazrek.round', { n: next.round })}
                    {next.playoffRound !== null &&
                      ` · ${t('overlay.yazrek.playoffRound', { n: next.playoffRound })}`}
                  </span>
                )}
              </p>
              {next.name && next.name !== next.track && (
                <FittedText
                  text={next.name}
                  room={room}
                  size={58 * textScale}
                  className="air-say"
                  slot="eventName"
                />
              )}
              {next.track && <FittedText text={next.track} room={room} size={26 * textScale} slot="track" />}
              <Facts next={next} settings={settings} room={room} />
            </div>
            {sponsorLogos === 'corner' && logos}
          </div>
          {sponsorLogos === 'footer' && logos}
        </>
      )}
    </YazrekCard>
  );
}

interface FactsProps {
  next: NextRound;
  settings: { showRaceLength: boolean; showBroadcast: boolean; showSponsor: boolean; textScale: number };
  /**
   * Px for the whole line, shared by all facts.
   */
  room: number;
}

/**
 * Gives each fact a part of the line in proportion to its letters, so that a long sponsor name
 * gets more room than a short date.
 */
function Facts({ next, settings, room }: FactsProps) {
  const { date, raceLength, broadcastDate, broadcastText, sponsor } = next;
  // The day is put before the broadcast text only where it differs from the race day: race "12
  // Oct", broadcast "11 Oct" and "19:30" give "11 Oct - 19:30", while the same day gives "19:30".
  // A broadcast date without a text shows nothing.
  const broadcast =
    broadcastText && broadcastDate && broadcastDate !== date
      ? `${broadcastDate} - ${broadcastText}`
      : broadcastText;
  // The order here is the order on the card. A fact that is switched off becomes an empty text and
  // falls to the same filter as one that has no value, so neither takes up room.
  const facts = [
    { slot: 'date', text: date },
    { slot: 'raceLength', text: settings.showRaceLength ? raceLength : '' },
    { slot: 'broadcastLine', text: settings.showBroadcast ? broadcast : '' },
    { slot: 'sponsorName', text: settings.showSponsor ? sponsor : '' },
  ].filter(({ text }) => text);
  const letters = facts.reduce((sum, { text }) => sum + text.length, 0);
  // First 33 px go off for each fact, then the rest is divided by letters. "12 Oct", "45 laps" and
  // "19:30" have 18 letters: in 792 px that is (792 - 99) / 18 = 38.5 px a letter, so the date
  // gets 231 px. Beside the picture, 540 px leave 24.5 a letter. The 1 keeps the division valid
  // when there are no facts.
  const each = (room - facts.length * 33) / Math.max(1, letters);
  return (
    <p className="air-cells yz-facts">
      {facts.map(({ slot, text }) => (
        <span key={slot}>
          <FittedText
            text={text}
            room={Math.max(24, text.length * each)}
            size={24 * settings.textScale}
            className=""
            slot={slot}
          />
        </span>
      ))}
    </p>
  );
}

/**
 * The round number is the file name; dark adds a query, so round 4 ends in "4?dark=1", and light
 * has none.
 */
export function eventArtUrl(round: number, variant: 'light' | 'dark'): string {
  return `${overlayBaseUrl()}/assets/yazrek/event/${round}${variant === 'dark' ? '?dark=1' : ''}`;
}

/**
 * Draws the images in their configured order. The key joins index and image, so the same logo may
 * be listed twice without a clash of keys.
 */
function SponsorLogos({ place }: { place: 'footer' | 'header' | 'corner' }) {
  const images = useSceneValue((config) => config.sponsors.images);
  // The corner takes just the first image, the strips above and below take them all.
  const shown = place === 'corner' ? images.slice(0, 1) : images;
  // Without images there is no element at all, so no empty strip is left on the card.
  if (shown.length === 0) return null;
  return (
    <div className={place === 'corner' ? 'yz-logos' : 'air-head yz-logos'} data-place={place}>
      {shown.map((image, index) => (
        <Picture key={`${index}:${image}`} sources={[resolveMediaPath(image)]} />
      ))}
    </div>
  );
}
