// The link to an outside scoring service. Its key never reaches a page.

export interface ScoringBridge {
  getYazrekState(): Promise<YazrekState>;
  /** An empty key keeps the stored one. */
  setYazrekCredentials(change: {
    apiKey?: string;
    organizationId: string;
    seriesId: string;
  }): Promise<YazrekState>;
  clearYazrekCredentials(): Promise<YazrekState>;
  setYazrekEnabled(on: boolean): Promise<YazrekState>;
  /** The stored key was given for the old address, and goes with it. An address that isn't safe changes nothing. */
  setYazrekAddress(address: string): Promise<YazrekState>;
  refreshYazrekNow(): Promise<YazrekState>;
  /** Without a key the stored one is asked. */
  discoverYazrek(options: { apiKey?: string }): Promise<YazrekDiscovery>;
  /** Null without a key or a series. */
  diagnoseYazrek(options: { apiKey?: string; seriesId?: string }): Promise<DiagnoseReport | null>;
}

export interface YazrekState {
  /** Of the service; empty until it is set. */
  address?: string;
  /** Given from outside for this run. */
  isAddressFixed?: boolean;
  encryptionAvailable: boolean;
  configured: boolean;
  enabled: boolean;
  maskedKey: string | null;
  organizationId: string;
  seriesId: string;
  status: YazrekStatus;
}
export interface YazrekStatus {
  state: 'off' | 'connecting' | 'live' | 'stale' | 'error';
  seriesName: string | null;
  seasonName: string | null;
  classCount: number;
  driverCount: number;
  /** Milliseconds; 0 for never. */
  lastOkAt: number;
  error: string | null;
  errorCode: string | null;
  skippedCount: number;
}

export interface YazrekDiscovery {
  ok: boolean;
  error: string | null;
  errorCode: string | null;
  organizations: {
    organizationId: string;
    name: string;
    series: { seriesId: string; name: string; leagueId?: string; status?: string }[];
    seriesError: string | null;
  }[];
}

export interface DiagnoseReport {
  verdict: 'unreachable' | 'empty' | 'mismatch' | 'pass';
  standings: Probe;
  rosters: Probe;
  season: Probe;
  seriesName?: string;
  seasonName?: string;
  scoredRaces: number | null;
  scheduledRaces: number | null;
  seasonHasStandings: boolean | null;
  isMultiClass: boolean | null;
  isTeam: boolean | null;
  hasDivisions: boolean | null;
  rosterCount: number;
  classCount: number;
  driverCount: number;
  unmatchedCount: number;
  duplicateCount: number;
  duplicateNames: string[];
  matched: number;
  uncheckedCount: number;
  /** The service's points beside this system's. */
  mismatches: { name: string; custId: number; yazrek: number; qor: number }[];
}
export interface Probe {
  ok: boolean;
  error: string | null;
  errorCode: string | null;
}
