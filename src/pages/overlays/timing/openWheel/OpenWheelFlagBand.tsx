/*
 * Picks the band above the rows from the kind of state: green flag, safety car about to leave, or
 * safety car out.
 */
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { isCautionTallyPartial } from '#common/race/raceStates.ts';
import { restartLabelKey } from '../../../logic/grid/restartLabelKey.ts';
import { OpenWheelBand } from '../tower/OpenWheelBand.tsx';
import type { OpenWheelState } from './openWheelState.ts';

interface Props {
  state: OpenWheelState['kind'];
  session: Pick<SessionPayload, 'paceMode' | 'raceStats' | 'resultsOfficial'>;
  cautionCount: number;
  t: Translate;
}

/** The safety car and the green flag, above the rows; nothing in other states. */
export function OpenWheelFlagBand({ state, session, cautionCount, t }: Props) {
  if (state === 'green-flag') return <OpenWheelBand state={state} title={t('overlay.openWheel.greenFlag')} />;
  if (state === 'safety-car-ending') {
    // Not every pace mode has a label for the restart; without one, the line under the title names
    // this lap alone.
    const fileKey = restartLabelKey(session.paceMode);
    return (
      <OpenWheelBand
        state={state}
        title={t('overlay.flags.safetyCar')}
        after={t('overlay.openWheel.ending')}
        sub={[t('overlay.openWheel.thisLap'), ...(fileKey ? [t(fileKey)] : [])]}
      />
    );
  }
  if (state !== 'safety-car') return null;
  // A partial tally would show too low a number, so the count is left out then, as it is at 0.
  // Otherwise a count of 2 follows the word for caution.
  const isCounted = cautionCount > 0 && !isCautionTallyPartial(session);
  return (
    <OpenWheelBand
      state={state}
      title={t('overlay.flags.safetyCar')}
      sub={isCounted ? [`${t('overlay.flags.caution')} ${cautionCount}`] : []}
    />
  );
}
