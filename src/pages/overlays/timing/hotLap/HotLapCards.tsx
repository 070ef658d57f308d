/*
 * Draws a row of cards for the cars of a qualifying. The block comes from the live showcaller
 * topic, or from the sample when the graphic is forced to show; without a block nothing is drawn.
 * useCards joins it with the standings rows and lets callHotLaps pick, order and word the cards.
 * The skin of the theme then cuts the list to what fits and gives the widths, and HotLapCardView
 * draws each card. Only the memory of rows in useRows outlives a render.
 */
import './hotLap.css';
import equal from 'fast-deep-equal';
import { AnimatePresence, motion, type TargetAndTransition, type Transition } from 'motion/react';
import { type CSSProperties, use, useState } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { QualifyingBlock } from '#common/domain/live/raceRecords.ts';
import { effectiveShowcaller } from '#common/domain/scene/showcallerRules.ts';
import { useCoverReport } from '../../../core/frame/covers.tsx';
import { FrameRootContext } from '../../../core/frame/frameContexts.ts';
import { useForcedShow } from '../../../core/frame/useForcedShow.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { addTexts } from '../../../core/texts/translate.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useOverlayThemeId } from '../../../core/theme/useOverlayThemeId.ts';
import { useEntrance } from '../../kit/entrance.ts';
import { LayoutMoves } from '../../kit/LayoutMoves.tsx';
import { callHotLaps, type HotLapCard, type HotLapMoment } from './callHotLaps.ts';
import { HotLapCardView } from './HotLapCardView.tsx';
import { fittingCards, hotLapSkin } from './hotLapSkins.ts';
import { SAMPLE_TIME, sampleBlock, sampleRows } from './sampleHotLaps.ts';
import texts from './texts.en.json' with { type: 'json' };

addTexts(texts);

/** Qualifying as it happens: the car in the picture, who comes to the line next, and the latest results. */
export function HotLapCards() {
  const forced = useForcedShow();
  const themeId = useOverlayThemeId('hot-lap-cards');
  const { enabled, qualifying: settings } = useSceneValue(
    ({ showcaller }) => effectiveShowcaller(showcaller, themeId),
    equal,
  );
  const isReplay = useTopic('director', ({ replay }) => replay.state !== 'live') ?? false;
  const live = useTopic('showcaller', ({ qualifying }) => qualifying);
  // The block can be missing or inactive; both count as not live.
  const isLive = enabled && !isReplay && live?.active === true;
  // Forced wins over everything else: the sample is shown even in a replay or with the cards
  // switched off.
  const block = forced ? sampleBlock : isLive ? live : null;
  // Called without a block too, as hooks must run in every render; the list is empty then.
  const cards = useCards(block, forced, settings.onAirFirst);

  const skin = hotLapSkin(themeId);
  const scale = settings.cardsSizePct / 100;
  // The usual look at 150 %: five cards need 1823 px, times 1.5 too much for 1824; three need
  // 1089, drawn as 1633.5, so three stay.
  const shown = cards.slice(0, fittingCards(skin, settings.cards, scale));
  // Asked for the cards really shown, which can be fewer than fit. A skin without `first` gives
  // all cards the same width.
  const { other, first = other } = skin.widths(shown.length);
  const entrance = useEntrance('card');
  // A new card waits, while `layout` has no delay: the cards already there move aside first.
  const moves: Transition = {
    ...entrance.transition,
    delay: ENTER_AFTER_SEC,
    opacity: { duration: 0.2, delay: ENTER_AFTER_SEC },
    layout: entrance.transition,
  };
  // Without a card nothing is covered, so other graphics need not give way.
  const hidesOthers = settings.hideOverlapping && shown.length > 0;
  useCoverReport('hot-lap-cards', use(FrameRootContext), hidesOthers);
  // Stays mounted while its content comes and goes; otherwise the section would vanish without its
  // exit animation.
  return (
    <AnimatePresence>
      {block && shown.length > 0 && (
        <motion.section className="hlc" {...entrance}>
          <div style={{ transform: `scale(${scale})`, '--gap': `${skin.gap}px` } as CSSProperties}>
            <Head block={block} rest={skin.countsRest ? cards.length - shown.length : 0} />
            <LayoutMoves className="hlc-cards">
              {/* Who leaves makes room at once, or the cards behind would be pushed out of the picture. */}
              <AnimatePresence initial={false} mode="popLayout">
                {shown.map((card, index) => {
                  // Width belongs to the place, not to the car. In 'zeb' the first place has 560
                  // px and the others 300, which is below 301 and so compact.
                  const width = index === 0 ? first : other;
                  return (
                    <motion.div
                      key={cardKey(card, settings.onAirFirst)}
                      layout="position"
                      {...entrance}
                      exit={gone}
                      transition={moves}
                    >
                      <HotLapCardView
                        card={card}
                        width={width}
                        compact={width < (skin.compactBelow ?? 0)}
                        settings={settings}
                        sampleTime={forced ? SAMPLE_TIME : null}
                      />
                    </motion.div>
                  );
                })}
              </AnimatePresence>
            </LayoutMoves>
          </div>
        </motion.section>
      )}
    </AnimatePresence>
  );
}

/** A lap that ends becomes a new card further ahead: it doesn't fly there over all the others. */
function cardKey({ carIdx, phase, onAir }: HotLapCard, onAirFirst: boolean): string {
  // "running 7" turns into "result 7", so the old card leaves and another enters. The car on air,
  // when it goes first, keeps one key through all phases and its card stays mounted.
  return onAir && onAirFirst ? `on air ${carIdx}` : `${phase} ${carIdx}`;
}

/** By then the cards that stood there have moved on. */
const ENTER_AFTER_SEC = 0.25;
/**
 * Shorter than the wait of a new card, and behind the others, so that the leaving card is gone
 * before its place is taken.
 */
const gone: TargetAndTransition = { opacity: 0, zIndex: -1, transition: { duration: 0.12 } };

function Head({ block, rest }: { block: QualifyingBlock; rest: number }) {
  const t = useTranslate();
  // Counts all cars of the block, not just those with a card. A car that has stopped can still
  // have the phase 'hot', so halts are taken out.
  const hot = block.cars.filter(({ phase, halt }) => phase === 'hot' && !halt).length;
  return (
    <header className="air-card air-head hlc-title">
      <b className="air-say">{t('overlay.hotLapCards.title')}</b>
      {hot > 0 && <span className="air-note">{t('overlay.hotLapCards.count', { n: hot })}</span>}
      {rest > 0 && <b className="air-num">{t('overlay.hotLapCards.more', { n: rest })}</b>}
    </header>
  );
}

/**
 * All topics are read before the early return, as the number of hooks must not change when the
 * block comes or goes.
 */
function useCards(block: QualifyingBlock | null, isSample: boolean, onAirFirst: boolean): HotLapCard[] {
  const focusedIdx = useTopic('director', (director) => director.focusedCarIdx) ?? null;
  const isQualifying = useTopic('session', ({ sessionKind }) => sessionKind === 'qualifying') ?? false;
  const rowOf = useRows();
  if (!block) return [];
  // The sample brings its own rows and puts its first car on air, so nothing of the live session
  // gets into it.
  const moment: HotLapMoment = isSample
    ? {
        rowOf: ({ carIdx }) => sampleRows.find((car) => car.carIdx === carIdx) ?? null,
        focusedIdx: sampleRows[0]?.carIdx ?? null,
        onAirFirst,
        isQualifying: true,
      }
    : { rowOf, focusedIdx, onAirFirst, isQualifying };
  return callHotLaps(block, moment);
}

/** Also of drivers who have left during this session: how their lap ended is still told. */
function useRows(): HotLapMoment['rowOf'] {
  const session = useTopic('showcaller', ({ sessionKey }) => sessionKey);
  const isActive = useTopic('showcaller', ({ qualifying }) => qualifying?.active) ?? false;
  const cars = useTopic('standings', (standings) => standings.cars, Object.is, isActive) ?? [];
  // One object for the life of the component, changed in place without a setter: writing to it
  // during a render doesn't cause another.
  const [memory] = useState({ session, rows: new Map<number, StandingsCar>() });
  // Must come before the rows are stored, or the clearing would take the new session's cars with
  // it.
  if (memory.session !== session) {
    memory.session = session;
    memory.rows.clear();
  }
  // Adds and overwrites but never removes: a car missing from the standings keeps its last row.
  for (const car of cars) memory.rows.set(car.carIdx, car);
  return ({ carIdx, custId }) => {
    const row = memory.rows.get(carIdx);
    // Another driver in the same car doesn't match; callHotLaps then leaves out the card rather
    // than tell the lap under a wrong name.
    return row?.custId === custId ? row : null;
  };
}
