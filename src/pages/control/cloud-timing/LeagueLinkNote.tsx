/*
 * Offers a link to the league's settings in the hub, where the address of the live page is
 * changed.
 */
import { deployment } from '#common/domain/deployment.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { useBridgeStatus } from '../../core/bridge/useBridgeStatus.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import './cloudTimingTexts.ts';

/** Leagues choose the address of their live page themselves. */
export function LeagueLinkNote({ className = '' }: { className?: string }) {
  const t = useTranslate();
  const [profiles] = useBridgeStatus(getBridge().getProfilesSettings);
  // Waits for the profiles, as the link would otherwise lack its league for a moment.
  if (!deployment.leagueHubUrl || !profiles) return null;
  return (
    <p className={`set-field-hint ${className}`}>
      {t('control.liveRoom.changeLink')}{' '}
      <a href={leagueSettingsLink(profiles.leagueId)} target="_blank" rel="noreferrer">
        {t('control.liveRoom.changeLinkOpen')}
      </a>
    </p>
  );
}

export function leagueSettingsLink(leagueId: string | null): string {
  // Without a league the query is left out altogether. An id such as 'a b' becomes ?league=a%20b.
  const league = leagueId ? `?league=${encodeURIComponent(leagueId)}` : '';
  // The query must stand before the # or it would become part of the fragment.
  return `${deployment.leagueHubUrl}${league}#settings`;
}
