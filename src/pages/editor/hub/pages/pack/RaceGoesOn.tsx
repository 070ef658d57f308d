import type { GraphicDoc } from '#common/document/format/document.ts';
import { useTranslate } from '../../../../core/texts/useTranslate.ts';
import { Banner } from '../../../../core/ui/Banner.tsx';
import { Button } from '../../../../core/ui/Button.tsx';
import { useLastResult } from '../../../preview/race/lastFinish.ts';
import '../pagesTexts.ts';

/** Heats follow each other: whoever posts the first while the second is driven wants to know whose places he saves. */
export function RaceGoesOn({ post }: { post: GraphicDoc }) {
  const t = useTranslate();
  const last = useLastResult(post);
  return (
    <Banner
      level="note"
      fact={t('control.studio.pack.racing')}
      actions={
        last && (
          <Button size="s" onClick={() => last.show(!last.isShown)}>
            {t(`control.studio.pack.racing.${last.isShown ? 'showThis' : 'showLast'}`)}
          </Button>
        )
      }
    >
      {t(`control.studio.pack.racing.${last?.isShown ? 'last' : 'this'}`)}
    </Banner>
  );
}
