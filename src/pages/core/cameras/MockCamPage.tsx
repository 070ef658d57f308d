import './relayCam.css';
import { useTranslate } from '../texts/useTranslate.ts';

/** What the test camera films: stands in a graphic wherever a driver's picture would be. */
export function MockCamPage() {
  const t = useTranslate();
  return (
    <div className="dcam-mock">
      <svg className="dcam-mock-eye" viewBox="0 0 24 24" aria-hidden="true">
        <path d="M21 12c-2.4 4-5.4 6-9 6s-6.6-2-9-6c2.4-4 5.4-6 9-6s6.6 2 9 6" />
        <circle cx="12" cy="12" r="2.5" />
      </svg>
      <span className="dcam-mock-label">{t('overlay.driverCam.mock')}</span>
      <span className="dcam-mock-sub">{t('overlay.driverCam.mockHint')}</span>
    </div>
  );
}
