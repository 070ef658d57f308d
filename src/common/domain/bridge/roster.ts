// The driver roster, and where its sources disagree.
import type { ClassLook } from '../settings.ts';

export interface RosterBridge {
  /** Null when the operator cancels; rejects when the file can't be used. */
  importRoster(): Promise<RosterImported | null>;
  exportRosterTemplate(): Promise<{ saved: string } | null>;
  getRosterCsv(): Promise<string | null>;
  /** Answers the number of drivers; rejects a text over the cap. */
  setRosterCsv(text: string): Promise<number>;
  /** The same by the operator's own hand: championships go along with it. Blank: no list from now on. */
  editRoster(text: string): Promise<number>;
  knownClasses(): Promise<KnownClass[]>;
  getClassLook(): Promise<ClassLook>;
  /** In place of all that there is. */
  setClassLook(look: ClassLook): Promise<void>;
  getOnAirDifferences(): Promise<{ rows: OnAirDifference[]; clashes: NumberClash[] }>;
  getOnAirChangeNotice(): Promise<{ leagueId: string; rows: OnAirDifference[] } | null>;
  dismissOnAirChangeNotice(leagueId: string): Promise<void>;
}

export interface RosterImported {
  /** 0: the list stays as it was. */
  count: number;
  /** Lines that have no driver's number, or one that stands there again. */
  leftOut: number;
  /** The columns have names, and none is that of the drivers' numbers. */
  lacksIdColumn: boolean;
  /** The names of the columns that nobody reads. */
  passedOver: readonly string[];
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
