/*
 * Offers a button that brings the stage results up again, and the test for whether there are any,
 * which the quick buttons use too. Without results the button is disabled and its title says so.
 */
import { useTopic } from '../../core/live/topicHooks.ts';
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Line } from '../../core/ui/Line.tsx';
import './towerFormTexts.ts';

/** Shows the results of the last stage again. */
export function StageResultsFireRow() {
  const t = useTranslate();
  const { actions } = useSceneControls();
  const hasResults = useHasStageResults();
  return (
    <Line label={t('control.pylonResults.fire.label')}>
      <Button
        disabled={!hasResults}
        title={t(hasResults ? 'control.pylonResults.fire.title' : 'control.pylonResults.fire.none')}
        onClick={() => actions.fireStageResults()}
      >
        {t('control.pylonResults.fire')}
      </Button>
    </Line>
  );
}

export function useHasStageResults(): boolean {
  // A missing list, an empty one and a session that has not arrived yet count as no results.
  return useTopic('session', ({ stageResults }) => (stageResults?.length ?? 0) > 0) ?? false;
}
