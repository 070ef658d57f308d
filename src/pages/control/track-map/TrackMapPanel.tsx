/*
 * Puts the plan of the track into a panel, with the classes of the field in its foot and, while
 * editing, the corner editor. The state both children need lives here: they get the same
 * `corners`, so a label dragged on the map and a row changed in the list go through one `change`.
 * Editing starts with the key in the foot and ends with that key or the editor's own.
 */
import { useState } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Panel } from '../../core/ui/Panel.tsx';
import { TrackCornerEditor } from './TrackCornerEditor.tsx';
import { TrackPlan } from './TrackPlan.tsx';
import { useTrackCorners } from './useTrackCorners.ts';
import './trackMapTexts.ts';
import './trackMap.css';

/**
 * One array for all renders, so `cars` stays the same value while no standings are known; a
 * literal in the component would be a new one each time.
 */
const noCars: readonly never[] = [];

/** Where everybody is. */
export function TrackMapPanel() {
  const t = useTranslate();
  const cars = useTopic('standings', (standings) => standings.cars) ?? noCars;
  const corners = useTrackCorners();
  const [isEditing, edit] = useState(false);
  return (
    <Panel
      id="track-map"
      className="tm"
      bodyClass={isEditing ? 'editing' : ''}
      foot={
        <footer className="tm-legend">
          {cars.length === 0 && <span className="ui-cut">{t('control.trackmap.waiting')}</span>}
          {classesOf(cars).map(({ classId, className, classColor }) => (
            <span key={classId} className="tm-class">
              <i style={{ background: classColor }} />
              {className}
            </span>
          ))}
          <Button
            kind="quiet"
            size="s"
            icon={isEditing ? 'check' : 'pencil'}
            aria-label={t(isEditing ? 'control.trackmap.done' : 'control.trackmap.editCorners')}
            title={t(isEditing ? 'control.trackmap.done' : 'control.trackmap.editCorners')}
            aria-expanded={isEditing}
            onClick={() => edit(!isEditing)}
          >
            <span className="ui-word">
              {t(isEditing ? 'control.trackmap.done' : 'control.trackmap.editCorners')}
            </span>
          </Button>
        </footer>
      }
    >
      <TrackPlan cars={cars} corners={corners} isEditing={isEditing} />
      {isEditing && <TrackCornerEditor corners={corners} onDone={() => edit(false)} />}
    </Panel>
  );
}

/** One car of each class, in the order of the race. A field without classes needs no legend. */
function classesOf(cars: readonly StandingsCar[]): StandingsCar[] {
  // Goes through the field from behind, and a later car replaces an earlier one of its class, so
  // the foremost car of each class remains. `toReversed` copies, which leaves the payload of the
  // topic untouched.
  return [...new Map(cars.toReversed().map((car) => [car.classId, car])).values()]
    .filter(({ className }) => className !== '')
    .reverse();
}
