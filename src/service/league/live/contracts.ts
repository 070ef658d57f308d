import type { SessionKind } from '#common/domain/enums.ts';
import type { RoomLinks } from '../../shell/room.ts';

/** The moment of the simulator that decides what a league's public may see. */
export interface LiveSimSnapshot {
  connected: boolean;
  /** 0 for none. */
  subSessionId: number;
  sessionNum: number;
  sessionKind: SessionKind;
  iracingLeagueId: number | null;
  trackId: number | null;
  /** The leader is home. */
  raceOver: boolean;
}

/** The room in which guests watch; others open and close it too. */
export type RelayRoom = NonNullable<RoomLinks['relay']>;
