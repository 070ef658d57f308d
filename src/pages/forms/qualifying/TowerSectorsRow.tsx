/*
 * Switches sector times in the tower on or off and says beneath whether the present look can show
 * them. The look follows from the leaderboard's theme and road style, both read live, so the
 * toggle and the note change with them.
 */
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { useOverlayThemeId } from '../../core/theme/useOverlayThemeId.ts';
import { Line } from '../../core/ui/Line.tsx';
import { Toggle } from '../../core/ui/Toggle.tsx';
import { isColumnTowerLook } from '../../logic/tower/towerLook.ts';
import './qualifyingFormTexts.ts';

/** Sector times in the tower while the cars qualify; only some of its looks have columns for them. */
export function TowerSectorsRow() {
  const t = useTranslate();
  const { setters } = useSceneControls();
  // A look without columns only disables the toggle; the stored value stays and is there again
  // when a look with columns returns.
  const isOn = useSceneValue((config) => config.showcaller.qualifying.towerSectors);
  const roadStyle = useSceneValue((config) => config.leaderboard.roadStyle);
  // Asks for the theme of the leaderboard, because the times appear there and not on the hot-lap
  // cards.
  const hasColumns = isColumnTowerLook(useOverlayThemeId('leaderboard'), roadStyle);
  const label = t('control.ovf.hlc.towerSectors');
  return (
    <>
      <Line label={label}>
        <Toggle
          on={isOn}
          disabled={!hasColumns}
          onChange={(towerSectors) => setters.setShowcaller({ qualifying: { towerSectors } })}
        />
      </Line>
      <p className="form-note">
        {t(hasColumns ? 'control.ovf.hlc.towerSectors.note' : 'control.ovf.hlc.towerSectors.na')}
      </p>
    </>
  );
}
