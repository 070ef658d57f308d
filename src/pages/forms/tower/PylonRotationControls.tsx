import { useTopic } from '../../core/live/topicHooks.ts';
import { useSceneControls, useSceneValue } from '../../core/scene/useSceneConfig.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import './towerFormTexts.ts';

/** Stops the pages of the tower, lets them go on, or picks one. */
export function PylonRotationControls() {
  const t = useTranslate();
  const { actions } = useSceneControls();
  const { paused, pinnedPage } = useSceneValue((config) => config.ovalPylon.rotation);
  const { top, page } = useSceneValue((config) => config.ovalPylon.panes);
  const cars = useTopic('standings', (standings) => standings.cars.length) ?? 0;
  const pages = pageRanges(cars, top, page);
  return (
    <>
      <div className="form-keys">
        <Button
          icon={paused ? 'player-play' : 'player-pause'}
          on={paused}
          onClick={() => (paused ? actions.pylonResume() : actions.pylonPause(pages.length))}
        >
          {t(paused ? 'control.pylon.rotation.resume' : 'control.pylon.rotation.pause')}
        </Button>
        <Button onClick={() => actions.pylonReset()}>{t('control.pylon.rotation.reset')}</Button>
      </div>
      {pages.length > 1 && (
        <div className="form-keys">
          <span>{t('control.pylon.rotation.pages')}</span>
          {pages.map((range, index) => (
            <Button
              key={range}
              size="s"
              on={paused && pinnedPage === index}
              title={t('control.pylon.rotation.page', { n: index + 1 })}
              onClick={() => actions.pylonSelectPage(index)}
            >
              {range}
            </Button>
          ))}
        </div>
      )}
    </>
  );
}

/** The rows on each page below the fixed ones: "3-7", "8-12". */
export function pageRanges(cars: number, top: number, page: number): string[] {
  return Array.from({ length: Math.max(0, Math.ceil((cars - top) / page)) }, (_, index) => {
    const first = top + 1 + index * page;
    const last = Math.min(cars, top + (index + 1) * page);
    return first === last ? String(first) : `${first}-${last}`;
  });
}
