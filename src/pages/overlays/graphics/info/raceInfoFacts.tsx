import type { SessionPayload } from '#common/domain/live/payloads.ts';
import type { RaceInfo, RaceInfoSection } from '#common/domain/scene/raceInfo.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import type { RaceInfoRow } from '../../../logic/boards/raceInfoCard.ts';
import { FittedText } from '../../kit/FittedText.tsx';
import { longestLine } from '../../kit/lettersWide.ts';
import { skyIconKey } from '../../kit/skyIconKey.ts';
import { WeatherGlyph } from '../../kit/WeatherGlyph.tsx';
import { isLongFact } from './raceInfoLayout.ts';

interface PanelProps {
  section: RaceInfoSection;
  rows: readonly RaceInfoRow[];
  /** Side by side with the label on top, or one below the other. */
  asTiles: boolean;
  /** Width of the panel, px. */
  room: number;
  widest: WidestWords;
  isPaged: boolean;
  settings: RaceInfo;
  session: SessionPayload;
}

const PAD = 18;

/** What gives all rows their two sizes, so that the panels beside each other look alike. */
export interface WidestWords {
  readonly label: string;
  /** Of those that stand beside their label. */
  readonly value: string;
  /** Of those that stand below it. */
  readonly long: string;
}

/** Letters of a value from which on it gets smaller alone. */
const MOST_ALIKE = 20;

export function widestWords(rows: readonly RaceInfoRow[]): WidestWords {
  const values = rows.map(({ value }) => value);
  return {
    label: longestLine(rows.map(({ label }) => label)),
    value: longestLine(values.filter((value) => !isLongFact(value))),
    long: longestLine(values.filter((value) => isLongFact(value) && value.length <= MOST_ALIKE)),
  };
}

/** What is known of the weather, the track or the race. */
export function FactPanel(props: PanelProps) {
  const { section, rows, asTiles, room, widest, isPaged, settings, session } = props;
  const t = useTranslate();
  const icon = section === 'weather' && settings.showWeatherIcon ? skyIconKey(session) : null;
  const inner = room - 2 * PAD;
  return (
    <section className="air-solid ri-panel" data-slot="infoSection">
      <h3 className="air-head" data-slot={isPaged ? 'activeSectionHeading' : 'sectionHeading'}>
        <FittedText
          text={settings.sectionHeadings[section].trim() || t(`overlay.raceInfo.section.${section}`)}
          room={inner - (icon ? 70 : 0)}
          size={20}
          className="air-say"
        />
        {icon && <WeatherGlyph icon={icon} iconStyle={settings.weatherIconStyle} />}
      </h3>
      <dl className={asTiles ? 'ri-tiles' : 'ri-rows'}>
        {rows.map((row) => (
          <Fact key={row.id} row={row} widest={widest} room={inner} isTile={asTiles} />
        ))}
      </dl>
    </section>
  );
}

interface FactProps {
  row: RaceInfoRow;
  widest: WidestWords;
  room: number;
  isTile: boolean;
}

/** Words in capitals are so much wider than others. */
const CAPITALS = 0.85;
/** Of the panel. */
const LABEL_SHARE = 0.4;

/** A long value stands below its label, and a long tile takes the whole width. */
function Fact({ row: { label, value }, widest, room, isTile }: FactProps) {
  const isLong = isLongFact(value);
  const isStacked = isTile || (isLong && room < 420);
  const inner = isTile && !isLong ? room / 2 - 8 : room;
  const labelRoom = isTile ? inner : inner * LABEL_SHARE;
  const valueRoom = isStacked ? inner : inner - labelRoom - 16;
  const sizedBy = isLong ? longestLine([value, widest.long]) : isStacked ? value : widest.value;
  const isCapitals = isInCapitals(sizedBy) || (isLong && isInCapitals(value));
  const classes = [isStacked && 'is-stacked', isTile && isLong && 'is-wide'].filter(Boolean).join(' ');
  return (
    <div className={classes || undefined} data-slot="row">
      <dt>
        <FittedText text={widest.label} room={labelRoom} size={isTile ? 20 : 24} className="" slot="rowLabel">
          {label}
        </FittedText>
      </dt>
      <dd>
        <FittedText
          text={sizedBy}
          room={isCapitals ? valueRoom * CAPITALS : valueRoom}
          size={isStacked ? 31 : 36}
          className=""
          slot="rowValue"
        >
          {value}
        </FittedText>
      </dd>
    </div>
  );
}

function isInCapitals(text: string): boolean {
  return text.length > 3 && /\p{Lu}/u.test(text) && text === text.toUpperCase();
}

/** The facts that matter most, large. */
export function FeaturedFacts({ rows, room }: { rows: readonly RaceInfoRow[]; room: number }) {
  return (
    <dl className="ri-featured">
      {rows.map(({ id, label, value }) => (
        <div key={id} className="air-solid" data-slot="featuredCell">
          <dt data-slot="featuredLabel">{label}</dt>
          <dd>
            <FittedText text={value} room={room - 2 * PAD} size={60} className="" slot="featuredValue" />
          </dd>
        </div>
      ))}
    </dl>
  );
}
