/*
 * Lets the user choose a league season for a championship. A click asks the bridge for the
 * seasons; the answer becomes either a list to pick from or a note with a button or link that
 * leads to the remedy. Picking a season closes the list and passes a finished link to the parent,
 * which stores it. The busy flag and the note belong to the parent too, so only the offered list
 * and the kind of help are held here.
 */
import { useState } from 'react';
import type { LeagueSeries } from '#common/domain/bridge/league.ts';
import { deployment } from '#common/domain/deployment.ts';
import type { CloudSeasonLink } from '#common/league/points/types.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { hostedFailure } from '../../core/server/hostedFailure.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Select } from '../../core/ui/Select.tsx';
import { hasControlPage, openControlPage } from '../../core/windows/controlNavigation.ts';
import { type SeasonLink, seasonDisplayName } from './seasonLink.ts';
import './championshipTexts.ts';

interface Props {
  link: CloudSeasonLink | undefined;
  onLink: (link: SeasonLink) => void;
  busy: boolean;
  onBusy: (busy: boolean) => void;
  /** Shown by whoever shows the picker. */
  onNote: (note: string | null) => void;
}

/** What helps when there is no season to choose, by the reason. */
const helps = { signedOut: 'account', noLeague: 'profiles', forbidden: 'hub', failed: 'hub' } as const;
/**
 * Derived from the table above, so a new kind of help there also needs its own branch in the
 * markup below.
 */
type Help = (typeof helps)[keyof typeof helps];

/**
 * Sorts an error into one of the four reasons, which pick both the note and the help. The two
 * league codes are checked before hostedFailure sees the error; whatever it calls neither
 * signedOut nor forbidden counts as failed.
 */
function reasonOf(error: string): keyof typeof helps {
  if (error === 'NO_LEAGUE' || error === 'NOT_LINKED') return 'noLeague';
  const failure = hostedFailure(error);
  return failure === 'signedOut' || failure === 'forbidden' ? failure : 'failed';
}

/** Links a championship to one of the league's seasons. */
export function SeasonPicker({ link, onLink, busy, onBusy, onNote }: Props) {
  const t = useTranslate();
  // The league id is kept together with its series because the link made in pick needs both.
  const [offered, setOffered] = useState<{ leagueId: string; series: readonly LeagueSeries[] } | null>(null);
  const [help, setHelp] = useState<Help | null>(null);

  const ask = async () => {
    onBusy(true);
    onNote(null);
    setHelp(null);
    // A bridge without this method gives undefined and a rejected call gives null. Both end in the
    // failure branch below, so busy is always taken back.
    const answer = await getBridge()
      .listLeagueSeasons?.()
      .catch(() => null);
    onBusy(false);
    if (!answer?.ok) {
      const reason = reasonOf(answer?.error ?? '');
      onNote(t(`control.champ.panel.rosterExport.seasons.${reason}`));
      setHelp(helps[reason]);
    } else if (answer.series.some(({ seasons }) => seasons.length > 0)) {
      setOffered(answer);
    } else {
      onNote(t('control.champ.panel.rosterExport.seasons.none'));
      setHelp('hub');
    }
  };
  // The select reports only a season id, so the series is searched for again to get its name and
  // league. An id that matches no offered season, such as that of the placeholder, changes
  // nothing.
  const pick = (seasonId: string) => {
    const series = offered?.series.find(({ seasons }) => seasons.some(({ id }) => id === seasonId));
    const season = series?.seasons.find(({ id }) => id === seasonId);
    if (!offered || !series || !season) return;
    setOffered(null);
    const seasonName = seasonDisplayName(series.name, season.name);
    // An official link stays official when another season is chosen. In any other case the mode is
    // left out of the link altogether, not set to undefined.
    const mode = link?.mode === 'official' ? { mode: 'official' as const } : {};
    onLink({ leagueId: offered.leagueId, seasonId, seasonName, ...mode });
  };

  return (
    <>
      <Button busy={busy} onClick={ask}>
        {t(link ? 'control.champ.panel.rosterExport.change' : 'control.champ.panel.rosterExport.choose')}
      </Button>
      {offered && (
        <div className="chp-field">
          {t('control.champ.panel.rosterExport.pick')}
          <Select
            label={t('control.champ.panel.rosterExport.pick')}
            value=""
            options={[
              { value: '', label: t('control.champ.panel.rosterExport.pickPlaceholder') },
              ...offered.series.flatMap(({ name: group, seasons }) =>
                seasons.map(({ id: value, name: label }) => ({ value, label, group })),
              ),
            ]}
            onChange={pick}
          />
        </div>
      )}
      {help === 'hub' && deployment.leagueHubUrl && (
        <a
          className="ui-btn primary chp-btn chp-btn-primary"
          data-testid="cloud-seasons-hub"
          href={deployment.leagueHubUrl}
          target="_blank"
          rel="noreferrer"
        >
          {t('control.champ.panel.rosterExport.seasons.openHub')}
        </a>
      )}
      {help === 'account' && hasControlPage('settings', 'account') && (
        <Button data-testid="cloud-seasons-signin" onClick={() => openControlPage('settings', 'account')}>
          {t('control.champ.panel.rosterExport.seasons.openAccount')}
        </Button>
      )}
      {help === 'profiles' && hasControlPage('settings', 'league-profiles') && (
        <Button onClick={() => openControlPage('settings', 'league-profiles')}>
          {t('control.champ.panel.cloud.openProfiles')}
        </Button>
      )}
    </>
  );
}
