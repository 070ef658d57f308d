/*
 * Lets the operator pick the league of the broadcast, switch its profiles on or off for viewers,
 * and read what still stands in the way. It stores nothing itself: the choice and the switch go
 * out through callbacks and come back in the settings. From the settings and the list of leagues
 * it works out the options, the status line and the reasons on each render, so these follow when
 * either changes.
 */
import type { LeagueSummary } from '#common/domain/bridge/league.ts';
import type { ProfilesSettings } from '#common/domain/settings.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Line } from '../../core/ui/Line.tsx';
import { Select } from '../../core/ui/Select.tsx';
import { Toggle } from '../../core/ui/Toggle.tsx';
import { hasControlPage, openControlPage } from '../../core/windows/controlNavigation.ts';
import { requestSceneQuery } from '../scenes/sceneQuery.ts';
import { broadcastBlockReasons } from './broadcastBlockReasons.ts';
import './leagueTexts.ts';
import './league.css';

interface Props {
  /** The hosted service has drivers' profiles. */
  resolveOffered: boolean;
  /**
   * Own leagues and those granted by others in one list; a grantedBy marks the granted ones.
   */
  leagues: readonly LeagueSummary[];
  settings: ProfilesSettings;
  onPick: (leagueId: string | null) => void;
  onArm: (on: boolean) => void;
  onRefresh: () => void;
  /** A graphic shows drivers' photos. */
  photoOn?: boolean;
}

/** Other blocks bring the choice into view by it. */
export const LEAGUE_CHOICE_ID = 'league-for-broadcast-choice';

/** The league that the broadcast belongs to, and why its drivers' profiles don't reach viewers. */
export function LeagueBroadcastPicker(props: Props) {
  const { resolveOffered, leagues, settings, onPick, onArm, onRefresh, photoOn = false } = props;
  const t = useTranslate();
  // Without the service, leagues alone still bring up the choice, but the switch, the status and
  // the reasons stay away.
  if (!resolveOffered && leagues.length === 0) return null;
  const { leagueId, applyToBroadcast } = settings;
  const granted = leagues.filter(({ grantedBy }) => grantedBy !== undefined);
  const chosen = leagues.find((league) => league.leagueId === leagueId);
  // A granted league goes by the name of who granted it, in the status line as in the options.
  const name = chosen?.grantedBy ?? chosen?.name ?? '';
  // A league is stored that the list no longer has. The status line is then left out, as there is
  // no name to put into it.
  const isGone = leagueId !== null && !chosen;
  const reasons = resolveOffered ? broadcastBlockReasons({ leagues, settings, photoOn }) : [];
  // The empty value stands for no league and is turned into null when picked. Own leagues come
  // first, then granted ones. A stored league that is gone gets an option of its own at the end;
  // otherwise the select would hold a value that none of its options has.
  const options = [
    { value: '', label: t('control.settings.leagueBroadcast.none') },
    ...leagues
      .filter(({ grantedBy }) => grantedBy === undefined)
      .map((league) => ({ value: league.leagueId, label: league.name })),
    ...granted.map((league) => ({
      value: league.leagueId,
      label: t('control.settings.profiles.granted.by', { name: league.grantedBy ?? league.name }),
    })),
    ...(isGone ? [{ value: leagueId, label: t('control.settings.leagueBroadcast.gone') }] : []),
  ];
  // The translated name of the graphic is what is searched for on the scenes page, so it has to be
  // the same text as is shown there.
  const openDriverCard = () => {
    const card = t('overlay.name.driver-card');
    requestSceneQuery(card);
    openControlPage('settings', 'scenes', card);
  };
  // The name of the status text is put together from switch and choice: on with a league gives
  // "onLeague", on without one "onNone", off with a league "offLeague". Off without a league shows
  // no status. The button that leads to the photo setting stands only at the reason photoOff, and
  // only where this window has the scenes page.
  return (
    <div data-testid="league-for-broadcast">
      <Line
        size="l"
        label={t('control.settings.leagueBroadcast.label')}
        hint={t('control.settings.leagueBroadcast.hint')}
      >
        {leagues.length > 0 && (
          <Select
            id={LEAGUE_CHOICE_ID}
            value={leagueId ?? ''}
            options={options}
            onChange={(id) => onPick(id || null)}
          />
        )}
      </Line>
      {resolveOffered && (
        <div data-testid="profiles-broadcast-arm">
          <Line size="l" label={t('control.settings.leagueBroadcast.onAir')}>
            <Toggle on={applyToBroadcast} onChange={onArm} />
            <Button icon="refresh" onClick={onRefresh}>
              {t('control.settings.profiles.arm.refresh')}
            </Button>
          </Line>
        </div>
      )}
      {granted.length > 0 && <p className="set-note">{t('control.settings.profiles.granted.hint')}</p>}
      {resolveOffered && !isGone && (applyToBroadcast || leagueId) && (
        <p className="set-note" role="status" data-testid="league-for-broadcast-status">
          {t(
            `control.settings.leagueBroadcast.status.${applyToBroadcast ? 'on' : 'off'}${leagueId ? 'League' : 'None'}`,
            { name },
          )}
        </p>
      )}
      {reasons.length > 0 && (
        <div className="lp-why" data-testid="league-for-broadcast-why">
          <b>{t('control.settings.leagueBroadcast.why.head')}</b>
          <ul>
            {reasons.map((reason) => (
              <li key={reason} data-why={reason}>
                {t(`control.settings.leagueBroadcast.why.${reason}`)}
                {reason === 'photoOff' && hasControlPage('settings', 'scenes') && (
                  <Button size="s" onClick={openDriverCard}>
                    {t('control.settings.leagueBroadcast.why.photoFix')}
                  </Button>
                )}
              </li>
            ))}
          </ul>
        </div>
      )}
    </div>
  );
}
