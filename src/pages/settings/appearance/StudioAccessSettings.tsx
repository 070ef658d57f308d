/*
 * Shows one switch per name in SWITCHES and, below them, notes on why a change failed or is not
 * possible here. The state is read through the bridge and follows its onChanged. A press sends a
 * patch through change, and the answer becomes the new state, so a switch shows what the bridge
 * reported and not what was pressed.
 */
import { useState } from 'react';
import type { StudioAccess } from '#common/domain/bridge/windows.ts';
import { bridgeNamed } from '../../core/bridge/getBridge.ts';
import { useBridgeStatus } from '../../core/bridge/useBridgeStatus.ts';
import { roleLabel } from '../../core/texts/roles/roleLabel.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Line } from '../../core/ui/Line.tsx';
import { Message } from '../../core/ui/Message.tsx';
import { NestedSection } from '../../core/ui/NestedSection.tsx';
import { Toggle } from '../../core/ui/Toggle.tsx';
import './appearanceTexts.ts';
import './appearance.css';

/**
 * Each name is at once a field of StudioAccess, the key of the patch and a part of the text keys,
 * so a further one needs a label and a hint text too.
 */
const SWITCHES = ['operatorMode', 'brandControls'] as const;

/** What may be changed about looks and graphics on this machine. */
export function StudioAccessSettings() {
  const t = useTranslate();
  const bridge = bridgeNamed('qorStudioAccess');
  const [access, setAccess] = useBridgeStatus<StudioAccess>(bridge.get, bridge.onChanged);
  const [isBusy, setBusy] = useState(false);
  const [hasFailed, setFailed] = useState(false);
  // Both switches are locked while one change runs, so a second patch cannot overtake the first.
  const change = async (part: Partial<Pick<StudioAccess, (typeof SWITCHES)[number]>>) => {
    if (!bridge.set) return;
    setBusy(true);
    setFailed(false);
    // The rejection is handled in the same then, so the lines after it still run: access keeps its
    // last value, the failure shows and the switches open again.
    await bridge.set(part).then(setAccess, () => setFailed(true));
    setBusy(false);
  };
  return (
    <NestedSection
      title={t('control.studioAccess.settings.title')}
      hint={t('control.studioAccess.settings.hint')}
    >
      {SWITCHES.map((name) => (
        <Line
          size="l"
          key={name}
          label={t(`control.studioAccess.settings.${name}.label`)}
          hint={t(`control.studioAccess.settings.${name}.hint`)}
        >
          <Toggle
            on={access?.[name] === true}
            disabled={isBusy || !bridge.set}
            onChange={(on) => void change({ [name]: on })}
          />
        </Line>
      ))}
      {hasFailed && <Message>{t('control.studioAccess.settings.failed')}</Message>}
      {access?.reason === 'role' && (
        <p className="app-note">
          {t('control.studioAccess.settings.roleNote', { role: roleLabel(t, access.role) })}
        </p>
      )}
      {access?.reason === 'roleUnknown' && (
        <p className="app-note">{t('control.studioAccess.settings.roleUnknownNote')}</p>
      )}
      {!bridge.set && <p className="app-note">{t('control.studioAccess.settings.unavailable')}</p>}
    </NestedSection>
  );
}
