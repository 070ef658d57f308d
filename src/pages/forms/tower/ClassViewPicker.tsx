/*
 * Lets the operator choose between the fixed views of the tower and a single class of the field.
 * The classes come from the live standings, the choice from the view that is shown, and a pick is
 * turned back into a view and written as a patch of the leaderboard. Comparing the class list by
 * content keeps new standings with the same classes from counting as a change.
 */
import equal from 'fast-deep-equal';
import { type TowerClassView, towerClassViewPatch } from '#common/domain/scene/towerClassView.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Line } from '../../core/ui/Line.tsx';
import { Select } from '../../core/ui/Select.tsx';
import { classLabel } from '../../logic/tower/classLabel.ts';
import { useShownClassView } from '../../logic/tower/useShownClassView.ts';
import './towerFormTexts.ts';

const views = ['all', 'followed', 'top3'] as const;
/**
 * Marks the option values that carry a class id, so that they can't be mistaken for one of the
 * fixed views.
 */
const ofClass = 'class:';

/** What the tower shows of a field with several classes. */
export function ClassViewPicker() {
  const t = useTranslate();
  const { setters } = useSceneControls();
  const view = useShownClassView();
  const classes =
    useTopic(
      'standings',
      ({ cars }) => {
        // One entry for each class id, in the order in which the ids first appear. If cars of a
        // class differ in its name, the last one counts.
        const names = new Map(cars.map((car) => [car.classId, car.className]));
        return [...names].map(([id, name]) => ({ id, name }));
      },
      equal,
    ) ?? [];
  // One of another race stays chosen until the operator takes it back.
  const isGone = view.kind === 'class' && !classes.some(({ id }) => id === view.classId);
  // Adds the missing class with its id as its name, so that the select still has an option for the
  // stored value.
  const known = isGone ? [...classes, { id: view.classId, name: String(view.classId) }] : classes;
  const pick = (value: string): TowerClassView => {
    // The reverse of the option values below: "class:12" becomes classId 12.
    if (value.startsWith(ofClass)) return { kind: 'class', classId: Number(value.slice(ofClass.length)) };
    return { kind: views.find((kind) => kind === value) ?? 'all' };
  };
  const label = t('control.ovf.lb.classView');
  return (
    <Line label={label}>
      <Select<string>
        value={view.kind === 'class' ? `${ofClass}${view.classId}` : view.kind}
        options={[
          ...views.map((kind) => ({ value: kind, label: t(`control.ovf.lb.classView.${kind}`) })),
          ...known.map(({ id, name }) => ({ value: `${ofClass}${id}`, label: classLabel(name, t) })),
        ]}
        onChange={(value) => setters.setLeaderboard(towerClassViewPatch(pick(value)))}
      />
    </Line>
  );
}
