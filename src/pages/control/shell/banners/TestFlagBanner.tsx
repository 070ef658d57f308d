/*
 * Shows a banner for as long as the session carries a flag override, with a button that clears the
 * override through the hub client. It keeps no state of its own, so it goes when the topic no
 * longer has the flag.
 */
import '../../../core/texts/enums/enumTexts.ts';
import { getOverlayHubClient } from '../../../core/live/pageClient.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Banner } from '../../../core/ui/Banner.tsx';
import { Button } from '../../../core/ui/Button.tsx';
import './bannerTexts.ts';

/** Viewers see a flag that isn't out. */
export function TestFlagBanner() {
  const t = useTranslate();
  const flag = useTopic('session', (session) => session.flagOverride);
  if (!flag) return null;
  const nameKey = `overlay.enum.flag.${flag}`;
  // A text equal to its key counts as missing; the body then names the raw flag value.
  const name = t(nameKey);
  return (
    <div className="cp-testflag" data-flag={flag}>
      <Banner
        lane
        level="hard"
        fact={t('control.flagtest.banner.title')}
        actions={
          <Button size="s" onClick={() => getOverlayHubClient().setTestFlag(null)}>
            {t('control.flagtest.clearLive')}
          </Button>
        }
      >
        {t('control.flagtest.banner.body', { flag: name === nameKey ? flag : name })}
      </Banner>
    </div>
  );
}
