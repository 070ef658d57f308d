/*
 * Shows the state of the pit cycle and offers the keys that fire or cancel the display of those
 * who stayed out. The full status and the compact buttons share one hook, which reads the cycle
 * from the live session and the overlay's switch from the scene. Pressing a key only sends a
 * command to the hub; the components keep no state of their own and change when the session or the
 * scene does.
 */
import type { PitCycleView } from '#common/domain/live/raceRecords.ts';
import { isOverlayOn } from '#common/domain/scene/features.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import './raceCardTexts.ts';

/** How far the pit cycle is, and the keys that show who stayed out. */
export function PitCycleStatus() {
  const t = useTranslate();
  const { cycle, isOnAir, fire, cancel } = usePitCycleKeys();
  return (
    <>
      <p className="form-note">{cycleText(t, cycle)}</p>
      <div className="form-keys">
        <Button disabled={!cycle || !isOnAir} title={fireTip(t, cycle, isOnAir)} onClick={fire}>
          {t('control.ovalRace.cycle.fire')}
        </Button>
        <Button disabled={!cycle} title={t('control.ovalRace.cycle.cancelTitle')} onClick={cancel}>
          {t('control.ovalRace.cycle.cancel')}
        </Button>
      </div>
      {!isOnAir && <p className="form-note">{t('control.ovf.so.fire.offAir')}</p>}
    </>
  );
}

/** The same keys beside the quick cue. */
export function StayedOutQuickButtons() {
  const t = useTranslate();
  const { cycle, isOnAir, fire, cancel } = usePitCycleKeys();
  // Cancelling needs only a cycle, so it stays possible while the overlay is off; firing needs
  // both.
  return (
    <>
      <Button
        size="s"
        aria-label={t('control.ovalRace.cycle.fire')}
        disabled={!cycle || !isOnAir}
        title={fireTip(t, cycle, isOnAir)}
        onClick={fire}
      >
        {t('control.qcs.soFire.label')}
      </Button>
      <Button
        size="s"
        kind="quiet"
        disabled={!cycle}
        title={t('control.ovalRace.cycle.cancelTitle')}
        onClick={cancel}
      >
        {t('control.ovalRace.cycle.cancel')}
      </Button>
    </>
  );
}

function usePitCycleKeys() {
  // A session without a cycle gives null, which disables both keys.
  const cycle = useTopic('session', (session) => session.pitCycle) ?? null;
  const isOnAir = useSceneValue((config) => isOverlayOn(config, 'stayed-out'));
  // Returns a click handler for the command rather than sending it at once. The handler does not
  // wait for the result.
  const send = (command: 'fireStayedOut' | 'cancelStayedOut') => () =>
    void getOverlayHubClient().strategyCommand(command);
  return { cycle, isOnAir, fire: send('fireStayedOut'), cancel: send('cancelStayedOut') };
}

function fireTip(t: Translate, cycle: PitCycleView | null, isOnAir: boolean): string {
  // A missing cycle is named first, even if the overlay is off too.
  if (!cycle) return t('control.ovalRace.cycle.none');
  return t(isOnAir ? 'control.ovalRace.cycle.fireTitle' : 'control.ovf.so.fire.offAir');
}

function cycleText(t: Translate, cycle: PitCycleView | null): string {
  if (!cycle) return t('control.ovalRace.cycle.none');
  const { state, stopped, eligible, stayedOut, thresholdPct } = cycle;
  // With 5 stopped of 20 eligible and a threshold of 60, the text gets n = 5, m = 20 and p = 60.
  if (state === 'open')
    return t('control.ovalRace.cycle.open', { n: stopped.length, m: eligible.length, p: thresholdPct });
  // Every state other than `open` ends here and counts those who stayed out.
  return t('control.ovalRace.cycle.closed', { n: stayedOut.length });
}
