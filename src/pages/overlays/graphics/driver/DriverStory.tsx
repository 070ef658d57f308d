/*
 * Writes the driver's race as a few sentences, with a tab for the grid place when no sentence
 * tells it. Session, standings place and language settings are gathered into one context, from
 * which driverStory makes lines of plain and stressed parts. The lines and the tab then share a
 * fixed height, which sets the type size.
 */
import equal from 'fast-deep-equal';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useFormatLocale, useLanguage, useTranslate } from '../../../core/texts/useTranslate.ts';
import { usePlacesInClass } from '../../../logic/tower/shownPlaces.ts';
import { FittedText } from '../../kit/FittedText.tsx';
import { longestLine } from '../../kit/lettersWide.ts';
import { useCardTimeDecimals, useGridPlace } from './cardPieces.tsx';
import { STORY_PX } from './cardRoom.ts';
import { StartTab } from './StartTab.tsx';
import { driverStory, storyTellsStart } from './storyLines.ts';

/** The card is no higher. */
const MOST_LINES = 7;
/** Of their letters, and of all lines together. */
const MOST_PX = 23;
/**
 * Four lines could have 108 / 4 = 27 px each and are held to 23; seven get about 15.4.
 */
const HEIGHT = 108;
/** Beside the card's edge. */
const END_PX = 22;

/** The driver's race in sentences, with the place on the grid. */
export function DriverStory({ car }: { car: StandingsCar }) {
  const t = useTranslate();
  const language = useLanguage();
  const locale = useFormatLocale();
  const timeDecimals = useCardTimeDecimals();
  const gridPlace = useGridPlace(car);
  const ofField = !usePlacesInClass();
  const stats = useSceneValue(({ driverCard }) => driverCard.stats, equal);
  // The selector builds a new object at each call, so it is compared by content. It takes just
  // this driver's context, so news of other drivers doesn't render the card again.
  const session = useTopic(
    'session',
    ({ sessionKind, racePhase, driverContext }) => ({
      sessionKind,
      racePhase,
      driver: driverContext?.[car.custId] ?? null,
    }),
    equal,
  );
  // The hooks stand above this return, so their order holds when the session arrives.
  if (!session) return null;
  const context = { ...session, ofField, gridPlace, t, language, locale, timeDecimals };
  const hasTab = gridPlace !== null && !storyTellsStart(car, context);
  const tabs = Number(hasTab);
  // The tab takes one of the seven lines, which leaves six for sentences; those beyond are cut
  // from the end.
  const lines = driverStory(car, stats, context).slice(0, MOST_LINES - tabs);
  // The joined texts serve both to find the longest line and as keys, so they need to differ from
  // one another.
  const texts = lines.map((line) => line.map(({ text }) => text).join(''));
  // This also keeps the division below from having zero lines.
  if (lines.length + tabs === 0) return null;
  const size = Math.min(MOST_PX, HEIGHT / (lines.length + tabs));
  const longest = longestLine(texts);
  return (
    <div className="air-solid driver-story" style={{ fontSize: size }}>
      {lines.map((line, index) => (
        <p key={texts[index]} data-slot="statCell">
          {/* All are as large as the longest. */}
          <FittedText text={longest} room={STORY_PX - END_PX} size={size} className="">
            {line.map(({ text, em }) => (em ? <b key={text}>{text}</b> : text))}
          </FittedText>
        </p>
      ))}
      {hasTab && <StartTab car={car} />}
    </div>
  );
}
