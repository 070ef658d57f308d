// What the card says in sentences.

import type { DriverCardStat } from '#common/domain/columns/surfaces.ts';
import { isPlaced, type RacePhase, type SessionKind } from '#common/domain/enums.ts';
import type { DriverContext, StandingsCar } from '#common/domain/live/payloads.ts';
import { ordinalText } from '#common/lib/ordinals.ts';
import { formatLapTime } from '#common/lib/timeText.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { isDeletedLap } from '#common/race/laps.ts';
import { isHome, isNotRunning, isRaceLive } from '#common/race/raceStates.ts';
import { stopCount } from '#common/race/stopCount.ts';
import { formatFixed, formatLicence } from '../../../core/texts/locale.ts';
import { isFieldPlace } from '../../../logic/race/positionText.ts';
import { templateParts } from '../../../logic/race/templateParts.ts';
import { pickCareerLine } from '../career/careerContent.ts';

/**
 * A piece of a sentence; em marks the part that stands out. Spaces belong to the text, as the
 * pieces are joined without any.
 */
export interface StorySegment {
  text: string;
  em: boolean;
}
export type StoryLine = StorySegment[];

export interface StoryContext {
  t: Translate;
  language: string;
  locale: string;
  timeDecimals: number;
  sessionKind: SessionKind;
  racePhase: RacePhase;
  /** Places are those of the whole field, as in the tower, not of the class. */
  ofField?: boolean;
  /** On the grid of the same field; null when it isn't known. */
  gridPlace: number | null;
  /**
   * Where null, the form and career sentences drop out and the others stay.
   */
  driver: DriverContext | null;
}

/** How the race goes, then what the operator has chosen of the driver. */
export function driverStory(
  car: StandingsCar,
  stats: readonly DriverCardStat[],
  context: StoryContext,
): StoryLine[] {
  const running = runningLine(car, context);
  // Keeps the same place from being told twice. The running sentence covers the overall place if
  // it speaks of the whole field, or if both places are equal: 2nd in class and 9th overall still
  // gets its own sentence.
  const isPlaceTold = running !== null && (context.ofField || car.position === car.classPosition);
  const lines = stats.map((stat) => statLine(stat, car, context, isPlaceTold));
  // Sentences with nothing to tell are null up to here; the rest keep the operator's order.
  return [running, ...lines].filter((line) => line !== null);
}

/** The first sentence says where the driver started. */
export function storyTellsStart(car: StandingsCar, context: StoryContext): boolean {
  // Asks runningLine itself, so the answer can't drift from what driverStory shows. It must get
  // the same context as driverStory.
  return context.gridPlace !== null && runningLine(car, context) !== null;
}

/**
 * With the place that the card itself has. Null for a car that isn't racing: not yet, not any more, or never in such a
 * session.
 */
function runningLine(car: StandingsCar, context: StoryContext): StoryLine | null {
  const { sessionKind, racePhase, ofField, gridPlace, language } = context;
  // All three must hold: the race is live, the car isn't home, and it isn't counted as not
  // running.
  const isRunning = isRaceLive(sessionKind, racePhase) && !isHome(car) && !isNotRunning(car, false);
  const place = ofField ? car.position : car.classPosition;
  // A place that isn't a real one, such as 999, gives no sentence either.
  if (!isRunning || !isPlaced(place)) return null;
  const pos = ordinalText(place, language);
  if (gridPlace === null) return line(context, 'overlay.driverCard.story.running', { pos }, 'pos');
  // A smaller number is a better place, so grid 5 and place 2 give +3. The template holds the
  // direction, which is why n goes in without its sign.
  const gained = gridPlace - place;
  const textKey =
    gained > 0
      ? 'overlay.driverCard.story.runningUp'
      : gained < 0
        ? 'overlay.driverCard.story.runningDown'
        : 'overlay.driverCard.story.runningSame';
  const start = ordinalText(gridPlace, language);
  return line(context, textKey, { pos, start, n: Math.abs(gained) }, 'pos');
}

/**
 * One sentence for one choice, or null when the car has no data for it.
 */
function statLine(
  stat: DriverCardStat,
  car: StandingsCar,
  context: StoryContext,
  isPlaceTold: boolean,
): StoryLine | null {
  const { locale, timeDecimals, sessionKind, driver } = context;
  switch (stat) {
    case 'ir': {
      // Covers a missing rating as well as zero and negative ones.
      if (!car.iRating || car.iRating <= 0) return null;
      const licence = formatLicence(locale, car.licString);
      const rating = line(
        context,
        'overlay.driverCard.story.irating',
        { ir: formatFixed(locale, car.iRating) },
        'ir',
      );
      // The licence is added after the template's pieces and never emphasised, as in "iRating
      // [4,218] (A 3.42)".
      return licence ? [...rating, { text: ` (${licence})`, em: false }] : rating;
    }
    case 'best':
    case 'last': {
      // A sentence can't be struck through.
      if (isDeletedLap(stat, car)) return null;
      const sec = stat === 'best' ? car.bestLapTimeSec : car.lastLapTimeSec;
      const textKey = stat === 'best' ? 'overlay.driverCard.story.best' : 'overlay.driverCard.story.last';
      // A time that is missing, zero or negative gives no sentence.
      return sec && sec > 0
        ? line(context, textKey, { time: formatLapTime(sec, timeDecimals) }, 'time')
        : null;
    }
    case 'overallpos': {
      // isPlaceTold comes from driverStory, so the overall place returns by itself when there is
      // no running sentence, for example before the start.
      if (isPlaceTold || !isFieldPlace(car.position)) return null;
      return line(
        context,
        'overlay.driverCard.story.overall',
        { pos: ordinalText(car.position, context.language) },
        'pos',
      );
    }
    case 'stops': {
      // The second argument is true outside a race. Null means there is no count to tell.
      const n = stopCount(car, sessionKind !== 'race');
      if (n === null) return null;
      // Only 1 takes the singular; any other count, 0 included, takes the other text.
      return line(
        context,
        n === 1 ? 'overlay.driverCard.story.stopsOne' : 'overlay.driverCard.story.stopsOther',
        { n },
        'n',
      );
    }
    case 'form': {
      // Keeps the order of recentForm: finishes 4, 1 and 12 become "4, 1, 12". No finishes give an
      // empty string, which the next line drops like a missing list.
      const list = driver?.recentForm?.map(({ finish }) => finish).join(', ');
      return list ? line(context, 'overlay.driverCard.story.form', { list }, 'list') : null;
    }
    case 'career': {
      // The choice among the categories is left to pickCareerLine; wins and starts come from the
      // same entry, so they belong together.
      const career = pickCareerLine(driver?.career);
      if (!career) return null;
      const { wins, starts } = career;
      const values = { wins: formatFixed(locale, wins), starts: formatFixed(locale, starts) };
      return line(context, 'overlay.driverCard.story.career', values, 'wins');
    }
    // Can be chosen but has no sentence, so driverStory filters it out.
    case 'num':
      return null;
  }
}

/** The sentence with its values; the one named last stands out. */
function line(
  { t }: StoryContext,
  textKey: string,
  values: Readonly<Record<string, string | number>>,
  emphasised: string,
): StoryLine {
  // templateParts marks the value named by emphasised with the kind 'go'; every other piece
  // becomes plain text. A name that isn't in the template leaves the sentence without emphasis.
  return templateParts(t(textKey), values, emphasised).map(({ kind, text }) => ({ text, em: kind === 'go' }));
}
