/*
 * Draws one chosen driver as a large cell with optional blocks of facts, camera and sponsors. The
 * outer component picks the subject and settles his net; the inner one turns settings and live
 * data into a width, columns, facts and a list of blocks, then hands them to the cell and to one
 * component per block. Columns have to come before facts, since the facts hook is given the stats
 * that the columns show. The card stands either free or in a dock, and that flag decides on width,
 * entrance and some of the dressing.
 */
import '../../../core/texts/graphics/graphicsTexts.ts';
import { AnimatePresence, motion } from 'motion/react';
import { type CSSProperties, useState } from 'react';
import type { OnesToWatch, SpotlightBlock } from '#common/domain/scene/onesToWatch.ts';
import { themeFamily } from '#common/domain/themes/lookup.ts';
import { carAssetUrl } from '../../../core/cars/carImage.ts';
import { profileOf, useDriverProfiles } from '../../../core/drivers/driverProfiles.ts';
import { headshotUrl } from '../../../core/drivers/headshot.ts';
import { useOverlayName } from '../../../core/drivers/useOverlayName.ts';
import { FrameCover } from '../../../core/frame/FrameCover.tsx';
import { useBoardWidth } from '../../../core/frame/useBoardWidth.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useOverlayThemeId } from '../../../core/theme/useOverlayThemeId.ts';
import { offeredStats, type WatchPick } from '../../../logic/boards/onesToWatchPicks.ts';
import { spotlightBlocks, spotlightSubject, spotlightTitle } from '../../../logic/boards/spotlight.ts';
import { ChampionshipBadgeChip } from '../../kit/ChampionshipBadgeChip.tsx';
import { DriverCamFrame } from '../../kit/DriverCamFrame.tsx';
import { DriverSponsorStrip } from '../../kit/DriverSponsorStrip.tsx';
import { useEntrance } from '../../kit/entrance.ts';
import { Picture } from '../../kit/Picture.tsx';
import { useNameInRoom } from '../../kit/useNameInRoom.ts';
import { useNumberArt } from '../../kit/useNumberArt.ts';
import { statColumns } from './statColumns.ts';
import { useAccent } from './useAccent.ts';
import { useLapLine } from './useLapLine.ts';
import { type SpotlightFacts, useSpotlightFacts } from './useSpotlightFacts.ts';
import type { WatchPicks } from './useWatchPicks.ts';
import { WatchCell } from './WatchCell.tsx';
import { WatchTitle } from './WatchTitle.tsx';
import type { StatReader } from './watchStats.ts';

/** Of the width that the board of several drivers has. */
const SHARE = 420 / 1280;
/** Below a tower of the usual width. */
const DOCKED_WIDTH = 330;

interface Props {
  watch: OnesToWatch;
  picks: WatchPicks;
  statOf: StatReader;
  isDocked?: boolean;
}

/** One driver, and what there is to tell of him. */
export function SpotlightCard({ watch, picks, statOf, isDocked = false }: Props) {
  const entrance = useEntrance('fromRight');
  const { feature } = watch;
  const subject = spotlightSubject(picks.picks, picks.cars, picks.focusedCarIdx, feature.subject);
  // A subject without a net of his own borrows one from the table of nets, but just in the lines
  // layout; otherwise it stays null and the cell draws no movement. A net of 0 counts as known and
  // is not looked up again.
  const shown = subject && {
    car: subject.car,
    net:
      subject.net ?? (feature.blockLayout === 'lines' ? (picks.nets.get(subject.car.carIdx) ?? null) : null),
  };
  // Without a subject this is empty: a dock then gets nothing, and a free card plays its exit.
  const card = shown && (
    <Card watch={watch} pick={shown} raceStories={picks.raceStories} statOf={statOf} isDocked={isDocked} />
  );
  // A dock brings its cards in itself.
  if (isDocked) return card && <div className="otw otw-docked">{card}</div>;
  // The key is the car, so new figures of the same driver update the card in place, while another
  // driver mounts a new one. In wait mode the old card has left before the next comes in.
  return (
    <AnimatePresence mode="wait">
      {card && (
        <motion.div key={shown.car.carIdx} className="otw" data-style="feature" {...entrance}>
          <FrameCover overlay="ones-to-watch" />
          {card}
        </motion.div>
      )}
    </AnimatePresence>
  );
}

interface CardProps {
  watch: OnesToWatch;
  pick: WatchPick;
  raceStories: boolean;
  statOf: StatReader;
  isDocked: boolean;
}

function Card({ watch, pick, raceStories, statOf, isDocked }: CardProps) {
  const t = useTranslate();
  const { car } = pick;
  const { feature } = watch;
  // The hook stands to the left of && so that it runs on every render. Behind isDocked it would be
  // skipped for a free card, which breaks the rules of hooks.
  const isKelp = themeFamily(useOverlayThemeId('leaderboard')) === 'kelp' && isDocked;
  const lapLine = useLapLine(isKelp);
  const accentOf = useAccent(watch);
  // A board of 1280 px gives 420, one of 960 gives 315. It is worked out for a docked card too,
  // because the blocks below get this width.
  const ownWidth = Math.round(useBoardWidth('ones-to-watch') * SHARE);
  const width = isDocked ? DOCKED_WIDTH : ownWidth;
  // The name is chosen for the room that the rest of the cell leaves: a docked card of 330 px
  // offers 180. The 32 is the type size that the cell itself uses from 300 px upwards.
  const nameOf = useNameInRoom(useOverlayThemeId(), useOverlayName('ones-to-watch'), width - 150, 32);
  const artOf = useNumberArt({ withBuiltIn: true, enabled: watch.showNumberArt || isKelp });
  const carSrc = useSceneValue((config) => carAssetUrl(config, car));
  // One driver has one value for each stat, hence the list of one. A stat that he cannot fill gets
  // no column, and the others share the whole width.
  const columns = statColumns(offeredStats(watch.stats, raceStories), (stat) => [statOf(stat, pick)], width);
  const facts = useSpotlightFacts(
    pick,
    feature,
    columns.map(({ stat }) => stat),
  );
  // An empty list drops the whole panel under the cell, not just its contents.
  const blocks = spotlightBlocks(feature, facts.has);
  // A text of its own wins over the translated title of the mode. An empty one falls through to
  // the translation, because it is joined with ||.
  const title = spotlightTitle(watch);
  // A docked card takes the docked layout whatever the setting says, and is not marked wide
  // however high its blocks are.
  return (
    <section
      className="otw-spotlight"
      data-corner={watch.corner}
      data-density={watch.density}
      data-accent={watch.accent}
      data-layout={isDocked || feature.layout === 'docked' ? 'docked' : undefined}
      data-wide={!isDocked && isHigh(blocks, facts) ? '' : undefined}
      style={{ ...accentOf(car), '--otw-w': `${width}px` } as CSSProperties}
    >
      <div>
        {watch.showTitle && title && (
          <WatchTitle
            title={title.text || t(`overlay.spotlight.title.${title.mode}`)}
            subtitle={watch.subtitle}
            lapLine={lapLine}
          />
        )}
        <WatchCell
          pick={pick}
          name={nameOf(car)}
          width={width}
          watch={watch}
          columns={columns}
          statOf={statOf}
          art={artOf(car)}
          carSrc={watch.showCar && !isKelp ? carSrc : null}
          accentSurname={feature.nameAccent === 'surname' || isKelp}
          photo={isKelp && feature.showPhoto && <Headshot custId={car.custId} />}
          badge={
            feature.badge.show !== 'off' && (
              <ChampionshipBadgeChip
                badge={feature.badge}
                row={facts.standing?.row}
                cutLine={facts.standing?.cutLine}
              />
            )
          }
        />
      </div>
      {blocks.length > 0 && (
        <div className="air-card otw-blocks">
          {blocks.map((block) => (
            <Block
              key={block}
              block={block}
              width={ownWidth}
              facts={facts}
              custId={car.custId}
              isLines={feature.blockLayout === 'lines'}
              isMuted={feature.camMuted}
            />
          ))}
        </div>
      )}
    </section>
  );
}

/**
 * A component of its own, so that this hook runs just where the photo is drawn. A driver without a
 * profile hands on an undefined hash.
 */
function Headshot({ custId }: { custId: number }) {
  const photo = headshotUrl(custId, profileOf(useDriverProfiles(), custId)?.photoHash);
  return <Picture sources={[photo]} className="otw-photo" data-slot="headshot" />;
}

interface BlockProps {
  block: SpotlightBlock;
  /** Px. */
  width: number;
  facts: SpotlightFacts;
  custId: number;
  /** Sentences instead of a table. */
  isLines: boolean;
  isMuted: boolean;
}

function Block({ block, width, facts, custId, isLines, isMuted }: BlockProps) {
  const t = useTranslate();
  // Starts as false and is set by the camera frame, which therefore has to be mounted before
  // anything is live: it is the one that reports.
  const [isCamLive, setCamLive] = useState(false);
  const speaksForItself = block === 'live' || block === 'championship' || block === 'fields';
  // In lines, "live" goes without a heading while "profile" keeps its own; as a table both have
  // one. The camera gets its heading once it is live, so that none stands over a collapsed frame.
  const hasHead = !(isLines && speaksForItself) && (block !== 'camera' || isCamLive);
  return (
    <section data-block={block} data-slot="infoSection">
      {hasHead && (
        <h3 className="air-head air-say" data-slot="sectionHeading">
          {t(`overlay.spotlight.block.${block}`)}
        </h3>
      )}
      {block === 'camera' && (
        <DriverCamFrame
          custId={custId}
          muted={isMuted}
          collapse
          widthPx={width}
          onOnlineChange={setCamLive}
        />
      )}
      {block === 'sponsors' && (
        <div className="air-solid otw-sponsors">
          <DriverSponsorStrip custId={custId} showCaption />
        </div>
      )}
      {block !== 'camera' && block !== 'sponsors' && (
        <div className="air-solid otw-facts">
          {block === 'profile' && (
            <Picture sources={[facts.photo]} className="otw-photo" data-slot="headshot" />
          )}
          {facts.lines[block].map(({ label, value }) => (
            <p
              key={`${label} ${value}`}
              data-slot="statCell"
              data-line={isLines && speaksForItself ? '' : undefined}
            >
              {label && <span data-slot="statLabel">{isLines && speaksForItself ? `${label}:` : label}</span>}
              <b data-slot="statValue">{value}</b>
            </p>
          ))}
          {block === 'profile' &&
            facts.texts.map((text) => (
              <p key={text} className="otw-words">
                {text}
              </p>
            ))}
        </div>
      )}
    </section>
  );
}

/** What stands below the cell, px. More than that goes beside it. */
const MOST_BELOW = 190;
/**
 * A text of 100 letters counts as three lines, since a line begun is a line used.
 */
const LETTERS_A_LINE = 46;

/**
 * Estimates the height from counts and measures nothing, so the layout is settled in the first
 * render. A block of five lines comes to 28 + 160 = 188 and stays below; a sixth makes 220 and
 * sends the blocks beside the cell.
 */
function isHigh(blocks: readonly SpotlightBlock[], { lines, texts, photo }: SpotlightFacts): boolean {
  const heights = blocks.map((block) => {
    // Counted in full even while the camera is off, so that the card does not change its layout
    // when the picture comes or goes.
    if (block === 'camera') return 264;
    if (block === 'sponsors') return 76;
    const words = block === 'profile' ? texts : [];
    const wordLines = words.reduce((sum, text) => sum + Math.ceil(text.length / LETTERS_A_LINE), 0);
    // A profile with a photo and two lines makes 28 + 64 + 100 = 192, which is already more than
    // fits below.
    return 28 + lines[block].length * 32 + wordLines * 25 + (block === 'profile' && photo ? 100 : 0);
  });
  return heights.reduce((sum, height) => sum + height, 0) > MOST_BELOW;
}
