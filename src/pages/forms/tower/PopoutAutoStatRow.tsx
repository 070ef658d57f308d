/*
 * Chooses the stat that pops out by itself, kept separately for each look of the tower. The row
 * finds the look from the theme and the road style, shows that look's stat and writes the map of
 * stats back with the others unchanged.
 */
import { popoutKeys } from '#common/domain/columns/surfaces.ts';
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { useOverlayThemeId } from '../../core/theme/useOverlayThemeId.ts';
import { Line } from '../../core/ui/Line.tsx';
import { Select } from '../../core/ui/Select.tsx';
import { lookAutoStat, popoutLabelKeys } from '../../logic/tower/popoutStats.ts';
import { popoutLook } from '../../logic/tower/towerLook.ts';
import './towerFormTexts.ts';

/** What pops out by itself, in the look that is on air. Two looks can do without. */
export function PopoutAutoStatRow() {
  const t = useTranslate();
  const { setters } = useSceneControls();
  const roadStyle = useSceneValue((config) => config.leaderboard.roadStyle);
  const popout = useSceneValue((config) => config.leaderboard.popout);
  const look = popoutLook(useOverlayThemeId('leaderboard'), roadStyle);
  const mayBeNone = look === 'pylon' || look === 'openWheel';
  // Splits off the entry of this look, so that the rest can be written back with or without it.
  const { [look]: own, ...others } = popout.autoStat;
  // Where none is allowed, a missing entry has to show as none; the other looks show what
  // lookAutoStat settles on.
  const shown = mayBeNone ? own : lookAutoStat(popout, look);
  const label = t('control.ovf.lb.popout.autoStat');
  return (
    <Line label={label}>
      <Select<string>
        value={shown ?? ''}
        options={[
          ...(mayBeNone ? [{ value: '', label: t('control.ovf.lb.popout.autoStatNone') }] : []),
          ...popoutKeys.map((stat) => ({ value: stat, label: t(popoutLabelKeys[stat]) })),
        ]}
        onChange={(value) => {
          // The empty value matches no key, so the map that is written then has no entry for this
          // look.
          const stat = popoutKeys.find((key) => key === value);
          setters.setLeaderboard({ popout: { autoStat: stat ? { ...others, [look]: stat } : others } });
        }}
      />
    </Line>
  );
}
