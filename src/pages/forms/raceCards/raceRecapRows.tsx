/*
 * Builds the form of the race recap and the two keys that fire and cancel it, all working on
 * config.ovalPylon.raceRecapShow. The hold time, the keys and the automatic moments apply only
 * while show is 'fired', which isFired checks. Firing is stored as a time in fire, and null means
 * nothing is fired.
 */
import { type RaceRecapShow, raceRecapShow } from '#common/domain/scene/ovalPylon/raceRecapShow.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { serviceNow } from '../../core/live/serviceClock.ts';
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { OverlayGlowRows } from '../kit/OverlayGlowRows.tsx';
import type { FormRow } from '../kit/rows.ts';
import { sectionRows } from '../kit/sectionRows.ts';
import { cardAutoRows } from './cardAutoRows.ts';
import './raceCardTexts.ts';

/**
 * Shared by sectionRows and cardAutoRows, as the moments lie in the same section as show, holdSec
 * and fire.
 */
const ruleOf = (config: SceneConfig) => config.ovalPylon.raceRecapShow;
const rows = sectionRows(raceRecapShow, ruleOf, (part, { setOvalPylon }) =>
  setOvalPylon({ raceRecapShow: part }),
);
const isFired = (config: SceneConfig) => ruleOf(config).show === 'fired';

export const raceRecapRows = (read: () => SceneConfig): readonly FormRow[] => [
  {
    kind: 'select',
    labelKey: 'control.towerCards.recap.show',
    get: (config) => ruleOf(config).show,
    // Clears fire together with the change, so that an earlier firing does not carry over into the
    // newly chosen way of showing.
    set: (show, { setOvalPylon }) =>
      setOvalPylon({ raceRecapShow: { show: show as RaceRecapShow['show'], fire: null } }),
    options: raceRecapShow.fields.show.words.map((value) => ({
      value,
      labelKey: `control.towerCards.recap.${value}`,
    })),
  },
  rows.stepper('holdSec', 'control.ovf.so.hold', { unit: 's', show: isFired }),
  { kind: 'own', Content: RecapKeys, show: isFired },
  { kind: 'own', Content: OverlayGlowRows },
  { kind: 'head', textKey: 'control.towerCards.auto.head', show: isFired },
  ...cardAutoRows('raceRecap', {
    read,
    ruleOf,
    write: (part, { setOvalPylon }) => setOvalPylon({ raceRecapShow: part }),
  }).map((row) => ({
    ...row,
    // Puts isFired in front of the condition a row already has, and hands on the same arguments. A
    // row without a condition counts as shown, so while fired the everyMin stepper still waits for
    // its own checkbox.
    show: (...now: Parameters<NonNullable<FormRow['show']>>) =>
      isFired(now[0]) && (row.show?.(...now) ?? true),
  })),
];

function RecapKeys() {
  const t = useTranslate();
  const { setters, actions } = useSceneControls();
  const hasFire = useSceneValue((config) => ruleOf(config).fire !== null);
  // A feature missing from the config counts as off, like one set to false.
  const isOn = useSceneValue((config) => config.features['race-recap'] === true);
  const fire = () => {
    // Firing needs the feature on. One that is on already is left alone, so pressing again only
    // writes a new time.
    if (!isOn) actions.setFeatureManual('race-recap', true);
    setters.setOvalPylon({ raceRecapShow: { fire: serviceNow() } });
  };
  return (
    <div className="form-keys">
      <Button onClick={fire}>{t('control.towerCards.fire')}</Button>
      <Button disabled={!hasFire} onClick={() => setters.setOvalPylon({ raceRecapShow: { fire: null } })}>
        {t('control.ovalRace.cycle.cancel')}
      </Button>
    </div>
  );
}
