/*
 * Shows the switches for what the tower tells of the field, and a picker of the class view if
 * several classes race. Without a pylon a notice takes the place of all of it. The rows are data:
 * each reads its value from the scene config and writes it through a setter.
 */
import { useTopic } from '../../../../core/live/topicHooks.ts';
import { FormRows } from '../../../../forms/kit/FormRows.tsx';
import type { FormRow } from '../../../../forms/kit/rows.ts';
import { ClassViewPicker } from '../../../../forms/tower/ClassViewPicker.tsx';
import { fieldSwitchRows } from '../../../../forms/tower/fieldSwitchRows.ts';
import { StudioCard } from '../../StudioCard.tsx';
import { TowerOff } from '../../shell/TowerOff.tsx';
import { useTowerLook } from '../../useTowerLook.ts';
import '../sectionTexts.ts';
import '../sections.css';

const rows: readonly FormRow[] = [
  ...fieldSwitchRows,
  {
    kind: 'check',
    labelKey: 'control.jask.sw.live',
    tipKey: 'control.jask.sw.live.title',
    get: (config) => config.liveOrder,
    // This setter takes the bare value, while the one for the auto director takes a patch with
    // just the field that changes.
    set: (on, { setLiveOrder }) => setLiveOrder(on),
  },
  {
    kind: 'check',
    labelKey: 'control.jask.sw.ad',
    tipKey: 'control.jask.sw.ad.title',
    get: (config) => config.autoDirector.filterOverlays,
    set: (filterOverlays, { setAutoDirector }) => setAutoDirector({ filterOverlays }),
  },
];

/** What the tower shows of the field. */
export function Switches() {
  const { isPylon } = useTowerLook();
  // Counts different classes, not cars: 30 cars in two classes give 2. Before any standings it is
  // 0, and the picker stays hidden.
  const classes = useTopic('standings', ({ cars }) => new Set(cars.map(({ classId }) => classId)).size) ?? 0;
  if (!isPylon) return <TowerOff />;
  return (
    <StudioCard textKey="control.jask.tower.switches" wide>
      {classes > 1 && (
        <div className="form-rows">
          <ClassViewPicker />
        </div>
      )}
      <div className="jask-switches">
        <FormRows overlayKey="leaderboard" rows={rows} />
      </div>
    </StudioCard>
  );
}
