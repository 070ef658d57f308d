import { useTranslate } from '../../core/texts/useTranslate.ts';
import './visitTexts.ts';
import '../../core/boot/notice.css';

/** In place of the control window, where none of its keys would do anything. */
export function GuestPage() {
  const t = useTranslate();
  const program = `${location.origin}/#/program`;
  return (
    <main className="page-notice">
      <h1>{t('control.guest.title')}</h1>
      <p>{t('control.guest.fix')}</p>
      <p>{t('control.guest.watch')}</p>
      <code>{program}</code>
    </main>
  );
}
