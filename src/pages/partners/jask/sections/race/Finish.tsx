/*
 * Gathers what is needed as the race ends: switches of the tower, the key for stage results, and
 * the podium and results graphics. The tower's part appears just while the tower is a pylon; the
 * graphics are offered with any tower. They can be switched on the board or called with cue
 * buttons, and their setup is linked.
 */
import { OverlayCueButtons } from '../../../../control/board/OverlayCueButtons.tsx';
import { overlayNameKey } from '../../../../core/texts/overlayName.ts';
import { useTranslate } from '../../../../core/texts/useTranslate.ts';
import { Line } from '../../../../core/ui/Line.tsx';
import { FormRows } from '../../../../forms/kit/FormRows.tsx';
import { finishSwitchRows } from '../../../../forms/tower/fieldSwitchRows.ts';
import { StageResultsFireRow } from '../../../../forms/tower/StageResultsFireRow.tsx';
import { StudioCard } from '../../StudioCard.tsx';
import { useTowerLook } from '../../useTowerLook.ts';
import { Elsewhere } from '../Elsewhere.tsx';
import { AirBoard } from './AirBoard.tsx';
import '../sectionTexts.ts';
import '../sections.css';

/**
 * One list for both the board and the cue buttons, so the two always offer the same graphics in
 * the same order. A key without a name text is labelled by the key itself.
 */
const boards = ['podium', 'results'] as const;

/** For the end of the race. */
export function Finish() {
  const t = useTranslate();
  const { isPylon } = useTowerLook();
  return (
    <>
      {isPylon && (
        <StudioCard textKey="control.jask.finish.tower" wide>
          <div className="jask-switches">
            <FormRows overlayKey="leaderboard" rows={finishSwitchRows} />
          </div>
          <div className="form-rows jask-live">
            <StageResultsFireRow />
          </div>
        </StudioCard>
      )}
      <StudioCard textKey="control.jask.finish.graphics" guide="overlays" wide>
        <AirBoard keys={boards} />
        {/* By themselves they come some time after the flag. */}
        <Line label={t('control.jask.tower.fire')}>
          {boards.map((key) => (
            <OverlayCueButtons key={key} overlayKey={key} label={t(overlayNameKey(key) ?? key)} />
          ))}
        </Line>
        <Elsewhere textKey="control.jask.race.cardsSetup" section="cards" />
      </StudioCard>
    </>
  );
}
