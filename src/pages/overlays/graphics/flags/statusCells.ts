// What the status strip says, whatever it looks like.
import type { SimFlag } from '#common/domain/enums.ts';
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import type { StatusStrip } from '#common/domain/scene/statusStrip.ts';
import type { TowerFamily } from '#common/domain/themes/registry.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { formatTemperature, wetnessKey } from '../../../core/texts/units.ts';
import {
  type StatusProgressInput,
  sessionWordKey,
  statusLabel,
  statusProgress,
} from '../../../logic/race/statusReadout.ts';

/** From here on the track counts as wet. */
const WET = 3;

export interface WeatherCell {
  /** Null for the state of the track, which speaks for itself. */
  readonly label: string | null;
  readonly value: string;
  readonly isWet: boolean;
}

export interface StatusCells {
  readonly flag: SimFlag;
  /** Of the flag, else of the session; empty where the tower says it. */
  readonly label: string;
  readonly color: string;
  /** Null while there is nothing to count. */
  readonly timeMain: string | null;
  readonly timeSub: string;
  readonly weather: readonly WeatherCell[];
  /** Null where it is switched off or unknown. */
  readonly session: string | null;
  readonly split: string | null;
  readonly track: string | null;
}

type Shows = Pick<StatusStrip, 'showTemps' | 'showCond' | 'showSplit' | 'showSession' | 'showTrack'>;

export interface StatusInput extends StatusProgressInput {
  readonly shows: Shows;
  readonly imperial: boolean;
  /** The look names each flag itself: the label only stands where none is out. */
  readonly namesFlags?: boolean;
}

export function statusCells(input: StatusInput, t: Translate): StatusCells {
  const { session, flag, shows, namesFlags = false } = input;
  const { label, color } = statusLabel(session, flag, t);
  const { main, sub } = statusProgress(input, t);
  const name = session && shows.showSession ? sessionText(session, t) : null;
  const isLabelSaid = !namesFlags || flag === 'none';
  const split = shows.showSplit ? session?.split : null;
  return {
    flag,
    label,
    color,
    timeMain: main || null,
    timeSub: sub,
    weather: session ? weatherCells(session, input, t) : [],
    session: isLabelSaid && name === label ? null : name,
    split: split ? t('overlay.status.split', { n: split.split, total: split.total }) : null,
    track: (shows.showTrack && session?.trackName) || null,
  };
}

/** These towers name the session, and what it belongs to, over their rows; the others only count. */
const namingTowers: readonly TowerFamily[] = ['standard', 'road', 'imsa', 'supercars'];

export interface TowerBeside {
  readonly family: TowerFamily;
  /** It tells how long the session still runs. */
  readonly hasClock: boolean;
}

/** Without what the head of the tower says beside it. */
export function cellsBesideTower(
  cells: StatusCells,
  { family, hasClock }: TowerBeside,
  { roundLabel, seriesName }: Pick<SessionPayload, 'roundLabel' | 'seriesName'>,
): StatusCells {
  const isNamed = namingTowers.includes(family);
  const { timeMain, timeSub } = cells;
  const isUntold = !hasClock && timeMain?.includes(':') === true;
  return {
    ...cells,
    // Without a flag the label is the session's name.
    label: isNamed && cells.flag === 'none' ? '' : cells.label,
    timeMain: isUntold ? timeMain : null,
    timeSub: isUntold ? timeSub : '',
    session: isNamed ? null : cells.session,
    // It has room for one name, and the track is the last that it takes.
    track: isNamed && !roundLabel && !seriesName ? null : cells.track,
  };
}

/** "Race · Split 1/3 · Kestrel Park", as a list. */
export function metaOf({ session, split, track }: StatusCells): string[] {
  return [session, split, track].filter((text) => text !== null);
}

/** "Air 24°C · Trk 31°C · Dry"; empty without weather. */
export function weatherLine({ weather }: Pick<StatusCells, 'weather'>): string {
  return weather.map(({ label, value }) => (label ? `${label} ${value}` : value)).join(' · ');
}

function weatherCells(
  { airTempC, trackTempC, trackWetness }: SessionPayload,
  { shows, imperial }: StatusInput,
  t: Translate,
): WeatherCell[] {
  const temperature = (label: string, celsius: number | null): WeatherCell[] => {
    if (!shows.showTemps || celsius === null) return [];
    const { value, unit } = formatTemperature(celsius, imperial);
    return [{ label, value: `${value}${unit}`, isWet: false }];
  };
  const state = shows.showCond ? wetnessKey(trackWetness) : null;
  return [
    ...temperature(t('overlay.status.air'), airTempC),
    ...temperature(t('overlay.status.trk'), trackTempC),
    ...(state ? [{ label: null, value: t(state), isWet: trackWetness >= WET }] : []),
  ];
}

function sessionText(session: SessionPayload, t: Translate): string | null {
  const key = sessionWordKey(session);
  return session.roundLabel || (key && t(key));
}
