import { useDataLink } from '../../core/bridge/useDataLink.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Banner } from '../../core/ui/Banner.tsx';
import './graphicTexts.ts';

/** Where another machine's race is shown, its graphics go before those with the same origin here. */
export function LinkedBanner() {
  const t = useTranslate();
  const link = useDataLink();
  return link && <Banner level="warn" fact={t('control.studio.linked', { name: link.senderName })} />;
}
