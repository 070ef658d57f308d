// What control windows do by themselves and with the replay, for all windows to see, on whichever machines.
import type { Fields } from '../../lib/isRecord.ts';

/** Each is kept by the control window that acts for the show. The service passes them on as they are. */
export const deskParts = ['raceControl', 'autoDirector'] as const;
export type DeskPart = (typeof deskParts)[number];

/** Somebody shows the replay for more than a look. Whoever else moves it ends that. */
export interface ReplayUse {
  /** The same clip may be made twice. */
  readonly id: string;
  /** Of the page that plays it. */
  readonly by: string;
  /** "clip": it is recorded, and none of the show. */
  readonly for: 'clip' | 'queue';
  /** The clip's name, or the id of the entry in the queue. */
  readonly what: string;
}

export interface DeskRequest {
  readonly id: string;
  readonly part: DeskPart;
  readonly request: Fields;
}

export interface DeskState {
  /** Some control window acts: without one nobody keeps to what stands in `parts`. */
  readonly acts: boolean;
  readonly parts: { readonly [P in DeskPart]?: Fields };
  /** What other windows want of the acting one, the newest last. */
  readonly requests: readonly DeskRequest[];
  readonly replayUse: ReplayUse | null;
  /**
   * Another league may be about to come up: what is typed in any window is stored before. `at`: when that was asked, wall
   * clock of the service; `isStored`: some has been; `isLeaving`: the other league follows for certain.
   */
  readonly storing?: {
    readonly id: string;
    readonly at: number;
    readonly isStored: boolean;
    readonly isLeaving?: true;
  };
}

export const idleDesk: DeskState = { acts: false, parts: {}, requests: [], replayUse: null };
