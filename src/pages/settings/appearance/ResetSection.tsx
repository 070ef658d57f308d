/*
 * Puts backup, diagnostics, the developer switch and the two ways back to the start on one page.
 * The work is done by `useMaintenance`, whose single `message` is shown at the foot and whose
 * `isClearing` locks the buttons for backup, diagnostics, reset and wipe together. Controls are
 * left out where the bridge lacks the method they hang on. A reset has to be confirmed in a
 * dialog, a wipe by typing a word.
 */
import { useState } from 'react';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { useBridgeSwitch } from '../../core/bridge/useBridgeSwitch.ts';
import { useDataLink } from '../../core/bridge/useDataLink.ts';
import { lazyPage } from '../../core/page/lazyPage.ts';
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { ConfirmDialog } from '../../core/ui/Dialog.tsx';
import { Line } from '../../core/ui/Line.tsx';
import { Message } from '../../core/ui/Message.tsx';
import { NestedSection } from '../../core/ui/NestedSection.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import { Toggle } from '../../core/ui/Toggle.tsx';
import { CarCompositeSetting } from '../outputs/CarCompositeSetting.tsx';
import { LiveryStatusSetting } from '../outputs/LiveryStatusSetting.tsx';
import { settingsPieces } from '../pieces.ts';
import { ServiceToggle } from '../ServiceToggle.tsx';
import { isWipeWord } from './isWipeWord.ts';
import { useMaintenance } from './useMaintenance.ts';
import './appearanceTexts.ts';
import './appearance.css';

/** Copies of the settings, help for who looks for a fault, and ways back to the start. */
export function ResetSection() {
  const t = useTranslate();
  const { setters } = useSceneControls();
  const isDeveloper = useSceneValue((config) => config.devAdjustments);
  const bridge = getBridge();
  // Its presence counts, not whether consent is given: it can open the diagnostics group by
  // itself, and `ServiceToggle` gets it whole.
  const telemetry = useBridgeSwitch(bridge.getTelemetryConsent, bridge.setTelemetryConsent);
  const { message, isClearing, exportBackup, saveDiagnostics, reset, wipe } = useMaintenance();
  // Guards the reset: its button only opens the dialog, and the reset starts from there.
  const [isAsking, setAsking] = useState(false);
  // Guards the wipe: its button stays locked until `isWipeWord` accepts this text.
  const [typed, setTyped] = useState('');
  // Used just for a note that names the sender; a link does not lock the buttons below.
  const link = useDataLink();
  const ConfigFile = lazyPage(settingsPieces.configFile);
  // One element used in both lines of the last group, so that a copy can be saved right before
  // either step. Without `exportConfig` it is undefined, which React draws as nothing.
  const backupKey = bridge.exportConfig && (
    <Button icon="download" disabled={isClearing} onClick={exportBackup}>
      {t('control.settings.reset.exportBackup')}
    </Button>
  );
  // Two conditions reach further than they seem. The livery and car composite settings have none
  // of their own here, so they show only if the bridge can save diagnostics or has the telemetry
  // switch. The whole last group, with the wipe in it, hangs on `resetToFactory`.
  return (
    <div className="set-section">
      <NestedSection title={t('control.settings.group.backup')} defaultOpen>
        <ConfigFile />
      </NestedSection>
      {(bridge.saveDiagnostics || telemetry) && (
        <NestedSection title={t('control.settings.group.diagnostics')}>
          {bridge.saveDiagnostics && (
            <Line
              size="l"
              label={t('control.settings.reset.diag.label')}
              hint={t('control.settings.reset.diag.hint')}
            >
              <Button icon="stethoscope" disabled={isClearing} onClick={saveDiagnostics}>
                {t('control.settings.reset.diag.save')}
              </Button>
            </Line>
          )}
          <LiveryStatusSetting />
          <CarCompositeSetting />
          {telemetry && (
            <Line
              size="l"
              label={t('control.telemetry.settingLabel')}
              hint={t('control.telemetry.settingHint')}
            >
              <ServiceToggle label={t('control.telemetry.settingLabel')} state={telemetry} />
            </Line>
          )}
        </NestedSection>
      )}
      <NestedSection title={t('control.settings.group.advanced')}>
        <Line
          size="l"
          label={t('control.settings.developer.label')}
          hint={t('control.settings.developer.hint')}
        >
          <Toggle on={isDeveloper} onChange={setters.setDevAdjustments} />
        </Line>
        <p className="app-note">{withBold(t('control.settings.developer.note'))}</p>
      </NestedSection>
      {bridge.resetToFactory && (
        <NestedSection title={t('control.settings.group.danger')}>
          {link && (
            <p className="set-note">{t('control.settings.reset.linked', { name: link.senderName })}</p>
          )}
          <Line
            size="l"
            label={t('control.settings.reset.factory.label')}
            hint={t('control.settings.reset.factory.hint')}
          >
            {backupKey}
            <Button kind="warn" disabled={isClearing} onClick={() => setAsking(true)}>
              {t('control.settings.reset.factory.reset')}
            </Button>
          </Line>
          <Line
            size="l"
            label={t('control.settings.reset.wipe.label')}
            hint={t('control.settings.reset.wipe.hint')}
          >
            {backupKey}
            <TextField
              label={t('control.settings.reset.wipe.typeWipeAria')}
              placeholder={t('control.settings.reset.wipe.typeWipePlaceholder')}
              value={typed}
              disabled={isClearing}
              onChange={setTyped}
            />
            <Button kind="warn" disabled={isClearing || !isWipeWord(typed)} onClick={wipe}>
              {t('control.settings.reset.wipe.wipeEverything')}
            </Button>
            {isClearing && <p role="status">{t('control.settings.reset.wipe.clearing')}</p>}
          </Line>
        </NestedSection>
      )}
      {message?.ok && (
        <p className="set-note ok" role="status">
          {message.text}
        </p>
      )}
      {message && !message.ok && <Message>{message.text}</Message>}
      {isAsking && (
        <ConfirmDialog
          title={t('control.settings.reset.confirm.factory')}
          text={t('control.settings.reset.factory.hint')}
          confirmWords={t('control.settings.reset.factory.reset')}
          onCancel={() => setAsking(false)}
          onConfirm={() => {
            // Closed before the reset starts, so it cannot be confirmed a second time while the
            // first is running.
            setAsking(false);
            void reset();
          }}
        />
      )}
    </div>
  );
}

/** Writes what stands between two pairs of asterisks bold. */
function withBold(text: string) {
  // Splitting puts the bold parts at the odd places: 'Use **this** now' gives 'Use ', 'this' and '
  // now', and number 1 becomes bold. This also holds for a text that begins with asterisks, since
  // its first part is then empty. The bold words serve as React keys, so two bold parts of one
  // text must differ.
  return text.split('**').map((part, index) => (index % 2 === 1 ? <b key={part}>{part}</b> : part));
}
