/*
 * Shows a toggle for a setting that is stored behind the bridge. A change appears at once, then
 * gives way to the state that the bridge answers, or to the earlier one if the call is rejected.
 * The toggle is disabled until a state is there and while a change is under way.
 */
import { useState } from 'react';
import type { CarComposite } from '#common/domain/bridge/liveries.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { useBridgeStatus } from '../../core/bridge/useBridgeStatus.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Line } from '../../core/ui/Line.tsx';
import { Message } from '../../core/ui/Message.tsx';
import { Toggle } from '../../core/ui/Toggle.tsx';
import './outputTexts.ts';
import './outputs.css';

/** Whether cars are drawn with their sponsors and numbers on the paint. */
export function CarCompositeSetting() {
  const t = useTranslate();
  const { getCarComposite, setCarComposite } = getBridge();
  const [state, setState] = useBridgeStatus<CarComposite>(getCarComposite);
  const [isBusy, setBusy] = useState(false);
  const [hasFailed, setFailed] = useState(false);
  const change = async (setting: boolean) => {
    if (!state || !setCarComposite) return;
    setState({ ...state, setting });
    setBusy(true);
    setFailed(false);
    // The closure's state is still the one from before the click, so a rejection puts that back.
    await setCarComposite(setting).then(setState, () => {
      setState(state);
      setFailed(true);
    });
    setBusy(false);
  };
  // Comes after the hooks, which React needs to run in the same order on each render.
  if (!getCarComposite) return null;
  return (
    <Line
      size="l"
      label={t('control.settings.carComposite.label')}
      hint={t('control.settings.carComposite.hint')}
    >
      <Toggle on={state?.setting === true} disabled={!state || isBusy} onChange={change} />
      {hasFailed && <Message>{t('control.settings.carComposite.notStored')}</Message>}
      {state && state.override !== null && state.override !== undefined && (
        <Message>{t('control.settings.carComposite.override')}</Message>
      )}
      {state?.receiver && <p className="out-note">{t('control.settings.carComposite.receiver')}</p>}
    </Line>
  );
}
