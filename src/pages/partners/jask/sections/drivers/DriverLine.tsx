/*
 * Draws one driver as a list item that is a single large button, from number plate to profile
 * badge. It keeps no state of its own: the list says whether the driver is picked and gets the
 * click through onPick. A missing number, sponsor or profile gets a dash or a text, so those
 * columns stay filled.
 */
import type { CSSProperties } from 'react';
import { headshotUrl } from '../../../../core/drivers/headshot.ts';
import { useTranslate } from '../../../../core/texts/useTranslate.ts';
import { Badge } from '../../../../core/ui/Badge.tsx';
import { Picture } from '../../../../overlays/kit/Picture.tsx';
import { useNumberArt } from '../../../../overlays/kit/useNumberArt.ts';
import { CamMark } from './CamMark.tsx';
import type { DriverEntry } from './useDriverTable.ts';

interface Props {
  driver: DriverEntry;
  /**
   * Sets both the highlight and aria-expanded, since a picked line has its panel open.
   */
  isPicked: boolean;
  onPick: () => void;
}

/** One driver as viewers will meet him. */
export function DriverLine({ driver, isPicked, onPick }: Props) {
  const t = useTranslate();
  const { custId, carNumber, classColor, inSession, profile, link, onAir } = driver;
  // The hook returns a function, which is then applied to this driver. An empty result means there
  // is no drawn number, and the small plain number beside the name is left out.
  const art = useNumberArt()(driver);
  // `||` rather than `??`, so that an empty number also becomes a dash. The checks on carNumber
  // below still use the raw value, so the dash is not treated as a number.
  const number = carNumber || '-';
  const sponsor = driver.sponsor || t('control.jask.drivers.sponsor.none');
  // Joins only what has text, so a hometown without a team gives just the hometown and no loose
  // dash. If both are blank the result is empty, and the title below becomes undefined instead of
  // an empty tooltip.
  const about = [profile?.hometown, profile?.team].filter((text) => text?.trim()).join(' - ');
  return (
    <li>
      <button
        type="button"
        aria-expanded={isPicked}
        className={`jask-driver ${isPicked ? 'on' : ''} ${inSession ? '' : 'away'}`}
        onClick={onPick}
      >
        <span className="jask-plate" style={{ '--cls': classColor || '#f2f3ef' } as CSSProperties}>
          {carNumber ? (
            <Picture sources={art} alt={carNumber}>
              {number}
            </Picture>
          ) : (
            number
          )}
        </span>
        <span className="jask-driver-name">
          <span className="ui-cut">
            {/* Drawn numbers can be hard to read. */}
            {carNumber && art.length > 0 && <small>#{carNumber} </small>}
            <b>{onAir.name}</b>
          </span>
          {profile?.pronunciation && (
            <small className="ui-cut">{t('control.jask.drivers.say', { p: profile.pronunciation })}</small>
          )}
          {!inSession && <small>{t('control.jask.drivers.notInSession')}</small>}
        </span>
        <span className="jask-face">
          <Picture sources={[headshotUrl(custId, profile?.photoHash)]} />
        </span>
        <span className="jask-driver-cam">
          <CamMark state={driver.cam} />
          {link?.source === 'local' && <small>{t('control.jask.cam.usb')}</small>}
        </span>
        <span className={`jask-driver-sponsor ui-cut ${driver.sponsor ? '' : 'jask-soft'}`} title={sponsor}>
          {sponsor}
        </span>
        <span
          className="jask-driver-profile"
          title={profile ? about || undefined : t('control.jask.drivers.profile.emptyTitle')}
        >
          {profile ? (
            <Badge>{t('control.jask.drivers.profile')}</Badge>
          ) : (
            <span className="jask-soft">{t('control.jask.drivers.profile.empty')}</span>
          )}
        </span>
      </button>
    </li>
  );
}
