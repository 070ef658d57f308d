/*
 * Tells whoever set up a source that its address shows no graphic, on the page and once in the
 * console. The route is split at "?": the path alone picks the text and is shown, while the
 * console gets the whole route.
 */
import { useEffect } from 'react';
import { addTexts } from '../core/texts/translate.ts';
import { useTranslate } from '../core/texts/useTranslate.ts';
import { ROUTE_SHOWN_CHARS } from './constants.ts';
import texts from './texts.en.json' with { type: 'json' };
import '../core/page/notice.css';

addTexts(texts);

/**
 * Routes already warned about. It lives outside the component, so mounting the notice again
 * doesn't repeat the warning; loading the page again empties it.
 */
const told = new Set<string>();

/** For a source in OBS whose address holds no graphic: says where the right one stands. */
export function SourceAddressNotice({ route }: { route: string }) {
  const t = useTranslate();
  const [path = ''] = route.split('?');
  const program = `${location.origin}/#/program`;
  useEffect(() => {
    if (told.has(route)) return;
    told.add(route);
    console.warn(
      `[QOR] no graphic at this address ("#${route}"). Copy a source URL from Settings > OBS Browser Sources, e.g. ${program}`,
    );
  }, [route, program]);

  // Only what is shown gets cut: a path of 100 characters appears as its first 80 and "...", one
  // of exactly 80 stays whole.
  const shown = path.length > ROUTE_SHOWN_CHARS ? `${path.slice(0, ROUTE_SHOWN_CHARS)}...` : path;
  return (
    <div className="page-notice qor-source-address" role="alert">
      <h1>{t('overlay.sourceAddress.title')}</h1>
      <p>
        {path.startsWith('/overlay/')
          ? t('overlay.sourceAddress.unknown', { route: shown })
          : t('overlay.sourceAddress.app')}
      </p>
      <p>{t('overlay.sourceAddress.fix')}</p>
      <code>{program}</code>
    </div>
  );
}
