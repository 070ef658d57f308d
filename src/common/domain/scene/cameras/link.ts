import { field, filledText, oneOf, optional, record, required, text, type ValueOf } from '../section.ts';
import { isStreamId } from './cameraIds.ts';

const localCamera = record({
  deviceId: required(filledText(512)),
  label: text(256),
  /** Where it is plugged in: linked machines have one configuration. Absent for the one that reads the simulator. */
  machine: optional(filledText(64)),
});

/** One person's camera: a stream of the relay, a USB camera of this machine, or both. Without either it is no link. */
export const camLink = record(
  {
    /** "" while only a USB camera is set. */
    streamId: field('', (value) => (isStreamId(value) ? value : undefined)),
    /** Query text for the relay's view page. */
    params: optional(filledText(200)),
    /** The USB camera is shown instead of the stream. */
    source: optional(oneOf(['local'])),
    local: optional(localCamera),
  },
  (link) => {
    if (link.local) return link;
    const { source: _, ...stream } = link;
    return stream.streamId ? stream : undefined;
  },
);
export type CamLink = ValueOf<typeof camLink>;

/** Whether a USB camera is plugged in there. Those that name no machine are with the one that reads the simulator. */
export function isCameraOn(
  { machine, isReceiver = false }: { machine?: string; isReceiver?: boolean },
  camera: { machine?: string },
): boolean {
  if (camera.machine === undefined) return !isReceiver;
  return machine === undefined || camera.machine === machine;
}
