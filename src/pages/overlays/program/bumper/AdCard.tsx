/*
 * Draws a sponsor's advert that has no file of its own to play: the logo on its paper, with words
 * beneath or in place of it. AdCard resolves the logo's address once and uses it both to choose
 * the tone of the paper and to draw the logo. Templates that leave the race a window go to AdFrame
 * with a finished logo element; the others go to Card, which picks the layout by template.
 */
import type { MediaItem } from '#common/domain/scene/media/item.ts';
import { useSponsorBay } from '../../../core/logos/sponsorBay.ts';
import { resolveMediaPath } from '../../../core/server/serverAddress.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { BrandMark } from '../../kit/BrandMark.tsx';
import { FittedText } from '../../kit/FittedText.tsx';
import { AdFrame } from './AdFrame.tsx';
import { AdLogo } from './AdLogo.tsx';
import { isFrameTemplate } from './bumperFrameGeometry.ts';

/**
 * The kicker shares the foot with this tagline, so it gets less room than one that has the row to
 * itself.
 */
const TAGLINE_ROOM = 1120;
const CENTRED_ROOM = 1760;

/** A card made of the sponsor's logo and words. */
export function AdCard({ item }: { item: MediaItem }) {
  const logo = item.logo ? resolveMediaPath(item.logo) : null;
  // While no tone is known for a logo the paper counts as light; without a logo the attribute is
  // left out altogether.
  const bay = useSponsorBay(logo);
  return (
    <div className="bmp-ad" data-paper={logo ? (bay ?? 'light') : undefined}>
      {isFrameTemplate(item.template) ? (
        <AdFrame item={item} logo={<AdLogo src={logo} />} />
      ) : (
        <Card item={item} logo={logo} />
      )}
    </div>
  );
}

function Card({ item, logo }: { item: MediaItem; logo: string | null }) {
  const t = useTranslate();
  // Without a logo the name says whose advert it is: never an empty picture.
  const name = logo ? '' : item.name.trim();
  // A blank tagline falls back to the name, which is empty when there is a logo. So a logo without
  // a tagline stands with no words below it, and without a logo the sponsor's name takes the
  // tagline's place.
  const tagline = item.tagline?.trim() || name;
  switch (item.template) {
    case 'logo-tagline':
      return (
        <div className="bmp-card t-logo-tagline">
          <AdLogo src={logo} />
          {tagline && (
            <div className="bmp-foot">
              <FittedText className="bmp-tagline" text={tagline} room={CENTRED_ROOM} lines={2} size={104} />
            </div>
          )}
        </div>
      );
    case 'sponsor-race-moment':
    case 'sponsor-winner': {
      const isWinner = item.template === 'sponsor-winner';
      return (
        <div className={`bmp-card ${isWinner ? 't-winner' : 't-race-moment'}`}>
          <AdLogo src={logo} />
          <div className="bmp-foot">
            {isWinner ? (
              <div className="bmp-kicker bmp-kicker-gold">
                <FittedText className="air-say" text={t('overlay.openWheel.winner')} room={520} size={104} />
              </div>
            ) : (
              <div className="bmp-kicker">
                <BrandMark className="bmp-kicker-logo" onDark />
                <span aria-hidden="true">{' · '}</span>
                <FittedText className="air-say" text={t('overlay.bumper.raceMoment')} room={330} size={36} />
              </div>
            )}
            {tagline && (
              <FittedText className="bmp-tagline" text={tagline} room={TAGLINE_ROOM} lines={2} size={132} />
            )}
          </div>
        </div>
      );
    }
    // Also taken when an item has no template or an unfamiliar one. The tagline is not shown here:
    // it is either the logo or the name.
    default:
      return (
        <div className="bmp-card t-logo">
          {name ? (
            <div className="bmp-name">
              <FittedText className="bmp-tagline" text={name} room={CENTRED_ROOM} lines={2} size={132} />
            </div>
          ) : (
            <AdLogo src={logo} />
          )}
        </div>
      );
  }
}
