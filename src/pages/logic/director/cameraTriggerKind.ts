import type { SimFlag } from '#common/domain/enums.ts';

export interface CameraMoment {
  /** What the automatic director has seen. */
  readonly trigger: string | null;
  readonly startLight: boolean;
  /** Of the car on camera. */
  readonly onPitRoad: boolean;
  readonly flag: SimFlag;
  readonly finalLap: boolean;
}

/** Why the camera moves, in the words of the director's displays. */
export function cameraTriggerKind({ trigger, startLight, onPitRoad, flag, finalLap }: CameraMoment) {
  if (trigger === 'incident' || trigger === 'radio') return trigger;
  if (finalLap || flag === 'white') return 'finalLap';
  if (flag === 'caution') return 'caution';
  if (startLight) return 'start';
  if (onPitRoad) return 'pit';
  if (trigger === 'fastestLap') return trigger;
  if (trigger === 'battle' || trigger === 'overtake') return 'battle';
  return trigger === 'lead' ? 'leader' : 'default';
}
