// Turn a board whose pages wait for the operator.
import { useSceneStore } from '../../core/scene/sceneStore.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import './boardFormTexts.ts';

export function NextGridRow() {
  return <NextRow section="gridIntro" labelKey="control.ovf.grid.next" />;
}

export function NextResultsPage() {
  return <NextRow section="results" labelKey="control.ovf.results.nextPage" />;
}

/**
 * Turns the board by adding one to the step of its section, so 3 becomes 4. The step is read from
 * the store at the press and not while rendering, so it counts from the value held at that moment.
 * Nothing here sets it back.
 */
function NextRow({ section, labelKey }: { section: 'gridIntro' | 'results'; labelKey: string }) {
  const t = useTranslate();
  const store = useSceneStore();
  return (
    <div className="ui-line">
      <span />
      <Button
        icon="player-track-next"
        onClick={() => store.change({ [section]: { step: store.read()[section].step + 1 } })}
      >
        {t(labelKey)}
      </Button>
    </div>
  );
}
