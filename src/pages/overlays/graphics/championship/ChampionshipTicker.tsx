import './championship.css';
import { AnimatePresence, motion } from 'motion/react';
import type { CSSProperties } from 'react';
import { missedPlayoff } from '#common/league/points/ranking.ts';
import { clamp } from '#common/lib/clamp.ts';
import { useCommonMost } from '../../../core/frame/CommonMost.tsx';
import { FrameCover } from '../../../core/frame/FrameCover.tsx';
import { useBoardWidth } from '../../../core/frame/useBoardWidth.ts';
import { useSceneClass } from '../../../core/frame/useSceneClass.ts';
import { useLanguage, useTranslate } from '../../../core/texts/useTranslate.ts';
import { useSceneMotion } from '../../../core/theme/useSceneMotion.ts';
import { champPlaceText } from '../../../logic/race/championshipBubble.ts';
import { DriverName } from '../../kit/DriverName.tsx';
import { useEntrance } from '../../kit/entrance.ts';
import { FittedText } from '../../kit/FittedText.tsx';
import { lettersWide } from '../../kit/lettersWide.ts';
import { NumberPlate } from '../../kit/NumberPlate.tsx';
import { initialsAmong, surnamesAmong } from '../../kit/surnamesAmong.ts';
import { useNumberArt } from '../../kit/useNumberArt.ts';
import { titleTables } from './championshipTable.ts';
import { sourceWord } from './pieces.tsx';
import { formatPoints } from './pointsText.ts';
import { useChampionship } from './useChampionship.ts';
import { useClassColours } from './useClassColours.ts';
import { useSecondPages } from './useSecondPages.ts';

/** More names on one line can't be read; the others have their turn on the next page. */
const MOST_PER_PAGE = 12;
/** The name of the championship, in px: so much as usual, more for a long one that couldn't be read else. */
const TITLE_W = { usual: 170, most: 290, letter: 6.5 };
const LABEL_PADDING = 28;
/** The page number, and what keeps all apart: the names share the rest. */
const OTHERS_W = LABEL_PADDING + 57;
/** Place, plate and what keeps items apart. */
const BESIDE = 82;
/** About what drivers of a full page have between them. */
const MOST_APART = 28;
const LETTER = 8.5;
/** With fewer px a letter surnames can't be read. */
const LEAST_LETTER = 6.3;
/** Longer forms of the names that need smaller letters than these give way to shorter ones. */
const WHOLE_LETTER = 7.2;

/** The points of everybody, along the foot of the picture. */
export function ChampionshipTicker() {
  useSceneClass();
  const t = useTranslate();
  const language = useLanguage();
  const scene = useSceneMotion();
  const entrance = useEntrance('fromBelow');
  const { standings, settings, pointsOf } = useChampionship();
  const classColour = useClassColours();
  const artOf = useNumberArt({ withBuiltIn: true, enabled: settings.numberArt });
  const width = useBoardWidth('championship-ticker');
  const drivers = standings?.drivers ?? [];
  const surnameOf = surnamesAmong(drivers);
  const title = standings?.name || t('overlay.champ.championship');
  const source = standings && sourceWord(standings, t);
  const tables = titleTables(drivers);
  const below = tables.map(({ carClass }) => [carClass, source].filter(Boolean).join(' · '));
  // On all pages alike.
  const titleW = titleRoom([title, ...below]);
  const namesW = width - titleW - OTHERS_W;
  const perPage = readablePerPage(
    drivers.map(surnameOf),
    Math.min(MOST_PER_PAGE, Math.max(1, settings.tickerPer)),
    namesW,
  );
  const pages = tables.flatMap(({ rows }, table) =>
    Array.from({ length: Math.ceil(rows.length / perPage) }, (_, index) => ({
      subtitle: below[table],
      rows: rows.slice(index * perPage, (index + 1) * perPage),
    })),
  );
  const page = useSecondPages(pages.length, Math.max(2, settings.tickerSeconds));
  const shown = pages[page];
  const room = roomFor(Math.min(perPage, drivers.length), namesW);
  // On all pages alike; they stay so when the order changes.
  const forms = [wholeName, initialsAmong(drivers), surnameOf];
  const needed = forms.findIndex((form) =>
    pages.every(({ rows }) => letterOf(rows.map(form), room) >= WHOLE_LETTER),
  );
  const form = useCommonMost(`form ${perPage} ${namesW}`, needed < 0 ? forms.length - 1 : needed);
  if (!standings || !shown) return <AnimatePresence />;

  const { rows, subtitle } = shown;
  const nameOf = forms[form] ?? surnameOf;
  const names = rows.map(nameOf);
  const letter = letterOf(names, room);
  const change = scene.transition({ duration: 0.2 });
  return (
    <AnimatePresence>
      <motion.section
        className="cht"
        style={{ '--cho-text': settings.textScale, width, left: 960 - width / 2 } as CSSProperties}
        data-slot="bar"
        {...entrance}
      >
        <FrameCover overlay="championship-ticker" />
        <header className="air-head cht-label" style={{ width: titleW + LABEL_PADDING }} data-slot="header">
          <FittedText
            text={title}
            room={titleW}
            lines={subtitle ? 1 : 2}
            size={17}
            className="air-say"
            slot="headerTitle"
          />
          {subtitle && <FittedText text={subtitle} room={titleW} size={17} slot="subtitle" />}
        </header>
        <div className="air-solid cht-items">
          <AnimatePresence mode="wait" initial={false}>
            <motion.ol
              key={page}
              style={
                { '--per-page': perPage, '--apart': `${apart(rows.length, perPage)}px` } as CSSProperties
              }
              data-short={pages.length > 1 && rows.length < perPage ? '' : undefined}
              initial={{ opacity: 0, y: 12 }}
              animate={{ opacity: 1, y: 0 }}
              exit={{ opacity: 0, y: -12 }}
              transition={change}
            >
              {rows.map((row, index) => (
                <li key={row.custId} style={classColour(row)} data-slot="row">
                  <span className="air-num cht-place" data-slot="position">
                    {champPlaceText(row)}
                  </span>
                  {settings.showCarNumber && row.carNumber && (
                    <NumberPlate carNumber={row.carNumber} art={artOf(row)} />
                  )}
                  <span className="cht-who">
                    <DriverName
                      name={names[index] ?? ''}
                      room={Math.max(44, lettersWide(names[index] ?? '') * letter)}
                      size={19}
                    />
                    {!missedPlayoff(row, pointsOf(row)) && (
                      <b className="air-num" data-slot="points">
                        {formatPoints(pointsOf(row), { thousands: false, language })}
                      </b>
                    )}
                  </span>
                </li>
              ))}
            </motion.ol>
          </AnimatePresence>
          {pages.length > 1 && (
            <span className="air-num is-soft cht-page" data-slot="pageRange">
              {page + 1}/{pages.length}
            </span>
          )}
        </div>
      </motion.section>
    </AnimatePresence>
  );
}

function titleRoom(titles: readonly string[]): number {
  const letters = Math.max(0, ...titles.map((title) => lettersWide(title)));
  return clamp(letters * TITLE_W.letter, TITLE_W.usual, TITLE_W.most);
}

/** What the names of one page share, in px. */
function roomFor(count: number, width: number): number {
  return width - count * BESIDE;
}

/** Between the drivers of a page that has fewer than the others, in px: they share what the missing ones leave. */
function apart(count: number, perPage: number): number {
  return Math.min(MOST_APART, ((perPage - count) * BESIDE) / Math.max(1, count - 1));
}

/** Fewer than asked for where surnames are long. */
function readablePerPage(surnames: readonly string[], asked: number, width: number): number {
  let count = Math.min(asked, surnames.length);
  while (count > 1 && letterOf(longest(surnames, count), roomFor(count, width)) < LEAST_LETTER) count -= 1;
  return Math.max(1, count);
}

interface Named {
  readonly displayName: string;
}

/** The longest names that a page may have to show, so that nothing changes with the order of the championship. */
function longest(names: readonly string[], count: number): string[] {
  return names.toSorted((a, b) => lettersWide(b) - lettersWide(a)).slice(0, count);
}

/** Each has room by its letters. */
function letterOf(names: readonly string[], room: number): number {
  const letters = names.reduce((sum, name) => sum + Math.max(5, lettersWide(name)), 0);
  return Math.min(LETTER, room / Math.max(1, letters));
}

function wholeName({ displayName }: Named): string {
  return displayName;
}
