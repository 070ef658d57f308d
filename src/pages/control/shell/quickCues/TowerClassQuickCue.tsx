/*
 * Draws a menu button that sets which cars the tower shows: all, the top three, the followed ones
 * or a single class. The classes come from the live standings and the present choice from
 * `useShownClassView`; a pick goes out as a patch through `setLeaderboard`. The component keeps no
 * state of its own, so its marks follow the shared choice.
 */
import type { StandingsPayload } from '#common/domain/live/payloads.ts';
import { type TowerClassView, towerClassViewPatch } from '#common/domain/scene/towerClassView.ts';
import { keepSame } from '#common/lib/keepSame.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneControls } from '../../../core/scene/useSceneConfig.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { MenuButton, type MenuItem } from '../../../core/ui/Menu.tsx';
import { classLabel } from '../../../logic/tower/classLabel.ts';
import { type ClassEntry, classesInOrder } from '../../../logic/tower/pylonClassView.ts';
import { useShownClassView } from '../../../logic/tower/useShownClassView.ts';
import '../shellTexts.ts';

const classesOf = ({ cars }: StandingsPayload) => classesInOrder(cars);
/**
 * Equal when `keepSame` hands back the first list itself, so the comparison rests on identity and
 * not on a second deep check.
 */
const isSame = (a: readonly ClassEntry[], b: readonly ClassEntry[]) => keepSame(a, b) === a;

/** Which classes the tower shows, in a field that has several. */
export function TowerClassQuickCue() {
  const t = useTranslate();
  const classes = useTopic('standings', classesOf, isSame) ?? [];
  const chosen = useShownClassView();
  const { setters } = useSceneControls();
  // Stands after the hooks, which have to run in the same order on each render. With one class or
  // none there is nothing to choose.
  if (classes.length < 2) return null;

  // Three outcomes: false when no single class is chosen, undefined when the chosen class isn't in
  // the standings, else its entry.
  const ofClass = chosen.kind === 'class' && classes.find(({ classId }) => classId === chosen.classId);
  // A chosen class that the standings lack counts as "all" here: with 77 chosen and only 1 and 2
  // in the field, "all" is marked and the button isn't lit. The stored choice stays as it is.
  const kind = chosen.kind === 'class' && !ofClass ? 'all' : chosen.kind;
  const show = (view: TowerClassView) => () => setters.setLeaderboard(towerClassViewPatch(view));
  const items: MenuItem[] = [
    ...(['all', 'top3', 'followed'] as const).map((view) => ({
      label: t(`control.qcs.pylonClass.${view}`),
      on: kind === view,
      radio: true as const,
      onSelect: show({ kind: view }),
    })),
    ...classes.map(({ classId, className, classColor }) => ({
      label: classLabel(className, t),
      swatch: classColor,
      on: ofClass !== false && ofClass?.classId === classId,
      radio: true as const,
      onSelect: show({ kind: 'class', classId }),
    })),
  ];
  const view = ofClass ? classLabel(ofClass.className, t) : t(`control.qcs.pylonClass.${kind}`);
  return (
    <MenuButton
      size="l"
      label={t('control.qcs.pylonClass.btnTitle')}
      title={t('control.qcs.pylonClass.btnTitle')}
      className="qcs-btn qcs-dd-btn compact"
      on={kind !== 'all'}
      items={items}
    >
      {t('control.qcs.pylonClass.btn', { view })}
    </MenuButton>
  );
}
