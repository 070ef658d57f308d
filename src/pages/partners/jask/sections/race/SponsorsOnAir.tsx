/*
 * Lets the operator put partners on air by hand: board takeovers on the tower, and the card video.
 * The takeover keys depend on the tower's look, and a short text tells whether they are available.
 * The video key has a card of its own and is offered with any look.
 */
import { useSceneValue } from '../../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../../core/texts/useTranslate.ts';
import { BoardTakeoverFireRows } from '../../../../forms/tower/takeover/BoardTakeoverFire.tsx';
import { StudioCard } from '../../StudioCard.tsx';
import { useTowerLook } from '../../useTowerLook.ts';
import { Elsewhere } from '../Elsewhere.tsx';
import { CardVideoPlayKey } from '../sponsors/CardVideo.tsx';
import '../sectionTexts.ts';
import '../sections.css';

/** Partners now, by hand. */
export function SponsorsOnAir() {
  const t = useTranslate();
  const { themeId, hasTakeovers } = useTowerLook();
  // Counts only together with hasTakeovers: with takeovers but no presets a link leads to where
  // they are made, and without takeovers neither the link nor the keys appear.
  const hasPieces = useSceneValue((config) => config.boardTakeover.presets.length > 0);
  return (
    <>
      <StudioCard textKey="control.jask.sponsorLive" guide="pylon-extras" wide>
        {hasTakeovers && (
          <div className="form-rows jask-live">
            <BoardTakeoverFireRows themeId={themeId} />
          </div>
        )}
        {hasTakeovers && !hasPieces && (
          <Elsewhere textKey="control.jask.sponsorLive.none" section="wipe-looks" />
        )}
        <p className="jask-small">
          {t(hasTakeovers ? 'control.jask.sponsorLive.note' : 'control.jask.sponsorLive.off')}
        </p>
        <Elsewhere textKey="control.jask.race.sponsorSetup" section="sponsors" />
      </StudioCard>
      <StudioCard textKey="control.jask.sponsorLive.video" guide="pylon-extras" wide>
        <div>
          <CardVideoPlayKey large />
        </div>
      </StudioCard>
    </>
  );
}
