import { useTranslate } from '../../core/texts/useTranslate.ts';
import './visitTexts.ts';
import '../../core/page/notice.css';

/** In place of the control window, where none of its keys would do anything. */
export function GuestPage() {
  const t = useTranslate();
  return (
    <main className="page-notice">
      <h1>{t('control.guest.title')}</h1>
      <p>{t('control.guest.fix')}</p>
      <p>{t('control.guest.watch')}</p>
      <Address route="program" />
      <p>{t('control.guest.commentators')}</p>
      <Address route="commentator" />
    </main>
  );
}

/** To press on a phone, or to copy into OBS. */
function Address({ route }: { route: string }) {
  const url = `${location.origin}/#/${route}`;
  return (
    <a href={url}>
      <code>{url}</code>
    </a>
  );
}
