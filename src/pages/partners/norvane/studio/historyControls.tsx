// Choices that depend on what the league's past holds. What was chosen before stays on offer, so that opening the form
// loses nothing.
import { useEffect, useState } from 'react';
import { useAccountSession } from '../../../core/account/useAccountSession.ts';
import { getBridge } from '../../../core/bridge/getBridge.ts';
import { useTopicPayload } from '../../../core/live/topicHooks.ts';
import { useSceneControls } from '../../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useFormatLocale, useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Line } from '../../../core/ui/Line.tsx';
import { Select } from '../../../core/ui/Select.tsx';
import { hasControlPage, openControlPage } from '../../../core/windows/controlNavigation.ts';
import { driversByName, historyOf, historyStatusText, isHistoryOff } from './historySettings.ts';

function useHistorySettings() {
  const { setters } = useSceneControls();
  const settings = historyOf({ norvaneHistory: useSceneValue((config) => config.norvaneHistory) });
  return { settings, write: setters.setNorvaneHistory };
}

type League = { readonly leagueId: string; readonly name: string; readonly grantedBy?: string };

/** Null while they are on their way, and for who is signed in nowhere. */
function useOwnLeagues(isSignedIn: boolean): readonly League[] | null {
  const [leagues, setLeagues] = useState<readonly League[] | null>(null);
  useEffect(() => {
    let gone = false;
    const answer = isSignedIn ? getBridge().listLeagues?.() : undefined;
    void Promise.resolve(answer ?? null)
      .catch(() => null)
      .then((found) => {
        if (!gone) setLeagues(found);
      });
    return () => {
      gone = true;
    };
  }, [isSignedIn]);
  return leagues;
}

/** Whose past is told, and how much of it has arrived. */
export function HistoryLeague() {
  const t = useTranslate();
  const locale = useFormatLocale();
  const { settings, write } = useHistorySettings();
  const history = useTopicPayload('leagueHistory');
  const account = useAccountSession();
  const isSignedIn = account?.loggedIn === true;
  const leagues = useOwnLeagues(isSignedIn) ?? [];
  const { leagueId } = settings;
  const isListed = leagueId === null || leagues.some((league) => league.leagueId === leagueId);
  const savedName = history?.leagueId === leagueId && history?.leagueName;
  const options = [
    { value: '', label: t('control.nv.hist.league.broadcast') },
    ...leagues.map(({ leagueId: value, name, grantedBy }) => ({
      value,
      label: grantedBy ? t('control.nv.hist.league.granted', { name }) : name,
    })),
    ...(isListed ? [] : [{ value: leagueId, label: savedName || t('control.nv.hist.league.saved') }]),
  ];
  const page = isSignedIn ? 'league' : 'account';
  const isMissing = !!history && isHistoryOff(history);
  const hasNoService = isMissing && account?.unavailable === true;
  return (
    <>
      <Line label={t('control.nv.hist.league')}>
        <Select
          value={leagueId ?? ''}
          options={options}
          onChange={(id) => write({ ...settings, leagueId: id || null })}
        />
      </Line>
      <p className="form-note nvst-status" role="status">
        {hasNoService ? t('control.nv.hist.status.unavailable') : historyStatusText(t, history, locale)}
        {isMissing && !hasNoService && hasControlPage('settings', page) && (
          <Button kind="quiet" size="s" onClick={() => openControlPage('settings', page)}>
            {t(isSignedIn ? 'control.nv.hist.toLeague' : 'control.nv.hist.toAccount')}
          </Button>
        )}
      </p>
    </>
  );
}

export type CardOfSeasons = 'lastHere' | 'career' | 'headToHead';

/** Which seasons count. */
export function HistorySeasons({ card }: { card: CardOfSeasons }) {
  const t = useTranslate();
  const { settings, write } = useHistorySettings();
  const known = useTopicPayload('leagueHistory')?.seasons ?? [];
  const { seasons } = settings[card];
  const chosen = typeof seasons === 'string' ? seasons : `s:${seasons.seasonId}`;
  const options = [
    { value: 'all', label: t('control.nv.hist.seasons.all') },
    { value: 'latest', label: t('control.nv.hist.seasons.latest') },
    ...known.map(({ id, name }) => ({ value: `s:${id}`, label: name || id })),
  ];
  if (!options.some(({ value }) => value === chosen)) {
    options.push({ value: chosen, label: t('control.nv.hist.seasons.saved') });
  }
  const choose = (value: string) => {
    const next = value === 'all' || value === 'latest' ? value : { seasonId: value.slice(2) };
    write({ ...settings, [card]: { ...settings[card], seasons: next } });
  };
  return (
    <Line label={t('control.nv.hist.seasons')}>
      <Select value={chosen} options={options} onChange={choose} />
    </Line>
  );
}

/** The two who are compared. */
export function HistoryDrivers() {
  const t = useTranslate();
  const locale = useFormatLocale();
  const { settings, write } = useHistorySettings();
  const drivers = driversByName(useTopicPayload('leagueHistory')?.drivers ?? [], locale);
  const { headToHead } = settings;
  const pick = (side: 'a' | 'b', labelKey: string) => {
    const chosen = headToHead[side];
    const options = [
      { value: '', label: t('control.nv.hist.pickDriver') },
      ...drivers.map(({ custId, name }) => ({ value: String(custId), label: name || `#${custId}` })),
    ];
    if (chosen !== null && !drivers.some(({ custId }) => custId === chosen)) {
      options.push({ value: String(chosen), label: `#${chosen}` });
    }
    return (
      <Line label={t(labelKey)}>
        <Select
          value={String(chosen ?? '')}
          options={options}
          onChange={(value) =>
            write({ ...settings, headToHead: { ...headToHead, [side]: value ? Number(value) : null } })
          }
        />
      </Line>
    );
  };
  return (
    <>
      {pick('a', 'control.nv.hist.driverA')}
      {pick('b', 'control.nv.hist.driverB')}
      {drivers.length === 0 && <p className="form-note">{t('control.nv.hist.noDrivers')}</p>}
    </>
  );
}
