/*
 * Shows a driver's picture and the filled-in facts of the profile, or just a note when there is no
 * profile. Blank facts are skipped, so the list has no empty lines.
 */
import type { DriverProfile } from '#common/domain/live/payloads.ts';
import { headshotUrl } from '../../../../core/drivers/headshot.ts';
import { useTranslate } from '../../../../core/texts/useTranslate.ts';
import { Picture } from '../../../../overlays/kit/Picture.tsx';

/**
 * The most characters of the bio shown before the dots. A bio of 280 stays whole; one of 281 is
 * cut to 280, loses spaces at the cut and gets "..." added.
 */
const LONGEST = 280;

interface Props {
  custId: number;
  profile: DriverProfile | null;
}

/** What the driver tells of himself. */
export function ProfileFacts({ custId, profile }: Props) {
  const t = useTranslate();
  if (!profile) {
    return (
      <p className="form-note">
        {t('control.jask.drivers.p.none')} {t('control.jask.drivers.p.note')}
      </p>
    );
  }
  const bio = profile.bio?.trim() ?? '';
  // The keys end the text keys of the labels, and their order here is the order on the page.
  const facts = {
    name: profile.displayName,
    say: profile.pronunciation,
    hometown: profile.hometown,
    team: profile.team,
    bio: bio.length > LONGEST ? `${bio.slice(0, LONGEST).trimEnd()}...` : bio,
  };
  return (
    <>
      <div className="jask-profile">
        <Picture sources={[headshotUrl(custId, profile.photoHash)]} />
        <dl>
          {Object.entries(facts).map(
            ([key, value]) =>
              value?.trim() && (
                <div key={key}>
                  <dt>{t(`control.jask.drivers.p.${key}`)}</dt>
                  <dd>{value}</dd>
                </div>
              ),
          )}
        </dl>
      </div>
      <p className="form-note">{t('control.jask.drivers.p.note')}</p>
    </>
  );
}
