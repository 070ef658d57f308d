/*
 * Shows one graphic's size in percent and lets an operator change it or give up its own place. The
 * scene configuration holds the size as a fraction, so a scale of 0.85 reads 85 and a committed 90
 * is stored as 0.9.
 */
import { findOverlay, isFullStage } from '#common/domain/overlays/lookup.ts';
import { layout } from '#common/domain/scene/layout.ts';
import { useSceneControls, useSceneValue } from '../../core/scene/useSceneConfig.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { NumberField } from '../../core/ui/NumberField.tsx';
import './boardTexts.ts';

const scaleLimits = layout.of.fields.scale.of;

/** How large a graphic is, and the way back to its usual place. Nothing for those that fill the picture. */
export function PlaceRows({ overlayKey: key }: { overlayKey: string }) {
  const t = useTranslate();
  const { setters } = useSceneControls();
  // Without a box the size reads 100 and the reset button is disabled. `scaleX` wins over `scale`
  // when read, so a commit clears both axis scales; an old one would hide the new size.
  const box = useSceneValue((config) => config.layout[key]);
  const entry = findOverlay(key);
  // Stands after the hooks, which must run on each render. A key that `findOverlay` doesn't know
  // keeps its rows.
  if (entry && isFullStage(entry)) return null;
  const label = t('control.ob.place.size');
  return (
    <section className="ob-block">
      <h4>{t('control.ob.place.head')}</h4>
      <div className="ui-line">
        <span>{label}</span>
        <NumberField
          label={label}
          value={Math.round((box?.scaleX ?? box?.scale ?? 1) * 100)}
          min={scaleLimits.min * 100}
          max={scaleLimits.max * 100}
          step={5}
          unit="%"
          onCommit={(percent) =>
            setters.setLayout(key, { scale: percent / 100, scaleX: undefined, scaleY: undefined })
          }
        />
      </div>
      <Button
        kind="quiet"
        icon="arrow-back-up"
        disabled={!box}
        onClick={() => setters.setLayoutBox(key, null)}
      >
        {t('control.ob.place.reset')}
      </Button>
    </section>
  );
}
