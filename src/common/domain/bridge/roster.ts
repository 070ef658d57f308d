// The driver roster, and where its sources disagree.

export interface RosterBridge {
  /** Null when the operator cancels; rejects when the file can't be used. */
  /** `leftOut` lines have no driver's number, or one that stands there again. */
  importRoster(): Promise<{ count: number; leftOut: number } | null>;
  exportRosterTemplate(): Promise<{ saved: string } | null>;
  getRosterCsv(): Promise<string | null>;
  /** Answers the number of drivers; rejects a text over the cap. */
  setRosterCsv(text: string): Promise<number>;
  knownClasses(): Promise<KnownClass[]>;
  getOnAirDifferences(): Promise<{ rows: OnAirDifference[]; clashes: NumberClash[] }>;
  getOnAirChangeNotice(): Promise<{ leagueId: string; rows: OnAirDifference[] } | null>;
  dismissOnAirChangeNotice(leagueId: string): Promise<void>;
}

export interface KnownClass {
  classId: number;
  className: string;
  /** "#rrggbb". */
  classColor?: string;
}

export interface OnAirDifference {
  custId: number;
  driver: string;
  field: 'name' | 'team' | 'country' | 'carClass' | 'number';
  before: string;
  after: string;
  beforeFrom: string;
  afterFrom: string;
}

/** A car that can't show the number it should, because another shows it. */
export interface NumberClash {
  custId: number;
  wanted: string;
  from: string;
  driver: string;
  shown: string;
}
