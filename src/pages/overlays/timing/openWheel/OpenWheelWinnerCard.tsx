/*
 * Draws the card of the race winner: a strip with place, make and name, a block with the number
 * and perhaps a picture of the car, and a line of up to three stats. OpenWheelWinnerCard prepares
 * the texts from the props, while WinnerBlock keeps the loading status of the picture. The number
 * is there from the start, so the card never waits for an image.
 */
import { type CSSProperties, useState } from 'react';
import { isPlaced } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { formatDelta } from '#common/lib/timeText.ts';
import { inGapDecimals } from '#common/race/relativeGap.ts';
import { carMakeFromPath } from '../../../core/drivers/names.ts';
import { CarMfrLogo } from '../../kit/CarMfrLogo.tsx';
import { FittedText } from '../../kit/FittedText.tsx';
import { inOwnDirection } from '../../kit/inOwnDirection.tsx';
import { useNameRuler } from '../../kit/useNameInRoom.ts';
import { heroName } from './heroName.ts';

interface Props {
  winner: StandingsCar;
  laps: number;
  /**
   * Null leaves the stat about the margin out of the line.
   */
  margin: { sec: number } | { laps: number } | null;
  decimals: number;
  label: string;
  lapsLabel: string;
  lapLabel: string;
  fromLabel: string;
  wonByLabel: string;
  /** Null shows the number alone. */
  carImage: string | null;
  showMfr: boolean;
}

export function OpenWheelWinnerCard(card: Props) {
  const { winner, margin, lapLabel, lapsLabel } = card;
  const name = heroName(winner.driverName);
  const wide = useNameRuler('qor-open-wheel');
  // A number of blanks only counts as none.
  const carNumber = winner.carNumber.trim();
  // Without a number the place stands in. A position of 0 or below still gives P1, since the card
  // is about the winner.
  const number = carNumber || `P${winner.position > 0 ? winner.position : 1}`;
  // Counts digits alone, so "P1" has one. The attribute below is held between 1 and 3: no digits
  // give 1, and "1234" gives 3.
  const digits = number.replace(/\D/g, '').length;
  // Only exactly one lap takes the singular.
  const inLaps = (laps: number) => `${laps} ${laps === 1 ? lapLabel : lapsLabel}`;
  // Parts that don't apply turn into false or null and are filtered out, so the line has no gaps.
  // Start place 4, 40 laps and a margin of one lap give "From P4", "40 laps" and "Won by +1 lap".
  const stats = [
    isPlaced(winner.startPosition) && `${card.fromLabel} P${winner.startPosition}`,
    card.laps > 0 && inLaps(card.laps),
    margin &&
      `${card.wonByLabel} ${'sec' in margin ? formatDelta(margin.sec, inGapDecimals(true, card.decimals)) : `+${inLaps(margin.laps)}`}`,
  ].filter(Boolean);
  // The block is keyed by its image, so another picture mounts it anew and its status starts at
  // loading again. Otherwise a failed picture would keep the next one from being tried.
  return (
    <div className="ow-hero ow-win" role="status" data-hero="win" data-slot="winnerCard">
      <div className="ow-win-strip" data-slot="heroStrip">
        <span className="ow-pos">1</span>
        {card.showMfr && (
          <CarMfrLogo
            carId={winner.carId}
            fallback={carMakeFromPath(winner.carPath)}
            imgClass="ow-mfr"
            textClass="ow-mfr"
          />
        )}
        <b className="air-name" style={{ '--len': wide(name) } as CSSProperties} data-slot="winnerName">
          {inOwnDirection(name)}
        </b>
      </div>
      <WinnerBlock key={card.carImage} image={card.carImage}>
        <b className="air-say ow-win-label" data-slot="winnerBand">
          {card.label}
        </b>
        <b
          className="ow-win-number"
          role="img"
          aria-label={carNumber ? `Car ${carNumber}` : number}
          data-len={Math.min(Math.max(digits, 1), 3)}
          data-fallback={carNumber ? undefined : '1'}
          data-slot="winnerNumber"
        >
          {number}
        </b>
      </WinnerBlock>
      <div className="ow-win-stats">
        <FittedText text={stats.join(' | ')} room={276} size={18} className="">
          {stats.map((stat, index) => (
            <span key={index}>{stat}</span>
          ))}
        </FittedText>
      </div>
    </div>
  );
}

/** The car comes when its picture has loaded; one that can't be had leaves the number alone. */
function WinnerBlock({ image, children }: { image: string | null; children: React.ReactNode }) {
  // The img is in the page while still loading, as its own events move the status on. Only
  // "loaded" sets data-car, and "failed" takes the img out.
  const [status, setStatus] = useState<'loading' | 'loaded' | 'failed'>('loading');
  return (
    <div className="ow-win-block" data-car={status === 'loaded' ? '1' : undefined}>
      {children}
      {image && status !== 'failed' && (
        <img
          className="ow-win-car"
          src={image}
          alt=""
          draggable={false}
          onLoad={() => setStatus('loaded')}
          onError={() => setStatus('failed')}
        />
      )}
    </div>
  );
}
