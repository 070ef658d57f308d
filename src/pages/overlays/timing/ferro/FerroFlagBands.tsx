/*
 * Puts what race control has to say in three places: a strip below the head, a cover over the head
 * and a row for the safety car. The strip and the cover hand a keyed element to Passing, so a new
 * key lets the old element play its exit while the next one comes in. The strip gets its words
 * from ferroBandText, the cover from a table of titles and takeoverDetail. No state is kept here:
 * the caller decides what is on.
 */
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { FittedText } from '../../kit/FittedText.tsx';
import { type FerroBand, type FerroTakeover, ferroBandText } from './ferroBands.ts';
import { Passing } from './Passing.tsx';

/**
 * The tower also takes this height off the room for its rows, so strip and rows agree only through
 * this number.
 */
export const BAND_PX = 36;

/** The strip below the head: it opens for what race control has to say. */
export function FerroFlagBands({ band, width }: { band: FerroBand | null; width: number }) {
  return (
    <div className="fe-bands" style={{ height: band ? BAND_PX : 0 }}>
      <Passing>
        {band && (
          <div key={band.key} className="fe-band" data-band={band.kind} role="status">
            <Band band={band} width={width} />
          </div>
        )}
      </Passing>
    </div>
  );
}

/** Beside the words: the sign, and the room around them. */
const BESIDE_PX = 66;

function Band({ band, width }: { band: FerroBand; width: number }) {
  const t = useTranslate();
  const { label, detail } = ferroBandText(band, t);
  // With a width of 400 there are 334 px for the words. A label of 10 letters beside a detail of
  // 30 gets a quarter of them, 83.5 px, and the detail the other 250.5 px. Two empty texts would
  // divide by zero, hence the 1 as the least divisor.
  const room = width - BESIDE_PX;
  // Both get as much as they have letters.
  const share = label.length / Math.max(1, label.length + detail.length);
  return (
    <>
      {band.kind === 'sc' ? (
        <b className="fe-badge">{t('overlay.leaderboard.ferro.pace.badge')}</b>
      ) : (
        <i className="fe-band-sign" />
      )}
      <span className="fe-band-words">
        <FittedText text={label} room={detail ? room * share : room} size={19} className="fe-band-label" />
        {detail && (
          <FittedText text={detail} room={room * (1 - share)} size={17} className="fe-band-detail" />
        )}
      </span>
    </>
  );
}

const titles = {
  green: 'overlay.leaderboard.ferro.band.greenFlag',
  white: 'overlay.leaderboard.ferro.band.finalLap',
  red: 'overlay.leaderboard.ferro.band.redFlag',
} as const;

/** Covers the head of the tower for the moments that nobody may miss. */
export function FerroFlagTakeover({ takeover }: { takeover: FerroTakeover | null }) {
  const t = useTranslate();
  return (
    <Passing>
      {takeover && (
        <div key={takeover.kind} className="fe-take" data-take={takeover.kind} role="status">
          <b className="air-say">{t(titles[takeover.kind])}</b>
          <span>{takeoverDetail(takeover, t)}</span>
        </div>
      )}
    </Passing>
  );
}

function takeoverDetail(takeover: FerroTakeover, t: ReturnType<typeof useTranslate>): string {
  if (takeover.kind === 'red') return t('overlay.leaderboard.ferro.band.suspended');
  if (takeover.kind === 'green') {
    // Only null counts as unknown. The empty text leaves the title to stand alone.
    return takeover.lap === null ? '' : t('overlay.leaderboard.ferro.band.restartLap', { n: takeover.lap });
  }
  // Red and green have returned above, so this is the final lap. With the leader's lap unknown the
  // total stands in for it: null of 20 reads as lap 20 of 20.
  const { lap, total } = takeover;
  return total === null ? '' : t('overlay.leaderboard.ferro.band.leaderOnLap', { n: lap ?? total, total });
}

/** The safety car drives past above the field that it leads. */
export function FerroPaceRow({ lightsOut }: { lightsOut: boolean }) {
  const t = useTranslate();
  return (
    <div className="fe-pace" data-lights={lightsOut ? 'out' : 'on'}>
      <b className="fe-badge">{t('overlay.leaderboard.ferro.pace.badge')}</b>
      <span>
        {t(lightsOut ? 'overlay.leaderboard.ferro.pace.lightsOut' : 'overlay.leaderboard.ferro.pace.lead')}
      </span>
      <i />
      <i />
    </div>
  );
}
