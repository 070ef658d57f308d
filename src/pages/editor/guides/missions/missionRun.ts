// How a mission goes on: by what has become of the graphic, never by the clock.
import equal from 'fast-deep-equal';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { walkElements } from '../../doc/walk.ts';
import type { Mission } from './missions.ts';

/** What steps are judged by. */
export interface Scene {
  readonly draft: GraphicDoc;
  readonly isPublished: boolean;
}

export interface MissionRun {
  readonly missionId: string;
  /** As many as there are steps: it is finished. */
  readonly index: number;
  /** When the step began. */
  readonly before: Scene;
  /** When it was last looked at. */
  readonly last: Scene;
  /** Colours, letters or shapes were changed since the mission began. */
  readonly isRestyled: boolean;
}

/** Steps that are done already are passed at once. */
export function beginMission(mission: Mission, scene: Scene, index = 0): MissionRun {
  const first = index < mission.steps.length ? index : 0;
  return goOn(mission, {
    missionId: mission.id,
    index: first,
    isRestyled: false,
    before: scene,
    last: scene,
  });
}

/** After a change of the graphic. The very same run when it is none. */
export function followMission(mission: Mission, run: MissionRun, scene: Scene): MissionRun {
  if (scene.draft === run.last.draft && scene.isPublished === run.last.isPublished) return run;
  const isRestyled = run.isRestyled || hasNewStyle(run.last.draft, scene.draft);
  return goOn(mission, { ...run, last: scene, isRestyled });
}

export function skipStep(mission: Mission, run: MissionRun): MissionRun {
  const index = Math.min(run.index + 1, mission.steps.length);
  return goOn(mission, { ...run, index, before: run.last });
}

function goOn(mission: Mission, run: MissionRun): MissionRun {
  const { steps } = mission;
  const step = steps[run.index];
  if (!step) return run;
  // Who has gone ahead isn't held back.
  if (steps.at(-1)?.isDone(run.last, run)) return { ...run, index: steps.length };
  if (!step.isDone(run.last, run)) return run;
  return goOn(mission, { ...run, index: run.index + 1, before: run.last });
}

/** Of an element that was there before: what comes new brings its own. */
function hasNewStyle(before: GraphicDoc, now: GraphicDoc): boolean {
  const styles = new Map(walkElements(before).map(({ element }) => [element.id, element.style]));
  return walkElements(now).some(
    ({ element: { id, style } }) =>
      styles.has(id) && styles.get(id) !== style && !equal(styles.get(id) ?? {}, style ?? {}),
  );
}
