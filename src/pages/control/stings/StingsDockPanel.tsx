/*
 * Reads the scene config through useSceneValue and writes it back as small patches through the
 * setters, with no state of its own, so the panel shows what the scene holds. The heads for stings
 * and for flag stings share the hold field and the warning banner, but each works on its own
 * config section. A section shows as armed only when its pop-up switch and its enabled flag are
 * both on. Firing by hand goes by sting id through useFireSting, and a built-in sting has to be
 * armed first.
 */
import { isOverlayOn } from '#common/domain/scene/features.ts';
import { isStingArmed } from '#common/domain/stingChoice.ts';
import { builtInStingId, FLAG_MOMENTS, isFlagMoment, STING_KINDS } from '#common/domain/stings.ts';
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Banner } from '../../core/ui/Banner.tsx';
import { Button } from '../../core/ui/Button.tsx';
import { Check } from '../../core/ui/Check.tsx';
import { NumberField } from '../../core/ui/NumberField.tsx';
import { Panel } from '../../core/ui/Panel.tsx';
import { PanelBlock } from '../../core/ui/PanelBlock.tsx';
import { popupLabelKey } from '../../forms/quick/popupLabelKey.ts';
import type { StingOverlay } from '../../logic/stings/stingPlay.ts';
import { CustomStings } from './CustomStings.tsx';
import { TakeoverStudio } from './TakeoverStudio.tsx';
import { useFireSting } from './useFireSting.ts';
import { WipeBlock } from './WipeBlock.tsx';
import './stingTexts.ts';
import './stings.css';

/** Arms the stings, fires them by hand, and sets which ones cover the cuts into a replay and back. */
export function StingsDockPanel() {
  return (
    <Panel id="stings" className="stg">
      <StingsHead />
      <FlagStingsHead />
      <BuiltIn />
      <TakeoverStudio />
      <CustomStings />
      <WipeBlock way="replay" />
      <WipeBlock way="live" />
    </Panel>
  );
}

/**
 * Limits of the hold time in milliseconds, the unit the config stores. The field divides them by
 * 1000 and so offers 0.8 to 5 seconds.
 */
const MIN_HOLD_MS = 800;
const MAX_HOLD_MS = 5000;

function StingsHead() {
  const t = useTranslate();
  const { setStings } = useSceneControls().setters;
  // The tick needs both flags, but changing it writes only enabled. With the pop-ups off the box
  // therefore stays empty after a click, and the banner below explains why and offers the other
  // switch.
  const isArmed = useSceneValue(({ popups, stings }) => popups.stings && stings.enabled);
  const holdMs = useSceneValue(({ stings }) => stings.holdMs);
  return (
    <section className="stg-head">
      <h3>{t('control.stings.title')}</h3>
      <span title={t('control.stings.armTitle')}>
        <Check checked={isArmed} onChange={(enabled) => setStings({ enabled })}>
          {t('control.stings.armLabel')}
        </Check>
      </span>
      <Hold
        title={t('control.stings.holdTitle')}
        holdMs={holdMs}
        onChange={(ms) => setStings({ holdMs: ms })}
      />
      <WhatIsInTheWay overlay="stings" />
    </section>
  );
}

function FlagStingsHead() {
  const t = useTranslate();
  const { setFlagStings } = useSceneControls().setters;
  const isArmed = useSceneValue(({ popups, flagStings }) => popups.flagStings && flagStings.enabled);
  // A moment without an entry counts as on, because the boxes test for enabled !== false. A tick
  // sends a patch that names just the one moment, so it relies on the setter merging nested
  // patches and leaving the other moments as they were.
  const { holdMs, moments } = useSceneValue((config) => config.flagStings);
  return (
    <section className="stg-head">
      <h3>{t('control.stings.flagTitle')}</h3>
      <span title={t('control.stings.flagArmTitle')}>
        <Check checked={isArmed} onChange={(enabled) => setFlagStings({ enabled })}>
          {t('control.stings.flagArmLabel')}
        </Check>
      </span>
      <Hold
        title={t('control.stings.flagHoldTitle')}
        holdMs={holdMs}
        onChange={(ms) => setFlagStings({ holdMs: ms })}
      />
      <fieldset
        className="stg-moments"
        aria-label={t('control.stings.moments.title')}
        title={t('control.stings.moments.hint')}
      >
        {Object.keys(FLAG_MOMENTS)
          .filter(isFlagMoment)
          .map((moment) => (
            <Check
              key={moment}
              checked={moments[moment]?.enabled !== false}
              onChange={(enabled) => setFlagStings({ moments: { [moment]: { enabled } } })}
            >
              {t(`control.stings.moment.${moment}`)}
            </Check>
          ))}
      </fieldset>
      <WhatIsInTheWay overlay="flag-stings" />
    </section>
  );
}

/**
 * Shows milliseconds as seconds with one decimal and hands milliseconds back: 1200 appears as 1.2,
 * and committing 1.5 calls onChange with 1500. The rounding keeps the stored value whole, since a
 * decimal fraction times 1000 can come out slightly off in floating point.
 */
function Hold({
  title,
  holdMs,
  onChange,
}: {
  title: string;
  holdMs: number;
  onChange: (ms: number) => void;
}) {
  const t = useTranslate();
  return (
    <span className="stg-hold" title={title}>
      <span>{t('control.stings.hold')}</span>
      <NumberField
        size="s"
        label={t('control.stings.hold')}
        value={holdMs / 1000}
        min={MIN_HOLD_MS / 1000}
        max={MAX_HOLD_MS / 1000}
        step={0.1}
        decimals={1}
        unit={t('control.stings.unit.s')}
        onCommit={(seconds) => onChange(Math.round(seconds * 1000))}
      />
    </span>
  );
}

/** Stings that are ticked may still cover nothing: their pop-ups are off, or their overlay is. */
function WhatIsInTheWay({ overlay }: { overlay: StingOverlay }) {
  const t = useTranslate();
  const { actions, setters } = useSceneControls();
  // The overlay id and the config key are spelled differently for flag stings. This one key serves
  // both the section itself and its switch under popups.
  const section = overlay === 'stings' ? 'stings' : 'flagStings';
  const isTicked = useSceneValue((config) => config[section].enabled);
  const hasPopups = useSceneValue(({ popups }) => popups[section]);
  const isOn = useSceneValue((config) => isOverlayOn(config, overlay));
  // An unticked section needs no warning. A ticked one is silent only when its pop-ups and its
  // overlay are both on.
  if (!isTicked || (hasPopups && isOn)) return null;
  // The pop-up switch is named first, even when the overlay is off as well.
  const fact = hasPopups
    ? t('control.stings.offProgram')
    : t('control.stings.popupOff', { switch: t(popupLabelKey(section)) });
  // One click clears one obstacle, the same one the text names. If the overlay is still off once
  // the pop-ups are on, the banner stays with the other text and the next click turns the overlay
  // on.
  const switchOn = () =>
    hasPopups ? actions.setFeatureManual(overlay, true) : setters.setPopups({ [section]: true });
  return (
    <Banner
      level="warn"
      fact={fact}
      actions={
        <Button size="s" onClick={switchOn}>
          {t('control.stings.putOnProgram')}
        </Button>
      }
    />
  );
}

function BuiltIn() {
  const t = useTranslate();
  const fire = useFireSting();
  // Joined to a string because filter builds a new array on each run, while two strings with the
  // same kinds compare as equal.
  const armed = useSceneValue((config) =>
    STING_KINDS.filter((kind) => isStingArmed(config, builtInStingId(kind))).join(),
  );
  return (
    <PanelBlock id="stings.builtIn" title={t('control.stings.builtinSection')} defaultOpen>
      {STING_KINDS.map((kind) => {
        // Splitting first compares whole kind names, so a kind whose name is contained in another
        // one is not taken for armed by mistake.
        const isArmed = armed.split(',').includes(kind);
        return (
          <div key={kind} className="ui-line">
            <span>{t(`control.stings.moment.${kind}`)}</span>
            <Button
              size="s"
              disabled={!isArmed}
              title={t(isArmed ? 'control.stings.fireTitle' : 'control.stings.armFirst')}
              onClick={() => fire(builtInStingId(kind))}
            >
              {t('control.stings.fire')}
            </Button>
          </div>
        );
      })}
    </PanelBlock>
  );
}
