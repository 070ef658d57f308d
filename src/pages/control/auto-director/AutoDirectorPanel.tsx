/*
 * Draws the control panel of the automatic director from the scene config and sends every change
 * back as a patch through setAutoDirector. Nothing here keeps state of its own, so what is shown
 * follows the config, whoever has changed it. The head holds the arming toggle and the body the
 * presets, the air time bands and the blocks of settings, the last of them built from the
 * directorBlocks table. The texts module is imported for its side effects alone.
 */
import { isSelectionEmpty } from '#common/domain/scene/isSelectionEmpty.ts';
import { useSceneConfig, useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Banner } from '../../core/ui/Banner.tsx';
import { Button } from '../../core/ui/Button.tsx';
import { Group } from '../../core/ui/Group.tsx';
import { Panel } from '../../core/ui/Panel.tsx';
import { PanelBlock } from '../../core/ui/PanelBlock.tsx';
import { Toggle } from '../../core/ui/Toggle.tsx';
import { trackUsage } from '../../core/windows/trackUsage.ts';
import { SceneRows } from '../../forms/kit/SceneRows.tsx';
import { activeBands } from '../../logic/director/airTimeBands.ts';
import { useAutoDirectorGap } from '../director/useAutoDirectorGap.ts';
import { autoDirectorPresets, isPresetOn } from './autoDirectorPresets.ts';
import { CarSelection } from './CarSelection.tsx';
import { directorBlocks } from './directorRows.ts';
import { ScoreBandsEditor } from './ScoreBandsEditor.tsx';
import { ShotRows } from './ShotRows.tsx';
import './autoDirectorTexts.ts';
import './autoDirector.css';

/** The director that cuts by itself: on or off, its manner, and whom it shows. */
export function AutoDirectorPanel() {
  const t = useTranslate();
  return (
    <Panel id="auto-director" className="ad" head={<ArmBar />}>
      <Presets />
      <Bands />
      <PanelBlock id="ad.cars" title={t('control.ad.block.cars')} summary={<CarsSummary />}>
        <CarSelection />
      </PanelBlock>
      <PanelBlock id="ad.cameras" title={t('control.ad.block.cameras')}>
        <ShotRows />
      </PanelBlock>
      {directorBlocks.map(({ id, rows }) => (
        <PanelBlock key={id} id={`ad.${id}`} title={t(`control.ad.block.${id}`)}>
          <SceneRows rows={rows} />
        </PanelBlock>
      ))}
    </Panel>
  );
}

function ArmBar() {
  const t = useTranslate();
  const { setAutoDirector } = useSceneControls().setters;
  // Both flags must be set for the toggle to stand on: armed without enabled shows as off.
  const isOn = useSceneValue(({ autoDirector }) => autoDirector.enabled && autoDirector.armed);
  const set = (armed: boolean) => {
    // Switching on sets both flags, since armed alone would leave the toggle off. Switching off
    // clears only armed: enabled stays as it was, so the desk can go on telling what it would show
    // without cutting.
    setAutoDirector(armed ? { enabled: true, armed } : { armed });
    trackUsage('auto_director_armed', { kind: 'director', armed });
  };
  const gap = useAutoDirectorGap();
  return (
    <>
      <div className="ui-bar ad-bar">
        <b className="ui-cut">{t('control.ad.cuts')}</b>
        <Toggle label={t('control.ad.cuts')} on={isOn} onChange={set} />
      </div>
      {gap && <Banner level="warn" fact={gap} />}
    </>
  );
}

function Presets() {
  const t = useTranslate();
  // The lit button is worked out from the config and not from the last click, so it follows
  // changes made elsewhere in the panel, too.
  const { config, setters } = useSceneConfig();
  return (
    <Group label={t('control.ad.presets')} className="ad-presets">
      {autoDirectorPresets.map((preset) => (
        <Button
          key={preset.id}
          icon={preset.icon}
          on={isPresetOn(config, preset)}
          title={t(`control.ad.preset.${preset.id}.hint`)}
          onClick={() => setters.setAutoDirector(preset.patch)}
        >
          <span className="ui-cut">{t(`control.ad.preset.${preset.id}`)}</span>
        </Button>
      ))}
    </Group>
  );
}

function Bands() {
  const { setAutoDirector } = useSceneControls().setters;
  const settings = useSceneValue((config) => config.autoDirector);
  const { positionBands } = settings.config;
  // One good band is enough to tell whether the chosen cars leave any to them.
  const probe = { basis: 'class' as const, bands: [{ from: 1, to: null, share: 1 }] };
  // The probe takes the place of the operator's own bands, so an empty or half-filled list is not
  // mistaken for one that the choice of cars has set aside.
  const inert = !activeBands({ ...settings, config: { ...settings.config, positionBands: probe } });
  return (
    <ScoreBandsEditor
      value={positionBands}
      inert={inert}
      onChange={(next) => setAutoDirector({ config: { positionBands: next } })}
    />
  );
}

function CarsSummary() {
  const t = useTranslate();
  const selection = useSceneValue((config) => config.autoDirector.selection);
  if (isSelectionEmpty(selection)) return t('control.ad.cars.all');
  // Counts entries and not cars, over all lists together: two car numbers and one class give 3,
  // however many cars the class has.
  return t('control.ad.cars.some', { n: Object.values(selection).flat().length });
}
