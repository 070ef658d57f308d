/*
 * Puts together the settings that the broadcast keeps for one driver, all found by the same
 * customer number. Each part reads its own slice of the scene config and writes back through the
 * scene setters, so the parts share no state beyond that config. Sponsors are written as the map
 * of all drivers, whereas picture and facts are written as an entry for this driver alone, with
 * null to take it away. The facts pass through the field's own parser before they are stored.
 */
import { MAX_SPOTLIGHT_FACTS, spotlightFields } from '#common/domain/scene/spotlightFields.ts';
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { resolveMediaPath } from '../../core/server/serverAddress.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { BroadcastCamsSettings } from '../cameras/BroadcastCamsSettings.tsx';
import { OnAirOverrideCard } from '../onAir/OnAirOverrideCard.tsx';
import { RaceInfoBackgroundUpload } from '../raceCards/RaceInfoBackgroundUpload.tsx';
import { DriverSponsorPicker } from '../sponsors/DriverSponsorPicker.tsx';
import { FactRows } from './FactRows.tsx';
import '../kit/form.css';
import './driverFormTexts.ts';
import './drivers.css';

interface Props {
  /**
   * Used as the key in the per-driver records of the config; as an object key it turns into text.
   */
  custId: number;
}

/** What the broadcast has of one driver: words on air, camera, sponsors, picture of the car, facts. */
export function DriverBroadcastCard({ custId }: Props) {
  // The `key` on the outer element makes React build everything below anew when another driver is
  // chosen, so local state of the inputs doesn't carry over from one driver to the next.
  const t = useTranslate();
  return (
    <div key={custId} className="form-rows">
      <OnAirOverrideCard custId={custId} />
      <section className="form-group">
        <BroadcastCamsSettings custId={custId} />
      </section>
      <section className="form-group">
        <h3 className="form-head">{t('control.broadcast.sponsors.driverHead')}</h3>
        <DriverSponsors custId={custId} />
      </section>
      <section className="form-group">
        <h3 className="form-head">{t('control.broadcast.render.head')}</h3>
        <CarPicture custId={custId} />
      </section>
      <section className="form-group">
        <h3 className="form-head">{t('control.broadcast.fields.head')}</h3>
        <Facts custId={custId} />
      </section>
    </div>
  );
}

/**
 * Needs the map of all drivers and not just this one's entry, because a change is written as a
 * whole new map.
 */
export function DriverSponsors({ custId }: Props) {
  const t = useTranslate();
  const { setters } = useSceneControls();
  const partners = useSceneValue((config) => config.partners);
  const byDriver = useSceneValue((config) => config.driverSponsors.byDriver);
  return (
    <>
      <p className="form-note">{t('control.broadcast.sponsors.hint')}</p>
      <DriverSponsorPicker
        partners={partners}
        value={byDriver[custId] ?? null}
        label={t('control.broadcast.sponsors.ofDriver')}
        onChange={(value) => {
          // Takes this driver's entry out and keeps the rest. Without a value that rest is stored
          // as it is, so the entry is gone rather than empty: from `{ 7: a, 9: b }`, clearing 7
          // leaves `{ 9: b }`.
          const { [custId]: _, ...others } = byDriver;
          setters.setDriverSponsors({ byDriver: value ? { ...others, [custId]: value } : others });
        }}
      />
    </>
  );
}

/**
 * A picture that is missing or null counts as none: neither the image nor the button to clear it
 * appears, and only the upload remains.
 */
function CarPicture({ custId }: Props) {
  const t = useTranslate();
  const { setters } = useSceneControls();
  // The record of pictures may itself be absent, hence the optional access before the driver's
  // key.
  const picture = useSceneValue((config) => config.carRenderOverrides?.[custId]);
  return (
    <>
      <p className="form-note">{t('control.broadcast.render.hint')}</p>
      {picture && <img className="dvf-car" src={resolveMediaPath(picture)} alt="" />}
      <div className="form-keys">
        <RaceInfoBackgroundUpload
          label={t('control.broadcast.render.upload')}
          onUploaded={(url) => setters.setCarRenderOverrides({ [custId]: url })}
        />
        {picture && (
          <Button onClick={() => setters.setCarRenderOverrides({ [custId]: null })}>
            {t('control.broadcast.render.clear')}
          </Button>
        )}
      </div>
    </>
  );
}

/**
 * Kept outside the component so that a driver without facts gets the same empty list at every
 * render, not a new one.
 */
const none: readonly { readonly label: string; readonly value: string }[] = [];
/**
 * Steps through three nested levels of the field definition to reach a single fact. The lengths
 * that the inputs permit thus come from the same definition that parses the facts.
 */
const { label, value } = spotlightFields.of.of.of.fields;

/**
 * `clean` parses the rows as a record with only this driver in it and takes his entry out again,
 * so `FactRows` can tell what storing would keep. If nothing is left of them, the list is empty,
 * and null is written in its place.
 */
function Facts({ custId }: Props) {
  const t = useTranslate();
  const { setters } = useSceneControls();
  // The fallback stands outside the selector, which itself returns just what the config holds.
  const facts = useSceneValue((config) => config.spotlightFields?.[custId]) ?? none;
  return (
    <>
      <p className="form-note">{t('control.broadcast.fields.hint')}</p>
      <FactRows
        name={String(custId)}
        facts={facts}
        parts={[
          { key: 'label', label: t('control.broadcast.fields.label'), max: label.max },
          { key: 'value', label: t('control.broadcast.fields.value'), max: value.max },
        ]}
        max={MAX_SPOTLIGHT_FACTS}
        clean={(rows) => spotlightFields.parse({ [custId]: rows })?.[custId] ?? none}
        onChange={(rows) => setters.setSpotlightFields({ [custId]: rows.length > 0 ? rows : null })}
      />
    </>
  );
}
