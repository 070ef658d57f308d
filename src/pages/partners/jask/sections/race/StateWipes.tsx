/*
 * Shows the table of state wipes in its live mode while the tower is a pylon, and a notice in its
 * place otherwise; their setup is linked below.
 */
import { TowerOff } from '../../shell/TowerOff.tsx';
import { useTowerLook } from '../../useTowerLook.ts';
import { Elsewhere } from '../Elsewhere.tsx';
import { StateWipeTable } from '../sponsors/StateWipeTable.tsx';

/** What crosses the tower next. */
export function StateWipes() {
  const { isPylon, hasTakeovers } = useTowerLook();
  if (!isPylon) return <TowerOff />;
  return (
    <>
      <StateWipeTable mode="live" hasSponsors={hasTakeovers} />
      <Elsewhere textKey="control.jask.race.wipesSetup" section="sponsors" />
    </>
  );
}
