import type { StandingsPayload } from '#common/domain/live/payloads.ts';
import {
  type TowerClassView,
  towerClassView,
  towerClassViewPatch,
} from '#common/domain/scene/towerClassView.ts';
import { keepSame } from '#common/lib/keepSame.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneControls } from '../../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { MenuButton, type MenuItem } from '../../../core/ui/Menu.tsx';
import { classLabel } from '../../../logic/tower/classLabel.ts';
import { type ClassEntry, classesInOrder } from '../../../logic/tower/pylonClassView.ts';
import '../shellTexts.ts';

const classesOf = ({ cars }: StandingsPayload) => classesInOrder(cars);
const isSame = (a: readonly ClassEntry[], b: readonly ClassEntry[]) => keepSame(a, b) === a;

/** Which classes the tower shows, in a field that has several. */
export function TowerClassQuickCue() {
  const t = useTranslate();
  const classes = useTopic('standings', classesOf, isSame) ?? [];
  const tower = useSceneValue((config) => config.leaderboard);
  const { setters } = useSceneControls();
  if (classes.length < 2) return null;

  const stored = towerClassView(tower);
  const ofClass = stored.kind === 'class' && classes.find(({ classId }) => classId === stored.classId);
  const kind = stored.kind === 'class' && !ofClass ? 'all' : stored.kind;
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
