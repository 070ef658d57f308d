import {
  bool,
  decimal,
  filledText,
  int,
  list,
  optional,
  positiveId,
  record,
  section,
  text,
  type ValueOf,
} from './section.ts';

const MAX_ROUNDS = 100;

const round = record({
  round: int(0, 0, 999),
  /** As it is shown. */
  date: text(40),
  name: optional(filledText(80)),
  /** The cell of the extra column. */
  extra: optional(filledText(80)),
  trackId: optional(positiveId()),
  completed: bool(false),
});
export type ScheduleRound = ValueOf<typeof round>;

const fromLeague = record({
  leagueId: text(200),
  seasonId: text(200),
  seasonName: text(120),
  leagueName: text(120),
  hasLogo: bool(false),
  timeZone: text(80),
});

/** The season's calendar. A linked source writes `rounds`; the operator's own wait in `manualRounds` meanwhile. */
export const leagueSchedule = section({
  rounds: list(round, { max: MAX_ROUNDS }),
  manualRounds: list(round, { max: MAX_ROUNDS }),
  fromLeague: optional(fromLeague),
  fromSheet: bool(false),
  fromYazrek: bool(false),
  showTitle: bool(true),
  title: text(120),
  showLogo: bool(true),
  logoScale: decimal(1, 0.5, 2.5),
  heading: text(120),
  /** Heads an extra column; blank = there is none. */
  extraLabel: text(40),
  showOutlines: bool(false),
});
export type LeagueSchedule = ValueOf<typeof leagueSchedule>;
