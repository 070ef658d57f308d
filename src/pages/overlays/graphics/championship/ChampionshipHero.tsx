/*
 * Shows who leads the championship and how far the next drivers are behind, as a card of its own
 * or as a short list in a dock. Both forms take their rows from useTitle, drop with stillIn
 * whoever it leaves out, and format totals and gaps with the hero settings plus the language. The
 * card sets the leader apart in large type and lists the chasers below; the docked list keeps the
 * leader as its first row. Neither shows anything until the leader has more than 0 points. The
 * hooks run before those early returns and have to stay there.
 */
import type { DriverStandingsRow } from '#common/league/points/types.ts';
import { useBoardWidth } from '../../../core/frame/useBoardWidth.ts';
import { useSceneClass } from '../../../core/frame/useSceneClass.ts';
import { useLanguage, useTranslate } from '../../../core/texts/useTranslate.ts';
import { FittedText } from '../../kit/FittedText.tsx';
import { NameAmongOthers } from '../../kit/ListName.tsx';
import { surnamesAmong } from '../../kit/surnamesAmong.ts';
import { useNumberArt } from '../../kit/useNumberArt.ts';
import { useRoom } from '../../kit/useRoom.ts';
import { ChampionshipCard } from './ChampionshipCard.tsx';
import { ChampionshipRow } from './ChampionshipRow.tsx';
import { DOCKED_NAME, listSizes, listStyle } from './cardLayout.ts';
import { stillIn } from './championshipTable.ts';
import { CardHead, StandingsPill } from './pieces.tsx';
import { formatPoints, formatPointsGap } from './pointsText.ts';
import { useSeasonNamesakes } from './RowName.tsx';
import { useChampionship, useTitle, withClass } from './useChampionship.ts';
import { useClassColours } from './useClassColours.ts';

/** Below the leader of 92 and his caption of 34. */
const RUNGS_H = 194;
/** With the word on whose points these are, in the longest language. */
const PILL_W = 210;

/** The leader of the championship, and how far the others are behind. */
export function ChampionshipHero() {
  useSceneClass();
  const t = useTranslate();
  const { standings, settings, pointsOf } = useChampionship();
  const format = { ...settings.hero, language: useLanguage() };
  const classColour = useClassColours();
  const artOf = useNumberArt({ withBuiltIn: true, enabled: settings.numberArt });
  const { showCarNumber, textScale } = settings;
  const title = useTitle(standings);
  const width = useBoardWidth('championship-hero');
  // With no rows the leader is undefined, which the check below catches. He is taken before
  // stillIn is applied, so that filter touches the others alone.
  const [leader, ...others] = title.rows;
  if (!standings || !leader || pointsOf(leader) <= 0)
    return <ChampionshipCard overlay="championship-hero">{null}</ChampionshipCard>;

  // Filtering comes before slicing, so a driver who is left out doesn't use up a rung. A setting
  // of 0 still gives one chaser, if there is one.
  const chasers = stillIn(others).slice(0, Math.max(1, settings.heroRungs));
  // Goes by the order of chasers, as the rows below look up their gap by index. A leader on 120
  // and a chaser on 95 are passed in that order, leader first.
  const gaps = chasers.map((row) => formatPointsGap(pointsOf(leader), pointsOf(row), format));
  // The count can be 0 when the leader is alone, so listSizes has to cope with an empty list.
  const sizes = listSizes(chasers.length, { height: RUNGS_H, most: 480, tallest: 38, width, textScale });
  const total = formatPoints(pointsOf(leader), format);
  return (
    <ChampionshipCard overlay="championship-hero" width={width} style={listStyle(sizes)}>
      <header className="air-head cho-caption">
        <h1>
          <FittedText
            text={withClass(
              t(standings.phase === 'complete' ? 'overlay.champ.champion' : 'overlay.champ.leader'),
              title,
            )}
            room={width - PILL_W}
            size={18}
            className="air-say"
            slot="headerTitle"
          />
        </h1>
        <StandingsPill standings={standings} />
      </header>
      <div className="air-solid cho-leader" style={classColour(leader)}>
        {showCarNumber && leader.carNumber && (
          <b className="air-big" data-slot="carNumber">
            {leader.carNumber}
          </b>
        )}
        <LeaderName leader={leader} />
        <span className="air-big cho-total" data-slot="points">
          {total}
        </span>
      </div>
      <ol className="air-rows cho-rows">
        {chasers.map((row, index) => (
          <ChampionshipRow
            key={row.custId}
            row={row}
            points={gaps[index] ?? ''}
            cells={{ number: showCarNumber }}
            art={artOf(row)}
            style={classColour(row)}
            nameSize={sizes.type}
          />
        ))}
      </ol>
    </ChampionshipCard>
  );
}

function LeaderName({ leader }: { leader: DriverStandingsRow }) {
  // The ref sits on the span around both texts, so name and team are fitted to the same room.
  const [place, room] = useRoom(200);
  // Namesakes are looked for in the season, not just among the rows shown here, so the leader's
  // name can be told from one further down.
  const hasNamesake = useSeasonNamesakes();
  return (
    <span ref={place} className="air-rest cho-leader-who">
      <NameAmongOthers
        name={leader.displayName}
        hasNamesake={hasNamesake(leader.displayName)}
        room={room}
        size={29}
      />
      {leader.team && <FittedText text={leader.team} room={room} size={19} lines="spare" slot="teamName" />}
    </span>
  );
}

/** The top of the championship, in the dock of a tower. */
export function ChampionshipHeroDocked() {
  // Returns null where the card would draw an empty frame, so the dock gets no element at all.
  const t = useTranslate();
  const { standings, settings, pointsOf } = useChampionship();
  const format = { ...settings.hero, language: useLanguage() };
  const classColour = useClassColours();
  const artOf = useNumberArt({ withBuiltIn: true, enabled: settings.numberArt });
  const table = useTitle(standings);
  // The leader counts as one of the rows: dockRows of 3 shows him and two chasers, and 0 still
  // shows him.
  const rows = stillIn(table.rows).slice(0, Math.max(1, settings.hero.dockRows));
  // Gets just the rows of the dock, so a driver who isn't listed has no influence on the short
  // names.
  const surnameOf = surnamesAmong(rows);
  // Here the leader is the first row that stillIn keeps, and the gaps of the rows below him are
  // measured from him.
  const [leader] = rows;
  if (!standings || !leader || pointsOf(leader) <= 0) return null;
  // A title of spaces counts as none. Then the name of the standings is used, or the general word
  // if that is empty too, and the subtitle with the number of rows comes back.
  const title = settings.hero.dockTitle.trim();
  return (
    <div className="cho-dock">
      <CardHead
        title={withClass(title || standings.name || t('overlay.champ.championship'), table)}
        subtitle={title ? null : t('overlay.champ.topN', { n: rows.length })}
        room={190}
        isDocked
      >
        <StandingsPill standings={standings} />
      </CardHead>
      <ol className="air-rows cho-rows">
        {rows.map((row, index) => (
          <ChampionshipRow
            key={row.custId}
            row={row}
            points={
              index === 0
                ? formatPoints(pointsOf(row), format)
                : formatPointsGap(pointsOf(leader), pointsOf(row), format)
            }
            cells={{ number: settings.showCarNumber }}
            art={artOf(row)}
            style={classColour(row)}
            nameSize={DOCKED_NAME}
            shortName={surnameOf(row)}
          />
        ))}
      </ol>
    </div>
  );
}
