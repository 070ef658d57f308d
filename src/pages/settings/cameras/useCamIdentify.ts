import { useRef, useState } from 'react';
import type { LocalCamSnapshots } from '#common/domain/bridge/video.ts';
import type { DriverCams } from '#common/domain/scene/cameras/driverCams.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import {
  asLocalCamera,
  type CamPatch,
  type DriverCamRosterRow,
  nextDriverForCamera,
  type RigCamera,
  releaseDeviceElsewhere,
  withCamPatch,
} from './assignCameras.ts';

export type Shot = LocalCamSnapshots['shots'][number];

interface Options {
  readonly rigs: readonly DriverCamRosterRow[];
  readonly cams: DriverCams;
  /** Where the cameras are plugged in. */
  readonly machine: string | undefined;
  readonly setCams: (patch: CamPatch) => void;
  /** Pictures are on their way: what was said of the ones before no longer holds. */
  readonly onBegin: () => void;
  /** Hears why there are no pictures. */
  readonly onFailed: (state: string | null) => void;
  readonly onTaken: () => void;
}

/** Tells by pictures which USB camera is which: the operator presses one, and the chosen driver has it. */
export function useCamIdentify({ rigs, cams, machine, setCams, onBegin, onFailed, onTaken }: Options) {
  const [isOpen, setOpen] = useState(false);
  const [chosen, setRig] = useState<number | null>(null);
  /** Who has left the list meanwhile gets no camera. */
  const rig = rigs.some(({ custId }) => custId === chosen) ? chosen : null;
  /** Null as long as nobody knows which cameras there are. */
  const [shots, setShots] = useState<readonly Shot[] | null>(null);
  const [isTaking, setTaking] = useState(false);
  const isRunning = useRef(false);

  async function take(): Promise<void> {
    const { localCamSnapshots } = getBridge();
    if (!localCamSnapshots || isRunning.current) return;
    isRunning.current = true;
    setTaking(true);
    onBegin();
    const answer = await localCamSnapshots().catch(() => null);
    setShots(answer?.state === 'ok' ? answer.shots : null);
    if (answer?.state !== 'ok') onFailed(answer?.state ?? null);
    onTaken();
    isRunning.current = false;
    setTaking(false);
  }
  return {
    isOpen,
    rig,
    setRig,
    shots,
    isTaking,
    take,
    close: () => setOpen(false),
    /** Without a driver the next one who needs a camera is chosen. */
    open(custId: number | null = rig) {
      setRig(custId ?? nextDriverForCamera(rigs, cams));
      setOpen(true);
      void take();
    },
    /** Gives the camera to the chosen driver, and goes on to the next. */
    assign(custId: number, device: RigCamera) {
      const patch = {
        ...releaseDeviceElsewhere(cams, device.deviceId, custId),
        [custId]: asLocalCamera(cams[custId], { ...device, ...(machine && { machine }) }),
      };
      setCams(patch);
      setRig(nextDriverForCamera(rigs, withCamPatch(cams, patch), custId));
    },
  };
}
