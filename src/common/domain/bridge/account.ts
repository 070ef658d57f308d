// The operator's account on the hosted backend, and the driver profile that belongs to it.
import type { DriverProfile } from '../live/payloads.ts';
import type { Subscribe } from './bridgeTypes.ts';

export interface AccountBridge {
  getSession(): Promise<AccountSession>;
  /** Signed in, out, or as somebody else. */
  onAccountChanged: Subscribe<AccountSession>;
  markFirstRunLoginSeen(): Promise<void>;
  login(email: string, password: string): Promise<LoginAnswer>;
  register(
    email: string,
    password: string,
  ): Promise<{ ok: boolean; needsConfirmation: boolean; code?: string; message?: string }>;
  /** By e-mail. */
  sendPasswordResetCode(email: string): Promise<{ ok: boolean; code?: string; message?: string }>;
  completePasswordReset(
    email: string,
    code: string,
    newPassword: string,
  ): Promise<{ ok: boolean; code?: string; message?: string }>;
  logout(allDevices: boolean): Promise<{ ok: boolean; code?: string }>;
  subscribeMarketing(email: string): Promise<{ ok: boolean }>;
  getMyDriverProfile(): Promise<OwnProfileAnswer>;
  saveMyDriverProfile(change: {
    profile: OwnDriverProfile;
    expectedProfileVersion: number;
    /** Absent while the photo stays as it is. */
    photo?: ProfilePhoto;
  }): Promise<OwnProfileAnswer>;
  /** Own and managed leagues first, then granted ones; null when the list can't be read. */
  listLeagues(): Promise<{ leagueId: string; name: string; grantedBy?: string }[] | null>;
}

export interface AccountSession {
  loggedIn: boolean;
  firstRunPending: boolean;
  email: string | null;
  userId: string | null;
  /** No account service is set up. */
  unavailable?: true;
  /** The system keeps no secrets: the next start asks again. */
  endsWithProgram?: true;
}

export interface LoginAnswer {
  ok: boolean;
  loggedIn: boolean;
  code?: string;
  message?: string;
}

export type OwnDriverProfile = Omit<DriverProfile, 'photoHash'>;

export interface ProfilePhoto {
  /** "image/jpeg". */
  mime: string;
  dataBase64: string;
}

export interface OwnProfile {
  custId: number | null;
  verification?: string;
  disputed: boolean;
  profile?: OwnDriverProfile;
  published: boolean;
  visibility?: unknown;
  profileVersion?: number;
  photoHash: string | null;
  signedPhotoUrl: string | null;
}
/** "VERSION_CONFLICT" carries the stored profile when the reply has it. */
export type OwnProfileAnswer =
  ({ ok: true } & OwnProfile) | ({ ok: false; code: string } & Partial<OwnProfile>);
