/*
 * Shows one driver awaiting review, with photo, name and the reason for the review, and offers the
 * fitting actions. It keeps no state: the reason and the approve button follow from `photoState`,
 * and decisions go to the parent as ready-made `LeagueAction` objects.
 */
import type { LeagueAction, LeagueRosterEntry } from '#common/domain/bridge/league.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { DriverPhoto, PhotoPill } from './DriverPhoto.tsx';
import { photoState, rosterName } from './rosterValues.ts';
import './leagueTexts.ts';

interface Props {
  leagueId: string;
  driver: LeagueRosterEntry;
  /**
   * Needed for approving and for marking as reviewed. Opening the driver is offered without it,
   * and also while `busy`.
   */
  canApprove: boolean;
  busy: boolean;
  onAction: (action: LeagueAction) => void;
  onOpen: () => void;
}

/** A driver whose photo or profile the league has yet to look at. */
export function PhotoReviewCard({ leagueId, driver, canApprove, busy, onAction, onOpen }: Props) {
  const t = useTranslate();
  const { custId, profile } = driver;
  // Missing without a profile or a photo; then neither the pill nor the approval appears. The
  // approval sends this hash along, so it names the photo shown here and not just the driver.
  const photoHash = profile?.photoHash;
  // In any other state the note speaks of a changed profile, and marking as reviewed is the one
  // decision left.
  const isPending = photoState(driver) === 'pending';
  return (
    <li className="lp-review">
      <DriverPhoto driver={driver} large />
      <div className="lp-stack">
        <b>{rosterName(driver)}</b>
        {photoHash && (
          <span>
            <PhotoPill driver={driver} />
          </span>
        )}
        <p className="set-note">{t(`control.settings.league.review.${isPending ? 'photo' : 'changed'}`)}</p>
        <div className="lp-bar">
          {canApprove && photoHash && isPending && (
            <Button
              kind="primary"
              size="s"
              disabled={busy}
              onClick={() => onAction({ type: 'photoApprove', leagueId, custId, photoHash })}
            >
              {t('control.settings.league.photo.approve')}
            </Button>
          )}
          {canApprove && (
            <Button
              size="s"
              disabled={busy}
              onClick={() => onAction({ type: 'markReviewed', leagueId, custId })}
            >
              {t('control.settings.league.markReviewed')}
            </Button>
          )}
          <Button kind="quiet" size="s" onClick={onOpen}>
            {t('control.settings.league.review.open')}
          </Button>
        </div>
      </div>
    </li>
  );
}
