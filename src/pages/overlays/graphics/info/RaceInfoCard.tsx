/*
 * Lays out the race info card: backdrop, head, venue, panels of facts, a side column for map or
 * billboard, and the foot. Preset and settings decide which of these there are, and raceInfoLayout
 * sizes the canvas that is scaled into the card. With a paged preset the facts may be spread over
 * several pages, which a timer in the card turns. The page, the dwell time and the pager all come
 * from the same count of pages, so they keep step.
 */
import './raceInfo.css';
import '../../kit/takeover.css';
import { AnimatePresence, motion } from 'motion/react';
import { type CSSProperties, type ReactNode, useEffect, useState } from 'react';
import type { RaceInfo, RaceInfoSection } from '#common/domain/scene/raceInfo.ts';
import { BrandMarkContext } from '../../../core/logos/BrandMarkContext.ts';
import type { PartnerMark } from '../../../core/logos/partnerMarks.ts';
import { resolveMediaPath } from '../../../core/server/serverAddress.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { readableInk } from '../../../core/theme/colour.ts';
import { useTheme } from '../../../core/theme/useTheme.ts';
import { raceInfoPreset } from '../../../logic/boards/raceInfoCard.ts';
import { raceInfoPage } from '../../../logic/boards/raceInfoValues.ts';
import { useTrackEntry } from '../../../logic/trackMap/trackData.ts';
import { BrandMark } from '../../kit/BrandMark.tsx';
import { FittedText } from '../../kit/FittedText.tsx';
import { markPictureFailed, useFirstPicture } from '../../kit/pictures.ts';
import { TrackOutline } from '../../kit/TrackOutline.tsx';
import { useRaceFlag } from '../../kit/useRaceFlag.ts';
import { FactPanel, FeaturedFacts, widestWords } from './raceInfoFacts.tsx';
import { Billboard, Crew, Pager, Season, Sponsors } from './raceInfoFoot.tsx';
import { panelWidth, raceInfoLayout } from './raceInfoLayout.ts';
import type { RaceInfoContent } from './useRaceInfoContent.ts';
import { RACE_INFO_EXIT_MS } from './useRaceInfoTimes.ts';

interface Props {
  settings: RaceInfo;
  content: RaceInfoContent;
  mark: PartnerMark | null;
  hasBillboard: boolean;
}

/**
 * Fixed order of the panels, whatever the order of the data.
 */
const SECTIONS: readonly RaceInfoSection[] = ['weather', 'track', 'race'];
/** A page stays so long on a card that nobody has given an end. */
const USUAL_DWELL_SEC = 8;
/**
 * Lower end for a dwell worked out from holdSec; a bandDwellSec that is set may be shorter.
 */
const LEAST_DWELL_SEC = 3;

export function RaceInfoCard({ settings, content, mark, hasBillboard }: Props) {
  const { presetId, bandCells, skin, accent, takeover } = settings;
  const { session, featured, sections, season } = content;
  const preset = raceInfoPreset(presetId);
  const track = useTrackEntry(session.trackId);
  // The map needs three yeses: the setting, the preset and a track entry.
  const hasMap = settings.showTrackMap && preset.allowsTrackMap && track !== null;
  // Asks for the mark, not for hasBillboard, so the side column is planned from the start and the
  // layout does not jump when the billboard comes.
  const layout = raceInfoLayout(settings, hasMap || mark !== null);
  const raceFlag = useRaceFlag();

  const perPage = preset.paged ? bandCells : 0;
  // Read for the count of pages alone. The page turned to depends on that count, so the groups
  // have to wait for a second call.
  const { pages } = raceInfoPage(sections, perPage, 0);
  const dwellSec = dwellOf(settings, pages);
  const page = useTurnedPage(pages, dwellSec);
  const { groups } = raceInfoPage(sections, perPage, page);
  // Sections without rows on this page get no panel, and the others share the width.
  const shown = SECTIONS.filter((section) => groups[section].length > 0);
  const room = panelWidth(layout.left, shown.length);
  // Measures all sections, not just the groups on this page, so the result stays the same while
  // pages turn.
  const widest = widestWords(SECTIONS.flatMap((section) => sections[section]));

  // Without an accent its three properties are left out rather than set empty, so values from the
  // style sheets stay in force. The fade takes RACE_INFO_EXIT_MS, divided by 1000 because motion
  // counts in seconds.
  return (
    <motion.section
      className={takeover ? 'tk-board ri' : 'tk-board ri is-card'}
      style={
        {
          '--ri-w': `${layout.card.w}px`,
          '--ri-h': `${layout.card.h}px`,
          '--ri-text': layout.textScale,
          '--ri-weather': settings.weatherIconScale,
          '--ri-logo': settings.logoScale,
          '--ri-margin': `${layout.margin}px`,
          ...(accent && { '--point': accent, '--point-ink': readableInk(accent), '--line-colour': accent }),
        } as Record<string, string | number>
      }
      data-skin={skin}
      data-preset={presetId}
      data-shape={layout.shape}
      data-accent={accent ? '' : undefined}
      data-race-flag={raceFlag}
      data-slot="card"
      initial={{ opacity: 0 }}
      animate={{ opacity: 1 }}
      exit={{ opacity: 0 }}
      transition={{ duration: RACE_INFO_EXIT_MS / 1000 }}
    >
      {preset.allowsBackdrop && settings.background && <Backdrop settings={settings} />}
      <div
        className="ri-canvas"
        style={{ width: layout.width, height: layout.height, transform: `scale(${layout.scale})` }}
      >
        <Head settings={settings} content={content} room={layout.inner - 400} />
        <div
          className="ri-main"
          style={{ gridTemplateColumns: layout.isSplit ? `${layout.left}px 1fr` : '1fr' }}
        >
          <div className="ri-left">
            <Venue content={content} room={layout.left} />
            {preset.featuredSlot === 'band' && featured.length > 0 && (
              <FeaturedFacts rows={featured} room={panelWidth(layout.left, featured.length)} />
            )}
            {pages > 1 && <Pager page={page} pages={pages} dwellSec={dwellSec} />}
            <AnimatePresence mode="wait" initial={false}>
              <motion.div
                key={page}
                className="ri-panels"
                initial={{ opacity: 0 }}
                animate={{ opacity: 1 }}
                exit={{ opacity: 0 }}
                transition={{ duration: 0.2 }}
              >
                {shown.map((section) => (
                  <FactPanel
                    key={section}
                    section={section}
                    rows={groups[section]}
                    asTiles={preset.clusterSections === section}
                    room={room}
                    widest={widest}
                    isPaged={pages > 1}
                    settings={settings}
                    session={session}
                  />
                ))}
              </motion.div>
            </AnimatePresence>
          </div>
          {layout.isSplit && (
            <div className="ri-side">
              {hasMap && (
                <div className="ri-map">
                  <TrackOutline trackId={session.trackId} className="is-casing" />
                  <TrackOutline trackId={session.trackId} />
                </div>
              )}
              {hasBillboard && mark && <Billboard mark={mark} isOnLight={skin === 'light'} />}
            </div>
          )}
        </div>
        {season.length > 0 && <Season items={season} />}
        <div className="ri-foot">
          <Crew settings={settings} />
          {settings.showSponsors && <Sponsors />}
        </div>
      </div>
    </motion.section>
  );
}

/**
 * A bandDwellSec that is set wins as it is. Otherwise the pages share holdSec: 20 s over 4 pages
 * give 5 each, over 10 pages 2, which is raised to 3. A holdSec of 0 means no end and gives 8.
 */
export function dwellOf(
  { bandDwellSec, holdSec }: Pick<RaceInfo, 'bandDwellSec' | 'holdSec'>,
  pages: number,
): number {
  if (bandDwellSec > 0) return bandDwellSec;
  return holdSec > 0 ? Math.max(LEAST_DWELL_SEC, holdSec / pages) : USUAL_DWELL_SEC;
}

/** From 0; the first page follows the last one. */
function useTurnedPage(pages: number, dwellSec: number): number {
  // Counts on without going back to 0, also when the number of pages changes; the remainder at the
  // end keeps the page in range. After 5 turns it is index 2 of 3 pages, and index 1 if there are
  // suddenly 2.
  const [turned, setTurned] = useState(0);
  useEffect(() => {
    // A single page needs no timer.
    if (pages < 2) return;
    const turn = setInterval(() => setTurned((before) => before + 1), dwellSec * 1000);
    return () => clearInterval(turn);
  }, [pages, dwellSec]);
  return turned % pages;
}

function Backdrop({ settings: { background, backgroundFit, backgroundDim } }: Pick<Props, 'settings'>) {
  const src = useFirstPicture([resolveMediaPath(background)]);
  // No usable picture means no scrim either, so the card's own ground is not dimmed.
  if (!src) return null;
  return (
    <>
      <img
        className="ri-backdrop"
        src={src}
        alt=""
        draggable={false}
        style={{ objectFit: backgroundFit }}
        onError={() => markPictureFailed(src)}
      />
      <i className="ri-scrim" style={{ opacity: backgroundDim }} />
    </>
  );
}

/**
 * Px for the round's title; the series gets 0.62 of it, 620 of 1000, because the kicker stands in
 * the same paragraph.
 */
interface HeadProps extends Pick<Props, 'settings' | 'content'> {
  room: number;
}

function Head({ settings, content: { session }, room }: HeadProps) {
  const t = useTranslate();
  const showsVenue = raceInfoPreset(settings.presetId).showsVenue;
  // Blank texts fall through to the next source. The track name steps in only for presets without
  // a venue, as it could otherwise stand on the card twice.
  const series =
    settings.seriesText.trim() || session.seriesName?.trim() || (showsVenue ? '' : session.trackName.trim());
  // Same order for the round, with a translated text as the last resort.
  const round = settings.roundText.trim() || session.roundLabel?.trim() || t('overlay.raceInfo.head.round');
  return (
    <header className="ri-head" data-slot="header">
      <OnSkin skin={settings.skin}>
        <BrandMark className="ri-logo" nameClassName="air-say tk-league" slot="logo" />
      </OnSkin>
      <div>
        <p>
          <b data-slot="kicker">{settings.kickerText.trim() || t('overlay.raceInfo.head.title')}</b>
          {series && <FittedText text={series} room={room * 0.62} size={28} className="" slot="series" />}
        </p>
        <h1>
          <FittedText text={round} room={room} size={58} className="air-say" slot="round" />
        </h1>
      </div>
    </header>
  );
}

/** A light card needs the mark for light ground, whatever the theme. */
function OnSkin({ skin, children }: { skin: RaceInfo['skin']; children: ReactNode }) {
  // Read before the return, as a hook may not be skipped.
  const { brand } = useTheme().theme;
  if (skin !== 'light') return children;
  // Swaps the theme id alone; the brand stays that of the current theme.
  return <BrandMarkContext value={{ themeId: 'qor-daylight', brand }}>{children}</BrandMarkContext>;
}

function Venue({ content: { venue, location }, room }: { content: RaceInfoContent; room: number }) {
  // Up to 15 letters go on one line at size 104; from 16 on there are two lines at 76.
  const lines = venue.length > 15 ? 2 : 1;
  // Either one is enough: a location alone stands without a heading.
  if (!venue && !location) return null;
  return (
    <div className="ri-venue" style={{ '--room': room } as CSSProperties}>
      {venue && (
        <h2>
          <FittedText
            text={venue}
            room={room}
            lines={lines}
            size={lines === 2 ? 76 : 104}
            className="air-say"
          />
        </h2>
      )}
      {location && <FittedText text={location} room={room} size={34} className="" />}
    </div>
  );
}
