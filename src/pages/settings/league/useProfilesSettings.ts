import { useCallback, useEffect, useState } from 'react';
import type { ProfilesSettings } from '#common/domain/settings.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { announceChange, onLeagueChange } from '../../core/windows/leagueChanges.ts';

export interface ProfilesControl {
  /** Null until the service has answered. */
  readonly settings: ProfilesSettings | null;
  /** Shows at once. Answers what is stored then, which can differ; null when nothing was. */
  readonly store: (change: Partial<ProfilesSettings>) => Promise<ProfilesSettings | null>;
  /** What the last change was about, when it wasn't stored: shown is what was before. */
  readonly failed: keyof ProfilesSettings | null;
}

/** Which of the hosted leagues the broadcast belongs to, and what of it goes on air or out. */
export function useProfilesSettings(): ProfilesControl {
  const [settings, setSettings] = useState<ProfilesSettings | null>(null);
  const [failed, setFailed] = useState<ProfilesControl['failed']>(null);
  const read = useCallback(
    () =>
      getBridge()
        .getProfilesSettings?.()
        .then(setSettings, () => {}),
    [],
  );
  useEffect(() => {
    void read();
    return onLeagueChange((change) => void (change !== 'roster' && read()));
  }, [read]);

  return {
    settings,
    failed,
    async store(change) {
      if (!settings) return null;
      const next = { ...settings, ...change };
      setFailed(null);
      setSettings(next);
      try {
        const stored = (await getBridge().setProfilesSettings?.(next)) ?? null;
        setSettings(stored ?? settings);
        // Another window would send back what it still has.
        announceChange('leagues');
        return stored;
      } catch {
        setSettings(settings);
        setFailed((Object.keys(change)[0] as keyof ProfilesSettings) ?? null);
        return null;
      }
    },
  };
}
