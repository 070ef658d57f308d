/*
 * Lets the operator publish a championship's standings for one league and keeps showing how that
 * is going. An effect asks the bridge for the status repeatedly, and `publishNow` puts its answer
 * into the same state. The switch itself is stored through `store` from the parent, after which
 * the effect is restarted to catch the result early. `statusText` turns the status into a single
 * sentence, while the component decides whether it appears as a warning.
 */
import { useEffect, useState } from 'react';
import type { StandingsPublishStatus } from '#common/domain/bridge/league.ts';
import { deployment } from '#common/domain/deployment.ts';
import type { ProfilesSettings } from '#common/domain/settings.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { useFormatLocale, useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Line } from '../../core/ui/Line.tsx';
import { Message } from '../../core/ui/Message.tsx';
import { Toggle } from '../../core/ui/Toggle.tsx';
import { LEAGUE_CHOICE_ID } from './LeagueBroadcastPicker.tsx';
import type { ProfilesControl } from './useProfilesSettings.ts';
import './leagueTexts.ts';

interface Props extends Pick<ProfilesControl, 'store' | 'failed'> {
  leagueId: string;
  settings: ProfilesSettings;
}

/** The service publishes once a minute at most. */
const ASK_MS = 15_000;
/** The service has tried by then. */
const AFTER_CHANGE_MS = 2500;

/** The championship's standings on the league's own page, and whether they are there. */
export function StandingsPublishField({ leagueId, settings, store, failed }: Props) {
  const t = useTranslate();
  const locale = useFormatLocale();
  const { publishStandings } = settings;
  // Reads as off until the first answer arrives.
  const [status, setStatus] = useState<StandingsPublishStatus>({ state: 'off' });
  // True when publishing was asked for but came back from the store still off.
  const [lacksChampionship, setLacking] = useState(false);
  const [isBusy, setBusy] = useState(false);
  // Its value means nothing; raising it restarts the effect below. That is needed when the store
  // keeps publishing off, because then no other dependency changes.
  const [changes, setChanges] = useState(0);
  const label = t('control.settings.league.set.standings');
  const hint = t('control.settings.league.set.standings.hint');

  // Asks at once, again after 2.5 seconds, and then every 15 seconds counted from the start. It
  // also runs while another league is chosen, since a hook can't stand behind the early return
  // below.
  useEffect(() => {
    // An answer may arrive after the cleanup. Without this flag a late one for the previous league
    // would overwrite the status of the current one.
    let isGone = false;
    const ask = () =>
      void getBridge()
        .getLeagueStandingsStatus?.()
        .then(
          (next) => !isGone && setStatus(next),
          () => {},
        );
    ask();
    const soon = setTimeout(ask, AFTER_CHANGE_MS);
    const timer = setInterval(ask, ASK_MS);
    return () => {
      isGone = true;
      clearTimeout(soon);
      clearInterval(timer);
    };
  }, [publishStandings, leagueId, changes]);

  // The settings hold one chosen league. For a different one there is nothing to switch here, so a
  // button leads to the choice instead.
  if (settings.leagueId !== leagueId)
    return (
      <div data-testid="league-standings-use-above">
        <Line size="l" label={label} hint={hint}>
          <span className="set-note">{t('control.settings.league.set.standings.useAbove')}</span>
          <Button
            onClick={() => {
              // The picker is outside this component and so is found by its id; if it isn't on the
              // page, the press does nothing.
              const choice = document.getElementById(LEAGUE_CHOICE_ID);
              choice?.scrollIntoView({ block: 'center' });
              choice?.focus();
            }}
          >
            {t('control.settings.league.set.standings.useAboveGo')}
          </Button>
        </Line>
      </div>
    );

  // Clears the earlier remark first, so that it doesn't stand beside an attempt still under way.
  const toggle = async (on: boolean) => {
    setLacking(false);
    const stored = await store({ publishStandings: on });
    // The comparison with `false` is deliberate in its strictness: asked for on and stored as off
    // gives true, whereas no stored settings at all gives false. That case is left to the `failed`
    // message.
    setLacking(on && stored?.publishStandings === false);
    setChanges((count) => count + 1);
  };
  const publishNow = async () => {
    setBusy(true);
    // A bridge without this method, or a call that rejects, leaves the shown status as it was, and
    // the button is released either way.
    const next = await getBridge()
      .publishLeagueStandingsNow?.()
      .catch(() => null);
    if (next) setStatus(next);
    setBusy(false);
  };
  const text = statusText(t, locale, status, lacksChampionship);
  // Waiting is a warning only if another championship is in the way; ordinary waiting passes
  // without the operator doing anything.
  const isWarning =
    status.state === 'error' ||
    status.state === 'unavailable' ||
    (status.state === 'waiting' && status.reason === 'otherChampionship');
  return (
    <div data-testid="league-standings-publish">
      <Line size="l" label={label} hint={hint}>
        <Toggle
          label={t('control.settings.league.set.standings.toggle')}
          on={publishStandings}
          onChange={(on) => void toggle(on)}
        />
        {publishStandings && (
          <Button busy={isBusy} onClick={publishNow}>
            {t('control.settings.league.set.standings.now')}
          </Button>
        )}
        {status.state === 'published' && deployment.leagueHubUrl && (
          <a
            className="ui-btn"
            href={`${deployment.leagueHubUrl}#standings`}
            target="_blank"
            rel="noreferrer"
          >
            {t('control.settings.league.set.standings.open')}
          </a>
        )}
        {failed === 'publishStandings' && <Message>{t('control.settings.notStored')}</Message>}
        {isWarning ? (
          <Message>{text}</Message>
        ) : (
          <p className={`set-note lp-row ${status.state === 'published' ? 'ok' : ''}`} role="status">
            {text}
          </p>
        )}
        {publishStandings && status.championship && (
          <p className="set-note lp-row">
            {t('control.settings.league.set.standings.source', { name: status.championship })}
          </p>
        )}
      </Line>
    </div>
  );
}

/**
 * Reasons that have a text. An unlisted one reads as 'notOffered', just like 'rolloutDark'.
 */
const unavailableKeys: Readonly<Record<string, string>> = {
  receiver: 'receiver',
  simulated: 'simulated',
  notSignedIn: 'notSignedIn',
  rolloutDark: 'notOffered',
};

function statusText(
  t: Translate,
  locale: string,
  status: StandingsPublishStatus,
  lacksChampionship: boolean,
): string {
  const say = (key: string, vars?: Record<string, string | number>) =>
    t(`control.settings.league.set.standings.status.${key}`, vars);
  switch (status.state) {
    case 'published': {
      const { drivers: count, publishedAt } = status;
      const time = publishedAt
        ? new Date(publishedAt).toLocaleString(locale, { dateStyle: 'short', timeStyle: 'short' })
        : '';
      return say('published', { count: count ?? 0, time });
    }
    case 'waiting':
      return say(status.reason === 'otherChampionship' ? 'otherChampionship' : 'waiting');
    case 'error': {
      // An empty reason would leave a gap in the sentence, so a question mark fills it.
      const reason = status.reason || '?';
      // An error that hasn't stopped publishing gets the general wording. Once stopped,
      // 'FORBIDDEN' has its own text and every other reason reads as refused: stopped with 'X'
      // gives 'refused' naming X.
      if (!status.stopped) return say('error', { reason });
      return reason === 'FORBIDDEN' ? say('forbidden') : say('refused', { reason });
    }
    case 'unavailable':
      return say(unavailableKeys[status.reason] ?? 'notOffered');
    case 'noLeague':
      return say('noLeague');
    // The remark about the missing championship counts only here, so it can't cover up a status
    // that says more, such as 'published'.
    default:
      return say(lacksChampionship ? 'needsChampionship' : 'off');
  }
}
