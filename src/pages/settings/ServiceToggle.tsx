import type { BridgeSwitch } from '../core/bridge/useBridgeSwitch.ts';
import { useTranslate } from '../core/texts/useTranslate.ts';
import { Message } from '../core/ui/Message.tsx';
import { Toggle } from '../core/ui/Toggle.tsx';
import './settingsTexts.ts';

/** A switch that the service keeps, with a word when it didn't. */
export function ServiceToggle({ label, state }: { label: string; state: BridgeSwitch }) {
  const t = useTranslate();
  return (
    <>
      <Toggle label={label} on={state.on} onChange={state.set} />
      {state.hasFailed && <Message>{t('control.settings.notStored')}</Message>}
    </>
  );
}
