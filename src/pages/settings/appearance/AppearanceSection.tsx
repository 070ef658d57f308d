/*
 * Lays out the settings of the operator's own windows, one line for each, with the larger parts in
 * nested sections. The values come from several places: the theme, the scene's configuration, the
 * bridge and a preference for performance warnings. A control hands its new value to the setter of
 * the same place, and no second copy is kept here. What depends on the bridge is left out, or
 * replaced by a note, when the bridge lacks it.
 */
import { usePerformanceWarningPreference } from '../../control/shell/health/performanceWarnings.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { useBridgeSwitch } from '../../core/bridge/useBridgeSwitch.ts';
import { lazyPage } from '../../core/page/lazyPage.ts';
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { languageOptions } from '../../core/texts/translate.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { useTheme } from '../../core/theme/useTheme.ts';
import { Line } from '../../core/ui/Line.tsx';
import { NestedSection } from '../../core/ui/NestedSection.tsx';
import { Segments } from '../../core/ui/Segments.tsx';
import { Select } from '../../core/ui/Select.tsx';
import { Toggle } from '../../core/ui/Toggle.tsx';
import { trackSettings } from '../../core/windows/trackUsage.ts';
import { settingsPieces } from '../pieces.ts';
import { ServiceToggle } from '../ServiceToggle.tsx';
import { SimulatorPicker } from '../shell/SimulatorPicker.tsx';
import { NavViewsPicker } from './NavViewsPicker.tsx';
import { StudioAccessSettings } from './StudioAccessSettings.tsx';
import './appearanceTexts.ts';
import './appearance.css';

/** The operator's own windows: their colours, language and views. */
export function AppearanceSection() {
  const t = useTranslate();
  const { theme, setMode } = useTheme();
  const { setters } = useSceneControls();
  // Belongs to the same scene configuration as `setters`, so a choice made in the list below comes
  // back through this line.
  const language = useSceneValue((config) => config.language);
  const [warns, setWarns] = usePerformanceWarningPreference();
  // `setSimulator` is not called here: its presence alone decides between the picker and the note
  // that it is unavailable.
  const { getStartMaximized, setStartMaximized, setSimulator } = getBridge();
  // Handed whole to `ServiceToggle` as its state. Here it is only checked for being there, and
  // without it the line for starting maximized is not shown.
  const maximized = useBridgeSwitch(getStartMaximized, setStartMaximized);
  // Asked for on each render, so `lazyPage` has to give the same component for the same piece:
  // React unmounts a component whose type changes and drops its state.
  const Profiles = lazyPage(settingsPieces.profiles);
  return (
    <div className="set-section">
      <Line
        size="l"
        label={t('control.settings.appearance.mode.label')}
        hint={t('control.settings.appearance.mode.hint')}
      >
        <Segments
          value={theme.controlMode}
          choices={[
            { value: 'dark', label: t('control.settings.appearance.dark') },
            { value: 'light', label: t('control.settings.appearance.light') },
          ]}
          onChange={setMode}
        />
      </Line>
      <Line size="l" label={t('control.scfg.lang.label')} hint={t('control.scfg.lang.note')}>
        <Select
          value={language}
          options={languageOptions}
          onChange={(next) => {
            // The one control in this component that also reports its use here; the others just
            // pass their value on.
            setters.setLanguage(next);
            trackSettings('language');
          }}
        />
      </Line>
      {setSimulator ? (
        <SimulatorPicker />
      ) : (
        <Line size="l" label={t('control.settings.sim.label')}>
          <p className="set-field-hint">{t('control.studioAccess.settings.unavailable')}</p>
        </Line>
      )}
      <Line
        size="l"
        label={t('control.settings.perfWarning.label')}
        hint={t('control.settings.perfWarning.hint')}
      >
        <Toggle label={t('control.settings.perfWarning.toggle')} on={warns} onChange={setWarns} />
      </Line>
      {maximized && (
        <Line
          size="l"
          label={t('control.settings.startMaximized.label')}
          hint={t('control.settings.startMaximized.hint')}
        >
          <ServiceToggle label={t('control.settings.startMaximized.toggle')} state={maximized} />
        </Line>
      )}
      <NestedSection
        title={t('control.settings.navviews.label')}
        hint={t('control.settings.navviews.hint')}
        defaultOpen
      >
        <NavViewsPicker />
      </NestedSection>
      <NestedSection title={t('control.settings.nav.broadcastProfiles')} defaultOpen>
        <Profiles />
      </NestedSection>
      <StudioAccessSettings />
    </div>
  );
}
