import { useEffect, useRef, useState } from 'react';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { onServiceBack } from '../../core/live/pageClient.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { ConfirmDialog } from '../../core/ui/Dialog.tsx';
import { showToast } from '../../core/ui/toasts.ts';
import { useSeriesAutoApplySwitch } from './autoApply.ts';
import { inTurn } from './inTurn.ts';
import { useSetupLoader } from './useSetupLoader.tsx';
import './setupTexts.ts';

/**
 * Brings up the set-up of the series or league that starts, and finishes one whose loading was cut off. Never where another
 * machine's race is shown: its look would get there.
 */
export function SetupWatcher() {
  const isOwnRace = useTopic('session', ({ health }) => !health?.link) ?? false;
  return isOwnRace && <Watcher />;
}

function Watcher() {
  const t = useTranslate();
  const { load, cancel, dialog } = useSetupLoader();
  const [cutOff, setCutOff] = useCutOffSetup();
  const tell = async (name: string, loading: ReturnType<typeof load>) => {
    if ((await loading) === 'failed') {
      showToast({ text: t('control.settings.seriesProfiles.failed', { name }), isWarning: true });
    }
  };
  useSeriesAutoApply((name, includeArming, onDone) => {
    const reason = t('control.settings.seriesProfiles.auto', { name });
    void tell(name, load(name, { includeArming, reason })).then(onDone);
    return cancel;
  });
  return (
    <>
      {dialog}
      {cutOff !== null && (
        <ConfirmDialog
          title={t('control.settings.seriesProfiles.cutOff.title', { name: cutOff })}
          text={t('control.settings.seriesProfiles.cutOff.text')}
          confirmWords={t('control.settings.seriesProfiles.cutOff.go')}
          onCancel={() => setCutOff(null)}
          onConfirm={() => {
            setCutOff(null);
            void tell(cutOff, load(cutOff));
          }}
        />
      )}
    </>
  );
}

/** The set-up that the service was loading when it went. */
function useCutOffSetup() {
  const [name, setName] = useState<string | null>(null);
  useEffect(() => {
    const look = () => {
      // Another window may be loading one just now.
      inTurn(async () => getBridge().getLoadedSetup?.()).then(
        (loaded) => setName(loaded?.baseline === '' ? loaded.name : null),
        () => {},
      );
    };
    look();
    return onServiceBack(look);
  }, []);
  return [name, setName] as const;
}

/** Of which series or league this window has brought up the set-up; it outlasts a reload. */
const HANDLED_KEY = 'qor.series.handled';

/** `apply` hears once of each series or league that has a set-up of its own; what it gives ends a question about it. */
function useSeriesAutoApply(
  apply: (name: string, includeArming: boolean, onDone: () => void) => () => void,
): void {
  const [isOn] = useSeriesAutoApplySwitch();
  const seriesId = useTopic('session', (session) => session.seriesId) ?? 0;
  const leagueId = useTopic('session', (session) => session.weekendLeagueId) ?? 0;
  const lastKey = useRef<string | null>(null);
  const latest = useRef({ apply, isOn });
  useEffect(() => {
    latest.current = { apply, isOn };
  });
  useEffect(() => {
    if ((seriesId <= 0 && leagueId <= 0) || !latest.current.isOn) return;
    let isOver = false;
    let end: (() => void) | undefined;
    const find = async () => {
      const bridge = getBridge();
      const [leagues, series, loaded] = await Promise.all([
        leagueId > 0 ? bridge.getLeagueBindings?.() : undefined,
        seriesId > 0 ? bridge.getSeriesBindings?.() : undefined,
        bridge.getLoadedSetup?.(),
      ]);
      const ofLeague = leagues?.[leagueId];
      const name = ofLeague ?? series?.[seriesId];
      const key = ofLeague ? `league:${leagueId}` : `series:${seriesId}`;
      // After a reload, another set-up may be up that the operator has loaded since.
      lastKey.current ??= readHandled();
      if (isOver || key === lastKey.current) return;
      // One without a set-up may have got one by its next session.
      const handled = name === undefined ? '' : key;
      lastKey.current = handled;
      const onDone = () => storeHandled(handled);
      // One that is up already may have changed since, for this very show; one that was cut off is asked about.
      if (name !== undefined && name !== loaded?.name && loaded?.baseline !== '')
        end = latest.current.apply(name, !ofLeague, onDone);
      else onDone();
    };
    find().catch((error: unknown) => console.warn('[QOR] the set-up of this series is unknown:', error));
    return () => {
      isOver = true;
      end?.();
    };
  }, [seriesId, leagueId]);
}

function readHandled(): string {
  try {
    return sessionStorage.getItem(HANDLED_KEY) ?? '';
  } catch {
    return '';
  }
}

function storeHandled(key: string): void {
  try {
    sessionStorage.setItem(HANDLED_KEY, key);
  } catch {
    // Then the set-up comes up once more after a reload.
  }
}
