/*
 * Draws a tile for each camera shot and lets the operator choose the driver who is to get one. The
 * chosen driver, the shots and the steps to take or close them all live in the identify object of
 * the caller. A press on a tile only reports the device through onPick; the caller decides whether
 * it is assigned.
 */
import type { DriverCams } from '#common/domain/scene/cameras/driverCams.ts';
import { localCamStatusText } from '../../core/cameras/localCams.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Message } from '../../core/ui/Message.tsx';
import { Select } from '../../core/ui/Select.tsx';
import { type DriverCamRosterRow, driverUsingDevice, type RigCamera } from './assignCameras.ts';
import { rigLabel } from './rigLabel.ts';
import type { useCamIdentify } from './useCamIdentify.ts';

interface Props {
  /**
   * Must come from the same hook call that the caller uses to assign, or the driver chosen here
   * would not be the one it reads.
   */
  identify: ReturnType<typeof useCamIdentify>;
  rigs: readonly DriverCamRosterRow[];
  cams: DriverCams;
  onPick: (device: RigCamera) => void;
}

/** What each USB camera sees now; a press gives it to the chosen driver. */
export function IdentifyPanel({ identify, rigs, cams, onPick }: Props) {
  const t = useTranslate();
  // A rig of null means that no driver is chosen. The select works with strings, so its first
  // option is turned back into null and the others into a number.
  const { rig, setRig, shots, isTaking, take, close } = identify;
  return (
    <section className="rigcams-identify" aria-label={t('control.rigcams.identify')}>
      <div className="rigcams-tools">
        <Select
          label={t('control.rigcams.identify.rig')}
          value={String(rig ?? '')}
          options={[
            { value: '', label: t('control.rigcams.identify.choose') },
            ...rigs.map((row) => ({ value: String(row.custId), label: rigLabel(row) })),
          ]}
          onChange={(id) => setRig(id === '' ? null : Number(id))}
        />
        <Button icon="refresh" disabled={isTaking} onClick={() => void take()}>
          {t(isTaking ? 'control.rigcams.identify.taking' : 'control.rigcams.identify.refresh')}
        </Button>
        <Button onClick={close}>{t('control.rigcams.identify.done')}</Button>
      </div>
      <p className="set-note">{t('control.rigcams.identify.how')}</p>
      {shots?.length === 0 && !isTaking && <Message>{t('control.rigcams.identify.none')}</Message>}
      <div className="rigcams-tiles">
        {shots?.map(({ deviceId, label, image, reason = 'busy' }) => {
          // Counts only a driver whose source is this device now; one who merely remembers it
          // leaves the tile unmarked.
          const user = driverUsingDevice(cams, deviceId);
          // A user who is not among the rows is called by id, such as "#42". With no user the name
          // is not shown at all.
          const name = rigs.find(({ custId }) => custId === user)?.name ?? `#${user}`;
          return (
            <button
              key={deviceId}
              type="button"
              className={`rigcams-tile ${user !== null && user === rig ? 'is-mine' : ''}`}
              data-device-label={label}
              onClick={() => onPick({ deviceId, label })}
            >
              {image ? (
                <img src={image} alt="" />
              ) : (
                <i>
                  {t(`control.rigcams.state.${localCamStatusText({ state: 'offline', reason })}`, { label })}
                </i>
              )}
              <b>{label || t('control.rigcams.unnamed')}</b>
              {user !== null && <span>{t('control.rigcams.identify.mappedTo', { name })}</span>}
            </button>
          );
        })}
      </div>
    </section>
  );
}
