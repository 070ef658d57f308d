/*
 * Folds the manual round editor under a title that counts the operator's own rounds. The link
 * state picks the hint and the starting position of the fold, until the operator toggles it.
 */
import { useState } from 'react';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Disclosure } from '../../core/ui/Disclosure.tsx';
import { ManualScheduleEditor } from './ManualScheduleEditor.tsx';
import { ownRounds } from './scheduleSource.ts';
import './scheduleTexts.ts';

/** The operator's own rounds, beside a season that mostly gives them: open while they are what counts. */
export function ManualScheduleFold({ seasonLinked }: { seasonLinked: boolean }) {
  const t = useTranslate();
  const count = useSceneValue(({ leagueSchedule }) => ownRounds(leagueSchedule).length);
  // Either sign is enough: league rounds already in the scene, or the caller's word that a season
  // is linked before its rounds have come.
  const isLinked =
    useSceneValue(({ leagueSchedule }) => leagueSchedule.fromLeague !== undefined) || seasonLinked;
  // While this is null the fold follows `isLinked` and may open or close with it; after a first
  // toggle the operator's choice wins until unmount.
  const [chosen, choose] = useState<boolean | null>(null);
  return (
    <div data-testid="manual-schedule">
      <Disclosure
        title={`${t('control.leagueSchedule.manual.title')} · ${t('control.leagueSchedule.manual.count', { n: count })}`}
        hint={t(
          isLinked ? 'control.leagueSchedule.manual.introLinked' : 'control.leagueSchedule.manual.intro',
        )}
        open={chosen ?? !isLinked}
        onToggle={choose}
      >
        <ManualScheduleEditor />
      </Disclosure>
    </div>
  );
}
