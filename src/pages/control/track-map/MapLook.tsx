/*
 * Sliders and a colour field for the `trackMap` part of the scene config. Nothing is kept here:
 * each value is read from the config, and each commit hands `setTrackMap` a patch with one field.
 * Opacity and thickness have a `control…` field of their own, where null means unset; the slider
 * then shows the general value, and the reset key, drawn only while there is an own value, writes
 * null back. The sizes of the two kinds of labels have no such second field.
 */
import type { ReactNode } from 'react';
import { trackMap } from '#common/domain/scene/trackMap.ts';
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { ColourField } from '../../core/ui/ColourField.tsx';
import { ResetKey } from '../../core/ui/ResetKey.tsx';
import { Slider } from '../../core/ui/Slider.tsx';

/**
 * Rounds to whole percent: 0.35 reads "35 %", and a scale above one works too, 1.2 reads "120 %".
 */
const percent = (share: number) => `${Math.round(share * 100)} %`;
/**
 * The ranges come from the definitions of the fields, so the sliders follow when a limit changes
 * there. Those of `opacity` and `thickness` also bound their `control…` twins.
 */
const { cornerFontSize, driverNameScale, opacity, thickness } = trackMap.fields;

/** How the map of this panel is drawn; on air it stays as it is. */
export function MapLook() {
  const t = useTranslate();
  // The whole part is read, as a row may need both the own value and the general one. `??` between
  // them lets an own value of 0 count, which `||` would pass over.
  const look = useSceneValue((config) => config.trackMap);
  const { setTrackMap } = useSceneControls().setters;
  return (
    <div className="tmc-look">
      <Row label={t('control.tmc.labelSize')}>
        <Slider
          label={t('control.tmc.labelSize')}
          value={look.cornerFontSize}
          min={cornerFontSize.min}
          max={cornerFontSize.max}
          format={(size) => `${size} px`}
          onCommit={(size) => setTrackMap({ cornerFontSize: size })}
        />
      </Row>
      <Row label={t('control.tmc.driverLabelSize')}>
        <Slider
          label={t('control.tmc.driverLabelSize')}
          value={look.driverNameScale}
          min={driverNameScale.min}
          max={driverNameScale.max}
          step={0.1}
          format={percent}
          onCommit={(scale) => setTrackMap({ driverNameScale: scale })}
        />
      </Row>
      <Row
        label={t('control.tmc.mapColour')}
        onReset={look.controlColor === '' ? undefined : () => setTrackMap({ controlColor: '' })}
      >
        <ColourField
          label={t('control.tmc.mapColour')}
          value={look.controlColor}
          onCommit={(colour) => setTrackMap({ controlColor: colour })}
        />
      </Row>
      <Row
        label={t('control.tmc.mapOpacity')}
        onReset={look.controlOpacity === null ? undefined : () => setTrackMap({ controlOpacity: null })}
      >
        <Slider
          label={t('control.tmc.mapOpacity')}
          value={look.controlOpacity ?? look.opacity}
          min={opacity.min}
          max={opacity.max}
          step={0.05}
          format={percent}
          onCommit={(share) => setTrackMap({ controlOpacity: share })}
        />
      </Row>
      <Row
        label={t('control.tmc.mapThickness')}
        onReset={look.controlThickness === null ? undefined : () => setTrackMap({ controlThickness: null })}
      >
        <Slider
          label={t('control.tmc.mapThickness')}
          value={look.controlThickness ?? look.thickness}
          min={thickness.min}
          max={thickness.max}
          step={0.1}
          format={(times) => `${times.toFixed(1)}×`}
          onCommit={(times) => setTrackMap({ controlThickness: times })}
        />
      </Row>
    </div>
  );
}

/** `onReset` only while there is something to take back. */
function Row({ label, onReset, children }: { label: string; onReset?: () => void; children: ReactNode }) {
  // Without `onReset` no key is drawn, so callers pass undefined instead of a function that does
  // nothing.
  return (
    <div className="ui-line">
      <span>
        {label}
        {onReset && <ResetKey label={label} onReset={onReset} />}
      </span>
      {children}
    </div>
  );
}
