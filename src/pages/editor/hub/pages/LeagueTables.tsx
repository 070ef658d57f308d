import { useEffect } from 'react';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Banner } from '../../../core/ui/Banner.tsx';
import { Button } from '../../../core/ui/Button.tsx';
import { useEditedLeague, useLeagues } from '../../../settings/setups/useLeagues.ts';
import { switchCustomDataScope, useCustomData } from '../../data/customData.ts';
import { MyData } from '../../tables/MyData.tsx';
import { useDataReadOnly } from '../../tables/useDataReadOnly.ts';
import './pagesTexts.ts';

/** The operator's own tables, as a page of the home: those of the league that he designs for. */
export function LeagueTables() {
  const t = useTranslate();
  const leagues = useLeagues();
  const { entries, liveId, activeScope, ready } = leagues;
  const [editedId, edit] = useEditedLeague(leagues);
  const named = (id: string | null) => entries.find(({ league }) => league.id === id)?.league;
  const [live, edited] = [named(liveId), named(editedId)];
  const offAir = live && edited && edited.id !== live.id && edited.dataScope !== activeScope ? edited : null;
  const scope = offAir?.dataScope ?? null;
  useEffect(() => {
    if (ready) void switchCustomDataScope(scope);
  }, [ready, scope]);
  const isHere = useCustomData((state) => state.scope === scope);
  // Everywhere else the tables are those of the show.
  useEffect(() => () => void switchCustomDataScope(null), []);
  const whose = offAir
    ? t('control.myData.league.forOther', { name: offAir.name })
    : live
      ? t('control.myData.league.for', { name: live.name })
      : // The league beside it is another one: that of the show was deleted, or it never had one.
        edited && t('control.myData.league.ofShow');
  return (
    <MyData
      readOnly={useDataReadOnly()}
      offAir={offAir?.name}
      // Until the leagues are known the tables are those of the show, whichever league is worked on.
      isComing={!ready || !isHere}
      heading={
        <div>
          <h1 tabIndex={-1} data-hub-heading>
            {t('control.studio.nav.data')}
          </h1>
          <p>{[whose, t('control.studio.data.sub')].filter(Boolean).join(' ')}</p>
        </div>
      }
    >
      {offAir && live && (
        <Banner
          level="warn"
          fact={t('control.myData.league.other', { editing: offAir.name, live: live.name })}
          actions={
            <Button size="s" onClick={() => edit(live.id)}>
              {t('control.myData.league.editLive', { name: live.name })}
            </Button>
          }
        />
      )}
    </MyData>
  );
}
