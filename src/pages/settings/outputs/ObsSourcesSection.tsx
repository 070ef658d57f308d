/*
 * Lays out the OBS part of the settings: output size, preview windows, GPU mode, automatic shots,
 * the overlay cards and the panel for setting up the sources. It keeps no state and stores
 * nothing; what it adds is the order, the headings and the way from the panel to the data link
 * page.
 */
import { ObsSetupPanel } from '../../control/obs/ObsSetupPanel.tsx';
import { lazyPage } from '../../core/page/lazyPage.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { NestedSection } from '../../core/ui/NestedSection.tsx';
import { hasControlPage, openControlPage } from '../../core/windows/controlNavigation.ts';
import { settingsPieces } from '../pieces.ts';
import { AutoShotSettings } from './AutoShotSettings.tsx';
import { GpuModeSetting } from './GpuModeSetting.tsx';
import { OutputSizeField } from './OutputSizeField.tsx';
import { PreviewWindowSettings } from './PreviewWindowSettings.tsx';
import './outputTexts.ts';
import './outputs.css';

/** How the graphics reach OBS, and the windows beside it. */
export function ObsSourcesSection() {
  const t = useTranslate();
  // React mounts a component anew when its type changes, so this call in the render relies on
  // getting the same component for the same piece each time.
  const OverlayCards = lazyPage(settingsPieces.overlayCards);
  // Where this page doesn't exist the panel gets undefined in place of a callback that would lead
  // nowhere.
  const hasDataLink = hasControlPage('settings', 'data-link');
  return (
    <div className="set-section">
      <OutputSizeField />
      <PreviewWindowSettings />
      <GpuModeSetting />
      <NestedSection title={t('control.settings.autoShots.label')}>
        <AutoShotSettings />
      </NestedSection>
      <NestedSection title={t('control.settings.overlays.label')} hint={t('control.settings.overlays.hint')}>
        <div className="set-embed">
          <OverlayCards />
        </div>
      </NestedSection>
      <section className="out-sources" aria-label={t('control.settings.obs.sources.label')}>
        <h2 className="set-field-label">{t('control.settings.obs.sources.label')}</h2>
        <p className="set-field-hint">{t('control.settings.obs.sources.hint')}</p>
        <div className="set-embed">
          <ObsSetupPanel
            onOpenDataLink={hasDataLink ? () => openControlPage('settings', 'data-link') : undefined}
          />
        </div>
      </section>
    </div>
  );
}
