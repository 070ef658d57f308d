/*
 * Gathers what a wipe has to say and hands it to the takeover, which draws it. The winner comes
 * from the stage's results for a stage, otherwise from the leader once home. Without a wipe
 * nothing is drawn.
 */
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import type { OvalPylon } from '#common/domain/scene/ovalPylon/section.ts';
import { isHome, isNonRace } from '#common/race/raceStates.ts';
import { useNameIn } from '../../../../core/drivers/useDriverCode.ts';
import { useTranslate } from '../../../../core/texts/useTranslate.ts';
import { useNumberArt } from '../../../kit/useNumberArt.ts';
import { pylonProgressText } from '../head/pylonProgressText.ts';
import type { PylonHead } from '../head/usePylonHead.ts';
import type { WipeState } from './flagSequence.ts';
import { PylonTakeover } from './PylonTakeover.tsx';
import { pylonWipeInfo } from './wipeInfo.ts';

interface Props {
  wipe: WipeState | null;
  head: PylonHead;
  session: SessionPayload;
  settings: OvalPylon;
}

/** A moment of the race over the rows: the flag, what it means, and who has won. */
export function PylonFlagWipe({ wipe, head: { model, leader }, session, settings }: Props) {
  // These hooks stand above the early return, since React needs the same hooks in each render.
  const t = useTranslate();
  const surnameOf = useNameIn('surname');
  const artOf = useNumberArt({ withBuiltIn: true });
  if (!wipe) return null;
  // The flag may be out before the leader has reached it.
  const winner = wipe.kind === 'stage' ? stageWinner(session, wipe.n) : leader && isHome(leader) && leader;
  const info = pylonWipeInfo(t, wipe, {
    labels: pylonProgressText(t, settings.labels),
    leaderLap: model.leaderLap,
    lapsTotal: model.lapsTotalLive,
    winner: winner
      ? {
          num: winner.carNumber,
          name: surnameOf(winner.driverName).toUpperCase(),
          artUrls: artOf(winner),
        }
      : null,
    isRace: !isNonRace(session.sessionKind),
  });
  return (
    <PylonTakeover
      state={wipe}
      variant={settings.takeoverStyle}
      stripText={null}
      info={info}
      cloth={{ speed: settings.flagAnimationSec }}
    />
  );
}

/**
 * A wipe without a number counts as stage 1. Undefined when the stage has no results yet, and the
 * info then gets no winner.
 */
function stageWinner({ stageResults }: SessionPayload, stage = 1) {
  const top = stageResults?.find((result) => result.stage === stage)?.top ?? [];
  // Position 1 wins wherever it stands in the list; the first entry only steps in when no one has
  // that position.
  const first = top.find(({ position }) => position === 1) ?? top[0];
  // Results call it `name`, the leader `driverName`; with the latter set, both kinds of winner
  // read alike.
  return first && { ...first, driverName: first.name };
}
