// How the card shares its room. It is drawn for the whole picture; a smaller card is the same one, smaller.
import type { RaceInfo } from '#common/domain/scene/raceInfo.ts';
import { raceInfoCardShape, raceInfoCardSize } from '../../../logic/boards/raceInfoCard.ts';
import { lettersWide } from '../../kit/lettersWide.ts';

const STAGE = { w: 1920, h: 1080 };
/** Below this words can't be read; the card then has less room for them instead. */
const LEAST_SCALE = 0.66;
const GAP = 12;
/** So high a card has room for its lines in the usual size, and in the largest. */
const PLAIN_HEIGHT = 600;
const LARGE_HEIGHT = 850;
const LARGEST_TEXT = 1.8;

type Sizes = Pick<RaceInfo, 'takeover' | 'cardW' | 'cardH' | 'textScale'>;

export function raceInfoLayout(settings: Sizes, hasSide: boolean) {
  const card = settings.takeover ? STAGE : raceInfoCardSize(settings);
  const shape = raceInfoCardShape(card.w);
  const scale = Math.min(1, Math.max(LEAST_SCALE, Math.min(card.w / STAGE.w, card.h / STAGE.h)));
  const width = card.w / scale;
  const margin = shape === 'wide' ? 96 : 48;
  const inner = width - 2 * margin;
  const isSplit = hasSide && shape !== 'narrow';
  const height = card.h / scale;
  const room = Math.max(0, (height - PLAIN_HEIGHT) / (LARGE_HEIGHT - PLAIN_HEIGHT));
  return {
    card,
    shape,
    scale,
    width,
    height,
    /** Larger text would lie over itself in a low card. */
    textScale: Math.min(settings.textScale, 1 + room * (LARGEST_TEXT - 1)),
    margin,
    inner,
    /** Of the facts; the track stands beside them. */
    left: isSplit ? Math.round(inner * 0.5) : inner,
    isSplit,
  };
}

/** Width of one of so many panels side by side. */
export function panelWidth(room: number, count: number): number {
  return Math.floor((room - GAP * (count - 1)) / Math.max(1, count));
}

/** Too long to stand beside its label or another fact. */
export function isLongFact(value: string): boolean {
  return value.length > 10 || value.split(/\s+/).some((word) => lettersWide(word) >= 8.5);
}
