/*
 * Gathers the settings of one driver in a side panel, from names and number art to cameras,
 * sponsors and profile. It holds no state itself: the sections get the driver or just the custId,
 * and closing is left to the parent. Drivers.tsx gives the panel the custId as its key, so picking
 * another driver builds it anew.
 */
import type { ReactNode } from 'react';
import { useSceneValue } from '../../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../../core/texts/useTranslate.ts';
import { Button } from '../../../../core/ui/Button.tsx';
import { BroadcastCamsSettings } from '../../../../forms/cameras/BroadcastCamsSettings.tsx';
import { DriverSponsors } from '../../../../forms/drivers/DriverBroadcastCard.tsx';
import { NumberArtCarRow } from '../../../../forms/tower/numberArt/NumberArtCars.tsx';
import { Elsewhere } from '../Elsewhere.tsx';
import { DriverNameEditor } from './DriverNameEditor.tsx';
import { ProfileFacts } from './ProfileFacts.tsx';
import type { DriverEntry } from './useDriverTable.ts';

interface Props {
  driver: DriverEntry;
  onClose: () => void;
}

/** All that the broadcast has of one driver. */
export function DriverPanel({ driver, onClose }: Props) {
  const t = useTranslate();
  const { custId, carNumber, onAir } = driver;
  return (
    <aside className="jask-driver-panel form-rows" aria-label={onAir.name}>
      <header>
        {carNumber && <span className="jask-soft">#{carNumber}</span>}
        <b className="ui-cut">{onAir.name}</b>
        <Button kind="quiet" size="s" icon="x" label={t('control.jask.drivers.close')} onClick={onClose} />
      </header>
      <DriverNameEditor driver={driver} />
      <Part titleKey="control.jask.brand.numberArt">
        <NumberArt driver={driver} />
      </Part>
      <section className="form-group">
        <BroadcastCamsSettings custId={custId} />
      </section>
      <Part titleKey="control.jask.drivers.sponsors">
        <DriverSponsors custId={custId} />
      </Part>
      <Part titleKey="control.jask.drivers.p.title">
        <ProfileFacts custId={custId} profile={driver.profile} />
      </Part>
    </aside>
  );
}

/**
 * Gives a section its translated heading. The cameras stand in a plain section instead, so no
 * heading is added to them here.
 */
function Part({ titleKey, children }: { titleKey: string; children: ReactNode }) {
  const t = useTranslate();
  return (
    <section className="form-group">
      <h4 className="form-head">{t(titleKey)}</h4>
      {children}
    </section>
  );
}

/**
 * Ends in one of three ways: a note, a pointer to the brand section, or the row that edits the art
 * of this car.
 */
function NumberArt({ driver }: { driver: DriverEntry }) {
  const t = useTranslate();
  // Both hooks run before the early returns below, as React needs the same hooks in the same order
  // at each render.
  const { activeProfileId, profiles } = useSceneValue((config) => config.ovalPylon.numberArt);
  const { custId, carNumber, classColor, onAir } = driver;
  // Tested first, so a driver without a number gets this note even when no art profile is active
  // either.
  if (!carNumber) return <p className="form-note">{t('control.jask.drivers.art.noNumber')}</p>;
  // The active id may have no entry in `profiles`. The row below is drawn only for one that
  // exists, as it gets this id.
  if (profiles[activeProfileId] === undefined) {
    return <Elsewhere textKey="control.jask.drivers.art.noSet" section="brand" />;
  }
  return (
    <ul className="twf-cars">
      <NumberArtCarRow
        car={{ custId, carNumber, classColor, driverName: onAir.name }}
        profileId={activeProfileId}
        numberOnly={false}
      />
    </ul>
  );
}
