/*
 * Draws the lower parts of the race information card: the pager, the season's rounds, the crew,
 * the sponsors and a partner's billboard. They keep no state and set no timers: the caller turns
 * the pages and mounts the billboard, and the animations here start from that. Crew and Sponsors
 * draw nothing when their lists are empty.
 */
import { motion } from 'motion/react';
import type { CSSProperties } from 'react';
import type { RaceInfo } from '#common/domain/scene/raceInfo.ts';
import type { PartnerMark } from '../../../core/logos/partnerMarks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { resolveMediaPath } from '../../../core/server/serverAddress.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import type { SeasonStripItem } from '../../../logic/boards/raceInfoCard.ts';
import { FittedText } from '../../kit/FittedText.tsx';
import { Picture } from '../../kit/Picture.tsx';
import { TrackOutline } from '../../kit/TrackOutline.tsx';

/** The line fills while the page stays. */
export function Pager({ page, pages, dwellSec }: { page: number; pages: number; dwellSec: number }) {
  const t = useTranslate();
  // Pages count from 0, so the first of three reads 1/3. The key mounts the line anew with each
  // page; without it the line would fill once and then stay full.
  return (
    <div className="ri-pager">
      <span>
        {t('overlay.raceInfo.pager.set')} <b>{page + 1}</b>/{pages}
      </span>
      {Array.from({ length: pages }, (_, index) => (
        <i key={index} className="ri-dot" data-on={index === page ? '' : undefined} />
      ))}
      <span className="air-line">
        <motion.i
          key={page}
          className="ri-dwell"
          initial={{ scaleX: 0 }}
          animate={{ scaleX: 1 }}
          transition={{ duration: dwellSec, ease: 'linear' }}
        />
      </span>
    </div>
  );
}

/** The rounds of the season; the line counts those that are done. */
export function Season({ items }: { items: readonly SeasonStripItem[] }) {
  const t = useTranslate();
  // Rounds in any other state don't count: 3 done of 12 fill a quarter of the line.
  const done = items.filter(({ state }) => state === 'done').length;
  // The labels share 1680 px, with at most 200 each: 8 rounds get 200 px, 12 get 140.
  return (
    <div className="ri-season">
      <div className="air-line" style={{ '--v': done / items.length } as CSSProperties}>
        <i />
      </div>
      <ol>
        {items.map(({ key, trackId, state, round }) => (
          <li key={key} data-state={state}>
            <TrackOutline trackId={trackId} />
            <FittedText
              text={t('overlay.raceInfo.venue.round', { n: round })}
              room={Math.min(200, 1680 / items.length)}
              size={21}
              className=""
            />
          </li>
        ))}
      </ol>
    </div>
  );
}

/**
 * A heading of nothing but blanks gives way to the translated one. Up to four people stand in one
 * line; with six the grid has four columns and puts two people below. The index is the key, as two
 * entries may have the same role and name.
 */
export function Crew({ settings: { crew, crewHeading } }: { settings: RaceInfo }) {
  const t = useTranslate();
  if (crew.length === 0) return null;
  return (
    <div className="air-solid ri-crew">
      <h3 className="air-head">
        <FittedText
          text={crewHeading.trim() || t('overlay.raceInfo.head.crew')}
          room={130}
          size={20}
          className="air-say"
        />
      </h3>
      <dl style={{ gridTemplateColumns: `repeat(${Math.min(crew.length, 4)}, auto)` }}>
        {crew.map(({ role, name }, index) => (
          <div key={index}>
            <dt>
              <FittedText text={role} room={215} size={20} className="" />
            </dt>
            <dd>
              <FittedText text={name} room={215} size={28} className="" />
            </dd>
          </div>
        ))}
      </dl>
    </div>
  );
}

/**
 * The path of an image is also its key, so the list has to hold each path once.
 */
export function Sponsors() {
  const images = useSceneValue((config) => config.sponsors.images);
  if (images.length === 0) return null;
  return (
    <div className="ri-sponsors">
      {images.map((image) => (
        <Picture key={image} sources={[resolveMediaPath(image)]} />
      ))}
    </div>
  );
}

/** A partner's logo near the end of the card. */
export function Billboard({ mark, isOnLight }: { mark: PartnerMark; isOnLight: boolean }) {
  const { logo, knockout, scale, caption } = mark;
  // The logo's scale sits on the picture, as the animation uses the transform of the figure for
  // its rise of 24 px; a scale of 1 sets none. On a light ground --knockout becomes brightness(0),
  // which as a filter turns a picture black; otherwise the variable is left to the styles. A
  // caption of blanks is left out.
  return (
    <motion.figure
      className="ri-billboard"
      initial={{ opacity: 0, y: 24 }}
      animate={{ opacity: 1, y: 0 }}
      transition={{ duration: 0.4, ease: [0.16, 1, 0.3, 1] }}
    >
      <Picture
        sources={[resolveMediaPath(logo)]}
        className={knockout ? 'is-knockout' : undefined}
        style={
          {
            transform: scale === 1 ? undefined : `scale(${scale})`,
            ...(isOnLight && { '--knockout': 'brightness(0)' }),
          } as CSSProperties
        }
      />
      {caption.trim() && <figcaption>{caption}</figcaption>}
    </motion.figure>
  );
}
