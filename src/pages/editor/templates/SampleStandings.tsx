import { championshipHasConfirmedPoints } from '../../core/live/demoData.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { hasControlPage, openControlPage } from '../../core/windows/controlNavigation.ts';
import { showsChampionship } from '../checks/rules/sampleData.ts';
import { useGraphic } from '../graphic/builder.ts';
import './templateTexts.ts';
import './templates.css';

/** Says that standings are invented, as long as the championship has no points. */
export function SampleStandings({ textKey }: { textKey: string }) {
  const t = useTranslate();
  const hasOwn = useTopic('championship', championshipHasConfirmedPoints);
  if (hasOwn) return null;
  return (
    <>
      {t(textKey)}{' '}
      {hasControlPage('settings', 'league-championship') && (
        <button
          type="button"
          className="tp-link"
          onClick={() => openControlPage('settings', 'league-championship')}
        >
          {t('control.builder.sampleStandings.setUp')}
        </button>
      )}
    </>
  );
}

/** Above the canvas of a graphic that shows standings. */
export function SampleStandingsNote() {
  const isWanted = useGraphic(showsChampionship);
  return (
    isWanted && (
      <p className="tp-sample">
        <SampleStandings textKey="control.builder.sampleStandings.editor" />
      </p>
    )
  );
}
