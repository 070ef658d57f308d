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
  if (isReadOnly || (!isLeft && (leagueName?.trim() || leagueLogo))) return null;
  const key = isLeft ? 'resume' : 'start';
  return (
    <Banner
      level="note"
      fact={t(`control.studio.setup.${key}Fact`)}
      actions={
        <Button
          kind="primary"
          onClick={() => set({ step: isLeft ? progress.step : setupSteps[0], state: 'open' })}
        >
          {t(`control.studio.setup.${key}`)}
        </Button>
      }
    >
      {t(`control.studio.setup.${key}Hint`)}
    </Banner>
  );
}
