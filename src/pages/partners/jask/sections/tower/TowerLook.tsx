/*
 * Shows the settings of the tower in two cards, or TowerOff when useTowerLook says the look is no
 * pylon. The second card depends on the scene config: it has rows to edit only while the fuel bar
 * or the pit road mode is on, and otherwise points to the format section.
 */
import { useMemo } from 'react';
import { useSceneStore } from '../../../../core/scene/sceneStore.ts';
import { useSceneValue } from '../../../../core/scene/useSceneValue.ts';
import { FormRows } from '../../../../forms/kit/FormRows.tsx';
import { fieldRows } from '../../../../forms/tower/fieldRows.ts';
import { fuelBarLookRows, pitRoadLookRows } from '../../../../forms/tower/pylonFuelRows.ts';
import { pylonPaneRows, pylonRowRows } from '../../../../forms/tower/pylonRows.ts';
import { StudioCard } from '../../StudioCard.tsx';
import { TowerOff } from '../../shell/TowerOff.tsx';
import { useTowerLook } from '../../useTowerLook.ts';
import { Elsewhere } from '../Elsewhere.tsx';
import '../sectionTexts.ts';
import '../sections.css';

/**
 * Joined once when the module loads, as neither list depends on the store.
 */
const fuelRows = [...fuelBarLookRows, ...pitRoadLookRows];

/** The tower itself: how large it is, and what its rows say. */
export function TowerLook() {
  const store = useSceneStore();
  // fieldRows gets a function instead of a config, so whenever it reads, it sees what the store
  // holds at that moment. The rows therefore need rebuilding only for another store, not for each
  // config change.
  const rows = useMemo(() => [...pylonPaneRows, ...pylonRowRows, ...fieldRows(() => store.read())], [store]);
  const hasFuel = useSceneValue(
    ({ ovalPylon: { fuelBar, pitRoadMode } }) => fuelBar.enabled || pitRoadMode.enabled,
  );
  const { isPylon } = useTowerLook();
  // Stays below the hooks: React needs them called in the same order on every render, whichever
  // look is on.
  if (!isPylon) return <TowerOff />;
  return (
    <>
      <StudioCard textKey="control.jask.towerLook" guide="pylon-extras" wide>
        <div className="jask-columns">
          <FormRows overlayKey="leaderboard" rows={rows} />
        </div>
        <Elsewhere textKey="control.jask.towerLook.elsewhere" section="sponsors" />
      </StudioCard>
      <StudioCard textKey="control.jask.towerLook.fuel" guide="pylon-extras" wide>
        {hasFuel ? (
          <FormRows overlayKey="leaderboard" rows={fuelRows} />
        ) : (
          <Elsewhere textKey="control.jask.towerLook.fuelOff" section="format" />
        )}
      </StudioCard>
    </>
  );
}
