/*
 * Draws the lap chart of a whole field as one SVG: a line per driver, a dot at its end and a label
 * to the right of it. Both scales come from the highest lap and place found among all drivers, so
 * one driver more can move every line. The height left for each place then decides whether labels
 * carry names or only numbers. Memoised, so it draws again only when a prop or something its hooks
 * read changes.
 */
import { type CSSProperties, memo } from 'react';
import type { LapChartDriver } from '#common/domain/lapChart.ts';
import { initialDotSurname } from '../../../core/drivers/names.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useOverlayThemeId } from '../../../core/theme/useOverlayThemeId.ts';
import { useClassStyle } from '../../kit/classStyle.ts';
import { lettersWide } from '../../kit/lettersWide.ts';
import { useOwnLetters } from '../../kit/useNameInRoom.ts';

const W = 940;
const H = 560;
const PAD = { l: 54, r: 132, t: 34, b: 26 };
/** Px between two lines: closer ones have no room for names. */
const NAME_STEP = 15;
const NAME_SIZE = 17;
/** Of a number, where those of neighbours stand in two columns. */
const NUMBER_W = 44;

interface Props {
  drivers: readonly LapChartDriver[];
  followedCustId: number | null;
  /** By member id. */
  colours: ReadonlyMap<number, string>;
}

/** The places of the whole field, lap by lap. */
export const OfficialChart = memo(function OfficialChart({ drivers, followedCustId, colours }: Props) {
  const t = useTranslate();
  const classStyle = useClassStyle();
  const lastLap = Math.max(1, ...drivers.flatMap(({ laps }) => laps.map(({ lap }) => lap)));
  const lastPlace = Math.max(1, ...drivers.flatMap(({ laps }) => laps.map(({ pos }) => pos)));
  // Lap 0 stands at 54 and the last lap at 808. With 50 laps, lap 25 comes to 54 + 0.5 * 754 =
  // 431.
  const x = (lap: number) => PAD.l + (lap / lastLap) * (W - PAD.l - PAD.r);
  // P1 stands at 34 and the last place at 534. The inner max keeps a field with a single place
  // from dividing by zero.
  const y = (pos: number) => PAD.t + ((pos - 1) / Math.max(1, lastPlace - 1)) * (H - PAD.t - PAD.b);
  // 500 px are shared out: 34 places leave 15.2 px each and get names, 35 leave 14.7 and don't.
  const hasNames = (H - PAD.t - PAD.b) / Math.max(1, lastPlace - 1) >= NAME_STEP;
  const room = W - x(lastLap) - 12;
  const letters = useOwnLetters(useOverlayThemeId(), NAME_SIZE)(room);
  const isMe = ({ custId }: LapChartDriver) => custId === followedCustId;
  // The followed one lies on top.
  const ordered = [...drivers.filter((driver) => !isMe(driver)), ...drivers.filter(isMe)];
  return (
    <svg className="pch-official" viewBox={`0 0 ${W} ${H}`} aria-hidden="true" data-slot="chart">
      <text x={PAD.l} y={14} className="air-say" data-slot="headerTitle">
        {t('overlay.pch.changes')}
      </text>
      {[...new Set([1, lastPlace])].map((place) => (
        <text key={place} x={PAD.l - 8} y={y(place)} className="pch-row" data-slot="position">
          P{place}
        </text>
      ))}
      {ordered.map((driver) => {
        const { custId, carNumber, laps } = driver;
        // The last entry counts as the last lap, so laps must come in ascending order. A driver
        // without laps isn't drawn.
        const last = laps.at(-1);
        const colour = colours.get(custId);
        if (!last) return null;
        // Pairs joined by L, with the M put in front where the path is drawn, as in M69.1
        // 34.0L84.2 59.0. A single lap gives no visible line, only the dot.
        const path = laps.map(({ lap, pos }) => `${x(lap).toFixed(1)} ${y(pos).toFixed(1)}`).join('L');
        const number = carNumber && `#${carNumber}`;
        // Where rows are too tight the number stands alone, but a driver without one still gets
        // his name, so that no label is empty for want of a number.
        const name = hasNames || !number ? initialDotSurname(driver.name) : '';
        const label = [number, name].filter(Boolean).join(' ');
        const length = lettersWide(label);
        // Without names, even places move 44 px to the right: P4 stands beside P3 and P5 instead
        // of between them, where the numbers would overlap.
        const shift = hasNames || last.pos % 2 === 1 ? 0 : NUMBER_W;
        const left = x(last.lap) + 8 + shift;
        return (
          <g
            key={custId}
            className={isMe(driver) ? 'is-me' : undefined}
            style={colour ? classStyle(colour) : undefined}
            data-slot="row"
          >
            {isMe(driver) && <path className="pch-under" d={`M${path}`} />}
            <path className="pch-way" d={`M${path}`} data-slot="chartLine" />
            <circle cx={x(last.lap)} cy={y(last.pos)} r={isMe(driver) ? 4 : 2.6} />
            {isMe(driver) && (
              <rect
                x={left - 4}
                y={y(last.pos) - 10}
                width={hasNames ? W - left + 10 : NUMBER_W}
                height={20}
              />
            )}
            <text
              x={left}
              y={y(last.pos)}
              className={`air-name pch-name${length > letters ? ' is-narrow' : ''}`}
              style={{ '--len': length, '--room': room, '--size': NAME_SIZE } as CSSProperties}
              data-slot="driverName"
            >
              {label}
            </text>
          </g>
        );
      })}
    </svg>
  );
});
