/*
 * Shows a note banner whose button sets the stored set-up progress to "open", either at the first
 * step or at the step where somebody left. The wording and the target step both follow from
 * whether the stored state is "left".
 */
import { useTranslate } from '../../../../core/texts/useTranslate.ts';
import { useTheme } from '../../../../core/theme/useTheme.ts';
import { Banner } from '../../../../core/ui/Banner.tsx';
import { Button } from '../../../../core/ui/Button.tsx';
import { useReadOnly } from '../../../graphic/ReadOnly.tsx';
import { setupSteps, useSetupProgress } from './progress.ts';
import '../pagesTexts.ts';

/** On the first page: the way into the set-up, or back into one that was left. */
export function SetupOffer() {
  const t = useTranslate();
  const isReadOnly = useReadOnly();
  const [progress, set] = useSetupProgress();
  const { leagueName, leagueLogo } = useTheme().theme.brand;
  const isLeft = progress.state === 'left';
  // A set-up that was left is offered again even when the brand already has a name or logo.
  // Otherwise either of them is enough to hide the banner; a league name of mere spaces counts as
  // none.
  if (isReadOnly || (!isLeft && (leagueName?.trim() || leagueLogo))) return null;
  const words = isLeft ? 'control.studio.setupOffer.resume' : 'control.studio.setupOffer.start';
  return (
    <Banner
      level="note"
      fact={t(`${words}.fact`)}
      actions={
        <Button
          kind="primary"
          onClick={() => set({ step: isLeft ? progress.step : setupSteps[0], state: 'open' })}
        >
          {t(words)}
        </Button>
      }
    >
      {t(`${words}.hint`)}
    </Banner>
  );
}
