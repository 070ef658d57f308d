/*
 * Shows a car's last lap and, beside it, its sectors in pages that turn by themselves. The number
 * of sectors and the best times come from the whole field's standings, while the room and the
 * scene's settings decide how many fit on a page. usePage gives the page, the component cuts out
 * its sectors, and sectorView turns each into a time, a tone and a gap to the chosen benchmark.
 */
import equal from 'fast-deep-equal';
import { AnimatePresence, motion } from 'motion/react';
import { useEffect, useState } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { lapTimeDecimals } from '#common/domain/scene/features.ts';
import { formatLapTime } from '#common/lib/timeText.ts';
import { classSectorBests, fieldSectorBests } from '#common/race/sectorBests.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { motionReduced } from '../../../core/page/pageKind.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useSceneMotion } from '../../../core/theme/useSceneMotion.ts';
import { sectorCount } from '../../../logic/tower/towerSectors.ts';
import { LastLap } from '../../kit/LastLap.tsx';
import { sectorView } from './sectorStripView.ts';

/** No track has more. */
const MOST_SECTORS = 24;
const move = { type: 'spring', stiffness: 420, damping: 34 } as const;

/** Px of a sector, and of the last lap before them: at least, and with the usual type. */
const LEAST_CELL = 109;
/**
 * A room of 600 px with four sectors leaves 600 / 5 = 120 for each cell, last lap included. That
 * is below 128, so the strip is marked tight.
 */
const USUAL_CELL = 128;

interface Props {
  car: StandingsCar;
  /** Px for the strip: it shows no more sectors at a time than it has room for. */
  room: number;
}

/** The last lap and its sectors, a few at a time. */
export function DriverCardSectorStrip({ car, room }: Props) {
  const t = useTranslate();
  const scene = useSceneMotion();
  const { sectorBenchmark, sectorsPerPage, sectorPageSec } = useSceneValue(
    ({ driverCard }) => driverCard,
    equal,
  );
  const decimals = useSceneValue(lapTimeDecimals);
  // Zero until standings arrive: there are no pages then, and the last lap stands alone.
  const count = useTopic('standings', ({ cars }) => sectorCount(cars, MOST_SECTORS)) ?? 0;
  // The bests are worked out anew from the standings, so they are compared by content; the strip
  // needn't render again while they stay equal.
  const field = useTopic('standings', ({ cars }) => fieldSectorBests(cars), equal) ?? [];
  const ofClass = useTopic('standings', ({ cars }) => classSectorBests(cars)[car.classId], equal) ?? [];
  // One cell is taken off for the last lap. A room of 600 holds floor(600 / 109) = 5 cells, so at
  // most 4 sectors, or 3 if the setting says 3. A room too small for two cells would give 0 or
  // less, and still shows one sector.
  const perPage = Math.max(1, Math.min(sectorsPerPage, Math.floor(room / LEAST_CELL) - 1));
  const page = usePage(Math.ceil(count / perPage), sectorPageSec);
  // Personal has no list here, so sectorView gets null as its benchmark. The same goes for a
  // sector without a best time yet.
  const benchmarks = { personal: null, class: ofClass, field }[sectorBenchmark];
  const first = page * perPage;
  // The last page may be short: with 7 sectors, 3 to a page, the third page starts at sector 6 and
  // holds min(3, 1) = 1.
  const sectors = Array.from({ length: Math.min(perPage, count - first) }, (_, index) => {
    const sector = first + index;
    return sectorView(car, sector, field, benchmarks?.[sector] ?? null, decimals);
  });

  // With reduced motion the cells fade briefly in place and don't slide.
  const reduced = motionReduced();
  const transition = reduced ? { duration: 0.12 } : scene.transition(move);
  // The strip keeps its width on a short last page.
  const slots = Math.min(perPage, Math.max(1, count));
  return (
    <div
      className="driver-sectors air-cells"
      data-tight={room / (slots + 1) < USUAL_CELL ? '' : undefined}
      style={{ gridTemplateColumns: `auto repeat(${slots}, 1fr)` }}
    >
      <div data-slot="statCell">
        <span className="air-say" data-slot="statLabel">
          {t('overlay.dc.lastLap')}
        </span>
        <b className="air-big" data-slot="statValue">
          <LastLap car={car}>{formatLapTime(car.lastLapTimeSec, decimals)}</LastLap>
        </b>
      </div>
      <AnimatePresence mode="popLayout" initial={false}>
        {sectors.map(({ sector, timeSec, tone, delta }) => (
          <motion.div
            key={sector}
            data-slot="sectorCell"
            data-tone={tone}
            initial={{ opacity: 0, y: reduced ? 0 : 16 }}
            animate={{ opacity: 1, y: 0 }}
            exit={{ opacity: 0, y: reduced ? 0 : -16 }}
            transition={transition}
          >
            <span className="air-say">
              S{sector + 1}
              {delta && <em data-tone={delta.tone}>{delta.text}</em>}
            </span>
            <b className="air-big">{timeSec === null ? '—' : formatLapTime(timeSec, decimals)}</b>
          </motion.div>
        ))}
      </AnimatePresence>
    </div>
  );
}

/** Goes round through the pages; stands still while there is only one. */
function usePage(pages: number, seconds: number): number {
  const [page, setPage] = useState(0);
  const turns = pages > 1;
  useEffect(() => {
    if (!turns) return;
    // A page stands for at least 2 seconds, even if the setting is lower. A change of pages or
    // seconds starts the timer afresh but keeps the current page.
    const turn = setInterval(() => setPage((before) => (before + 1) % pages), Math.max(2, seconds) * 1000);
    return () => clearInterval(turn);
  }, [turns, pages, seconds]);
  // The number of pages can shrink before the next turn: page 4 of what are now 3 pages is shown
  // as page 1, not as an empty one.
  return turns ? page % pages : 0;
}
