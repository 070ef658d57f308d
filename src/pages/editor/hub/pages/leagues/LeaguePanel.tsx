import { useDataLink } from '../../../../core/bridge/useDataLink.ts';
import { useTranslate } from '../../../../core/texts/useTranslate.ts';
import { useLeagues } from '../../../../settings/setups/useLeagues.ts';
import { SectionHead } from '../../SectionHead.tsx';
import '../pagesTexts.ts';
import './leagues.css';

/** Whose show it is, for those who broadcast for several. */
export function LeaguePanel() {
  const t = useTranslate();
  const { entries, liveId } = useLeagues();
  // The show is another machine's, with the league that is chosen there.
  const isLinked = useDataLink() !== null;
  if (entries.length < 2 || isLinked) return null;
  const live = entries.find(({ league }) => league.id === liveId);
  return (
    <section className="lg-panel">
      <SectionHead title={t('control.leagues.home.title')} />
      <b>
        {live ? t('control.leagues.home.live', { name: live.league.name }) : t('control.leagues.home.none')}
      </b>
      <p>{t('control.leagues.home.where')}</p>
    </section>
  );
}
