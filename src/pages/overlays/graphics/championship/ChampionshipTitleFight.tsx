/*
 * Lists the drivers still in the title fight with their points, and names the leader's lead-in
 * text in a footer while the season is open. Rows from useTitle pass through stillIn and are cut
 * to the number set; the first of them is the leader on whom the card depends. The hooks precede
 * the return for an empty card and have to stay above it.
 */
import { useBoardWidth } from '../../../core/frame/useBoardWidth.ts';
import { useSceneClass } from '../../../core/frame/useSceneClass.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { FittedText } from '../../kit/FittedText.tsx';
import { useNumberArt } from '../../kit/useNumberArt.ts';
import { ChampionshipCard } from './ChampionshipCard.tsx';
import { ChampionshipRow } from './ChampionshipRow.tsx';
import { headRoom, listSizes, listStyle } from './cardLayout.ts';
import { stillIn } from './championshipTable.ts';
import { CardHead, ChampionshipMetaLine, Pill } from './pieces.tsx';
import { useChampionship, useTitle, withClass } from './useChampionship.ts';
import { useClassColours } from './useClassColours.ts';

/** At both sides of a line. */
const PADDING_PX = 28;

/** Who would be champion if the season ended now. */
export function ChampionshipTitleFight() {
  useSceneClass();
  const t = useTranslate();
  const { standings, settings, pointsOf } = useChampionship();
  const classColour = useClassColours();
  const artOf = useNumberArt({ withBuiltIn: true, enabled: settings.numberArt });
  const title = useTitle(standings);
  const width = useBoardWidth('championship-titlefight');
  // Whoever is out is dropped before counting, so the places go to drivers still in it. A setting
  // of 0 shows one.
  const rows = stillIn(title.rows).slice(0, Math.max(1, settings.titleFightRows));
  const [leader] = rows;
  // Before the leader has points there is no fight to show, so the card stays empty.
  if (!standings || !leader || pointsOf(leader) <= 0)
    return <ChampionshipCard overlay="championship-titlefight">{null}</ChampionshipCard>;

  // Changes the subtitle and takes the footer away, as nothing is open any more.
  const isDecided = standings.phase === 'complete';
  // There is at least one row here, as the check above has returned for an empty list.
  const sizes = listSizes(rows.length, {
    height: 198,
    tallest: 57,
    least: 19,
    width,
    textScale: settings.textScale,
  });
  // The head leaves room for the pill only while standings are projected; otherwise the title gets
  // all but the padding, 472 of 500. The footer is also left out when the leader is tied, since he
  // then leads nobody alone.
  return (
    <ChampionshipCard overlay="championship-titlefight" width={width} style={listStyle(sizes)}>
      <CardHead
        room={standings.projected ? headRoom(width) : width - PADDING_PX}
        title={withClass(t('overlay.champ.titleFight'), title)}
        subtitle={t(isDecided ? 'overlay.champ.decided' : 'overlay.champ.ifEndedNow')}
      >
        {standings.projected && <Pill isLive>{t('overlay.champ.live')}</Pill>}
      </CardHead>
      <ChampionshipMetaLine width={width} />
      <ol className="air-rows cho-rows">
        {rows.map((row) => (
          <ChampionshipRow
            key={row.custId}
            row={row}
            points={pointsOf(row)}
            cells={{ number: settings.showCarNumber }}
            art={artOf(row)}
            style={classColour(row)}
            nameSize={sizes.type}
          />
        ))}
      </ol>
      {!isDecided && !leader.tied && (
        <footer className="air-head cho-foot" data-slot="footer">
          <FittedText
            text={t('overlay.champ.leadsOn', { name: leader.displayName, pts: pointsOf(leader) })}
            room={width - PADDING_PX}
            size={19}
          />
        </footer>
      )}
    </ChampionshipCard>
  );
}
