import { useEffect, useState } from 'react';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { useFormatLocale, useTranslate } from '../../core/texts/useTranslate.ts';
import { onLeagueChange } from '../../core/windows/leagueChanges.ts';
import { readSetups } from './readSetups.ts';
import './setupTexts.ts';

interface Shared {
  readonly championship: string;
  /** The names of the set-ups that have it, too. */
  readonly setups: readonly string[];
}

/** Before the show is kept under this name: which others go on in the same championship, and how it gets one of its own. */
export function SharedChampionship({ name }: { name: string }) {
  const t = useTranslate();
  const locale = useFormatLocale();
  const [shared, setShared] = useState<Shared | null>(null);
  useEffect(() => {
    let isWanted = true;
    const read = () =>
      readShared().then(
        (found) => void (isWanted && setShared(found)),
        () => {},
      );
    void read();
    const stop = onLeagueChange(() => void read());
    return () => {
      isWanted = false;
      stop();
    };
  }, []);
  const others = shared?.setups.filter((one) => one !== name.trim()) ?? [];
  if (!shared || others.length === 0) return null;
  const setups = new Intl.ListFormat(locale, { type: 'conjunction' }).format(others);
  return (
    <p className="set-note">
      {t('control.settings.seriesProfiles.goesOn', { championship: shared.championship, setups })}{' '}
      {t('control.settings.seriesProfiles.goesOn.own')}
    </p>
  );
}

async function readShared(): Promise<Shared | null> {
  const bridge = getBridge();
  const [id, championships = [], loaded, setups] = await Promise.all([
    bridge.getActiveChampionshipId?.(),
    bridge.listChampionships?.(),
    bridge.getLoadedSetup?.(),
    readSetups(),
  ]);
  const active = championships.find((one) => one.id === id);
  const users = setups.filter(
    // That of a live league gets it at the latest when another one is made.
    ({ name, league, activeChampionshipId }) =>
      activeChampionshipId === id || (league && name === loaded?.name),
  );
  return active ? { championship: active.name, setups: users.map(({ name }) => name) } : null;
}
