/*
 * Shows a driver's photo and the state of its approval for the league pages. Both parts read the
 * roster row they are given; DriverPhoto remembers besides which address failed to load.
 */
import { useState } from 'react';
import type { LeagueRosterEntry } from '#common/domain/bridge/league.ts';
import { headshotUrl } from '../../core/drivers/headshot.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Badge } from '../../core/ui/Badge.tsx';
import { Icon } from '../../core/ui/Icon.tsx';
import { photoState } from './rosterValues.ts';
import './leagueTexts.ts';
import './league.css';

/** His photo, or an empty place of the same size. */
export function DriverPhoto({ driver, large = false }: { driver: LeagueRosterEntry; large?: boolean }) {
  // With || an empty photoUrl also falls back to the address made from number and hash.
  const address = driver.photoUrl || headshotUrl(driver.custId, driver.profile?.photoHash);
  // Only photos that are on air lie on this PC.
  const [missing, setMissing] = useState<string | null>(null);
  const look = `lp-photo ${large ? 'large' : ''}`;
  // The failed address is remembered, not a mere flag: as soon as the row brings another address,
  // that one is tried.
  return address && address !== missing ? (
    <img className={look} src={address} alt="" loading="lazy" onError={() => setMissing(address)} />
  ) : (
    <span className={look}>
      <Icon name="user" />
    </span>
  );
}

export function PhotoPill({ driver }: { driver: LeagueRosterEntry }) {
  const t = useTranslate();
  const state = photoState(driver);
  // No photo, no badge: a dash holds the place.
  if (state === 'none') return '–';
  return (
    <Badge tone={state === 'pending' ? 'next' : 'plain'}>
      {t(`control.settings.league.photo.state.${state}`)}
    </Badge>
  );
}
