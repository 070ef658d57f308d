/*
 * Brings together the drivers, their camera records and the state of the USB cameras, and turns
 * the operator's choices into patches of the scene. Cars, roster and records become rows; each row
 * then gets its link, its device and a status word for the table. A choice in the table either
 * patches the record directly or opens the identify panel, where a pressed tile assigns the
 * camera. One note line serves all these steps, so a later message replaces the earlier one.
 */
import { useEffect, useMemo, useState } from 'react';
import type { StandingsPayload } from '#common/domain/live/payloads.ts';
import type { DriverCams } from '#common/domain/scene/cameras/driverCams.ts';
import type { LOCAL_CAMERA_QUALITY } from '#common/domain/scene/scalars.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import {
  isCamConnected,
  localCamOffReason,
  localCamServiceOff,
  localCamStatusText,
  localCamWord,
  useLocalCamDevices,
  useLocalCamStatus,
} from '../../core/cameras/localCams.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { reportPageError } from '../../core/page/reportPageError.ts';
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Disclosure } from '../../core/ui/Disclosure.tsx';
import { Message } from '../../core/ui/Message.tsx';
import { Select } from '../../core/ui/Select.tsx';
import { useQuestion } from '../championship/useQuestion.tsx';
import { rosterRows, useRosterCsv } from '../roster/rosterCsv.ts';
import { StepNoteLine } from '../roster/StepNoteLine.tsx';
import type { StepNote } from '../roster/useSteps.ts';
import {
  backToLocalCamera,
  driverCamRoster,
  keepLocalDevice,
  sharedDeviceDriver,
  streamOnly,
} from './assignCameras.ts';
import { IdentifyPanel } from './IdentifyPanel.tsx';
import { type Rig, RigTable } from './RigTable.tsx';
import { useCamIdentify } from './useCamIdentify.ts';
import './cameraTexts.ts';
import './cameras.css';

/**
 * Keeps only what the roster needs from the standings, so that changes in other fields do not
 * count.
 */
const carsOf = ({ cars }: StandingsPayload) =>
  cars.map(({ custId, driverName, carNumber }) => ({ custId, driverName, carNumber }));
/**
 * Compares by content because carsOf builds a new array each time, which would never be the same
 * by identity. The order of the cars counts as well.
 */
const isSame = (a: unknown, b: unknown) => JSON.stringify(a) === JSON.stringify(b);

const qualities = ['economy', 'standard', 'high'] as const satisfies (keyof typeof LOCAL_CAMERA_QUALITY)[];
/**
 * The status words worth a report. Others, such as "busy" or "stalled", are shown in the table but
 * not reported.
 */
const faults: ReadonlySet<string> = new Set(['missing', 'inUse', 'denied']);
const helpKeys = ['obs', 'shutdown', 'cables', 'usb', 'quality', 'privacy', 'roster'] as const;

/** Which camera shows which driver: a stream, or a USB camera of this machine. */
export function RigCamerasSection() {
  const t = useTranslate();
  const bridge = getBridge();
  // The bridge has this method only where USB cameras can be served; without it the tools are
  // hidden and streams can still be managed.
  const hasUsb = bridge.localCamStatus !== undefined;
  const cars = useTopic('standings', carsOf, isSame);
  const csv = useRosterCsv();
  const cams = useSceneValue((config) => config.driverCams) ?? noCams;
  const quality = useSceneValue((config) => config.localCamCapture);
  const { setters } = useSceneControls();
  const [note, setNote] = useState<StepNote | null>(null);
  const [isRestarting, setRestarting] = useState(false);
  const [ask, question] = useQuestion();
  const { status, setStatus } = useLocalCamStatus(hasUsb);
  const { devices, refresh } = useLocalCamDevices(hasUsb);
  const [showsHelp, setShowsHelp] = useState(false);

  const rows = useMemo(() => driverCamRoster(cars ?? [], rosterRows(csv), cams), [cars, csv, cams]);
  // A reason from the service goes before one from the device list. Null means that the cameras
  // are on.
  const offReason = localCamServiceOff(status) ?? localCamOffReason(devices?.state);
  const isOff = offReason !== null;
  const warn = (text: string) => setNote({ ok: false, text });
  const unnamed = (label: string) => label || t('control.rigcams.unnamed');
  // Falls back to the id, as a driver named in the records need not have a row.
  const nameOf = (custId: number) => rows.find((row) => row.custId === custId)?.name ?? `#${custId}`;
  const identify = useCamIdentify({
    ...{ rigs: rows, cams, machine: status?.machine, setCams: setters.setDriverCams, onTaken: refresh },
    onBegin: () => setNote(null),
    onFailed(state) {
      // Why all are off stands above.
      if (!localCamOffReason(state)) warn(t('control.rigcams.unavailable'));
    },
  });

  const hasFault =
    status?.diagnostics.cameras.some((camera) => faults.has(localCamStatusText(camera))) ?? false;
  // Depends on the flag and not on the status, so a lasting fault is reported once. A second
  // camera that fails meanwhile adds no report; a new one follows only after all faults have gone.
  useEffect(() => {
    if (hasFault) reportPageError({ message: 'local_cam_failed', source: 'rig-cameras' });
  }, [hasFault]);

  const rigs = rows.map((row): Rig => {
    const link = cams[row.custId];
    // A remembered device does not count as in use. A record with stream "rig1" and a local device
    // but no local source gives undefined here, and the table shows the driver as on the stream.
    const device = link?.source === 'local' ? link.local : undefined;
    const connected = isCamConnected(devices, device);
    const word = device && localCamWord(status, row.custId, device, { off: isOff, connected });
    return { ...row, link, device, word };
  });
  // Going to the stream keeps the USB device in the record, so that the way back needs no new
  // choice. Going to USB takes the remembered device if no other driver uses it; otherwise the
  // panel opens for this driver. Say driver 2 remembers device "a" and driver 1 uses it: other is
  // 1, so nothing is patched and the note names driver 1.
  const chooseSource = ({ custId, link }: Rig, source: 'vdo' | 'local') => {
    if (source === 'vdo') {
      // Without a record the driver is on the stream side already, and there is nothing to write.
      if (link) setters.setDriverCams({ [custId]: keepLocalDevice(link) });
      return;
    }
    const back = backToLocalCamera(link);
    const other = sharedDeviceDriver(cams, custId);
    if (back && other === null) {
      setters.setDriverCams({ [custId]: back });
      return;
    }
    // Opened before the warning, because onBegin clears the note and could take the warning with
    // it.
    identify.open(custId);
    if (other !== null) {
      const label = unnamed(link?.local?.label ?? '');
      warn(t('control.rigcams.identify.taken', { label, name: nameOf(other) }));
    }
  };
  const restart = async () => {
    setRestarting(true);
    // A rejected restart gives null and a bridge without the method gives undefined; both lead to
    // the warning, and the button is released either way.
    const answer = await bridge.localCamRestart?.().catch(() => null);
    if (answer) setStatus(answer);
    else warn(t('control.rigcams.unavailable'));
    setRestarting(false);
  };

  return (
    <div className="set-section set-section--wide rigcams">
      <p className="set-note">{t('control.rigcams.intro')}</p>
      {!hasUsb && <p className="set-note">{t('control.rigcams.noUsb')}</p>}
      {isOff && (
        <p className="rigcams-lan">
          <Message>{t(`control.rigcams.off.${offReason}`)}</Message>
        </p>
      )}
      {status?.restartHint === 'restartQor' && <Message>{t('control.rigcams.restartQor')}</Message>}
      {hasUsb && (
        <div className="rigcams-tools">
          {rows.length > 0 && (
            <Button
              kind="primary"
              icon="camera"
              disabled={isOff || identify.isTaking}
              onClick={() => identify.open()}
            >
              {t('control.rigcams.identify')}
            </Button>
          )}
          <Button icon="refresh" disabled={isOff || isRestarting} onClick={() => void restart()}>
            {t(isRestarting ? 'control.rigcams.restarting' : 'control.rigcams.restart')}
          </Button>
          <Select
            label={t('control.rigcams.quality')}
            value={quality}
            options={qualities.map((value) => ({ value, label: t(`control.rigcams.preset.${value}`) }))}
            onChange={(preset) => {
              const label = t(`control.rigcams.preset.${preset}`);
              // The new quality is stored only after a yes. Until then the select keeps showing
              // the value of the scene.
              ask({
                title: t('control.rigcams.quality.confirm', { preset: label }),
                words: t('control.rigcams.quality.go'),
                onYes: () => setters.setLocalCamCapture(preset),
              });
            }}
          />
        </div>
      )}
      <StepNoteLine note={note} />
      {identify.isOpen && (
        <IdentifyPanel
          identify={identify}
          rigs={rows}
          cams={cams}
          onPick={(device) => {
            const { rig } = identify;
            // A camera pressed before a driver is chosen is not assigned to anybody.
            if (rig === null) return warn(t('control.rigcams.identify.pickFirst'));
            identify.assign(rig, device);
            const label = unnamed(device.label);
            setNote({ ok: true, text: t('control.rigcams.identify.mapped', { name: nameOf(rig), label }) });
          }}
        />
      )}
      <RigTable
        rigs={rigs}
        hasUsb={hasUsb}
        canChange={!isOff && !identify.isTaking}
        onSource={chooseSource}
        onChange={({ custId }) => identify.open(custId)}
        onRemove={({ custId, link }) => setters.setDriverCams({ [custId]: streamOnly(link) })}
      />
      <Disclosure title={t('control.rigcams.help.head')} open={showsHelp} onToggle={setShowsHelp}>
        <ul className="rigcams-help">
          {helpKeys.map((key) => (
            <li key={key}>{t(`control.rigcams.help.${key}`)}</li>
          ))}
        </ul>
      </Disclosure>
      {question}
    </div>
  );
}

/**
 * One shared object instead of a new one per render; otherwise the memo of the rows would be
 * worked out again each time while the scene has no records.
 */
const noCams: DriverCams = {};
