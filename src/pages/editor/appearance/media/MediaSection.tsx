import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { PanelSection } from '../../../core/ui/PanelSection.tsx';
import { CameraAspect, CameraFallback, CameraSource } from './CameraControls.tsx';
import { CarSource } from './CarSource.tsx';
import { MediaRing, MediaShape, PhotoColours, PhotoFallback, PhotoFocus } from './PhotoControls.tsx';
import '../appearanceTexts.ts';

/** Whose camera: what matters first about it. */
export function CameraSection() {
  const t = useTranslate();
  return (
    <PanelSection title={t('control.studio.media.camera')}>
      <CameraSource />
    </PanelSection>
  );
}

/** How a photo, a camera or a car is shown. Each control is there for what has it. */
export function MediaSection() {
  const t = useTranslate();
  return (
    <PanelSection title={t('control.studio.media.title')}>
      <CarSource />
      <MediaShape />
      <MediaRing />
      <PhotoColours />
      <PhotoFocus />
      <PhotoFallback />
      <CameraAspect />
      <CameraFallback />
    </PanelSection>
  );
}
