/*
 * Controls the turning pages of the pylon tower: pause, resume, reset, and a button for each page
 * with the places it covers. The pages are not read from the tower but worked out again here, from
 * the number of cars it lists and the sizes of its panes. That count therefore has to go through
 * the same car filter and row selection, or the buttons would name the wrong places.
 */
import { carByIdx } from '#common/race/carTables.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { filterOverlayCars } from '../../logic/director/filterOverlayCars.ts';
import { allOfClasses } from '../../overlays/timing/pylon/allOfClasses.ts';
import { selectRows } from '../../overlays/timing/tower/selectRows.ts';
import './towerFormTexts.ts';

/** Stops the pages of the tower, lets them go on, or picks one. */
export function PylonRotationControls() {
  const t = useTranslate();
  const { actions } = useSceneControls();
  const { paused, pinnedPage } = useSceneValue((config) => config.ovalPylon.rotation);
  const { top, page } = useSceneValue((config) => config.ovalPylon.panes);
  // The length also goes along with a pause, and the page buttons are left out when there is just
  // one page.
  const pages = pageRanges(useListedCount(), top, page);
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

/** How many cars take turns in the tower: those of the classes that it shows. */
function useListedCount(): number {
  const leaderboard = useSceneValue((config) => config.leaderboard);
  const autoDirector = useSceneValue((config) => config.autoDirector);
  const focusedIdx = useTopic('director', (director) => director.focusedCarIdx) ?? null;
  const count = useTopic('standings', ({ cars }) => {
    // Without a focused car, or with one that is not in the standings, there is no followed class.
    const followedClass = carByIdx(cars, focusedIdx)?.classId ?? null;
    const field = filterOverlayCars(cars, autoDirector, focusedIdx);
    // Only the number of cars is wanted here, so the page is fixed at the first one and the race
    // form is assumed.
    const moment = { focusedIdx, followedClass, page: 0, isNonRace: false };
    return selectRows(field, allOfClasses(leaderboard), moment).cars.length;
  });
  // Until standings arrive the count is 0, which gives no pages.
  return count ?? 0;
}

/** The places on each page below the fixed ones: "3-7", "8-12". The last page is filled with those before it. */
export function pageRanges(cars: number, top: number, page: number): string[] {
  // With 10 cars, 2 fixed places and 5 to a page, the 8 others need 2 pages. If all cars fit into
  // the fixed places the length is held at 0, so the list is empty.
  return Array.from({ length: Math.max(0, Math.ceil((cars - top) / page)) }, (_, index) => {
    const last = Math.min(cars, top + (index + 1) * page);
    // Counts back from the end of the page, but not into the fixed places. In the same example the
    // second page ends at 10 and starts at 6, so "3-7" is followed by "6-10".
    const first = Math.max(top, last - page) + 1;
    // A single place is written alone: 3 cars with 2 fixed give "3".
    return first === last ? String(first) : `${first}-${last}`;
  });
}
