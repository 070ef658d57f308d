/*
 * Builds all the texts of the track intro from the profile, the session and what the operator or
 * the season provides. `nvTrackModel` picks the source of each text, and `introRaceLaps` decides
 * on a number of laps that the kicker and the tag both use. `introFacts` merges the operator's
 * facts with the known ones and cuts the list. `inLine` joins whatever is left of a line, so an
 * unknown piece leaves no stray separator.
 */
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import type { ScheduleRound } from '#common/domain/scene/leagueSchedule.ts';
import type { NorvaneTrackIntro } from '#common/domain/scene/norvane/trackIntro.ts';
import { type SectorSplits, sectorSplits, trackProfileFacts } from '#common/domain/trackProfile.ts';
import type { TrackProfile } from '#common/domain/tracks.ts';
import { raceLength } from '../../../logic/race/lapDisplay.ts';
import { nvLapText } from '../../../overlays/kit/norvane/nvText.ts';
import type { PoleSitter, TrackFactsSession } from './trackFactsModel.ts';
import { splitLastWord, withoutRetired } from './trackName.ts';

/**
 * The cut is made after the merge, so too many own facts push out the opening year first.
 */
const MAX_FACTS = 6;
/** Simulators tell a timed race's laps with a figure like this. */
const ENDLESS_LAPS = 10_000;

export type TrackIntroSession = TrackFactsSession &
  Parameters<typeof raceLength>[0] &
  Pick<SessionPayload, 'sectorStartPct'>;

export interface TrackIntroFact {
  readonly label: string;
  readonly value: string;
  readonly unit?: string;
}

export interface TrackIntroModel {
  readonly kicker: string;
  readonly title: string;
  /** The last word of the title, which stands out; empty for a single word. */
  readonly titleEm: string;
  readonly loc: string;
  /** Two lines; the second may be empty. */
  readonly headline: readonly [string, string];
  readonly tag: string;
  readonly facts: readonly TrackIntroFact[];
  readonly pole: { readonly label: string; readonly name: string; readonly time: string } | null;
  readonly sectors: SectorSplits;
}

/** All that the intro says: the operator's words, else the season's, else the simulator's. */
export function nvTrackModel(
  profile: TrackProfile,
  session: TrackIntroSession,
  texts: NorvaneTrackIntro | null,
  round: Pick<ScheduleRound, 'round' | 'name'> | null,
  pole: PoleSitter | null,
  seriesName = '',
): TrackIntroModel {
  const facts = trackProfileFacts(profile, session);
  // Without the retired mark, as this name can become the title and the headline.
  const name = withoutRetired(facts.name);
  const laps = introRaceLaps(session, texts);
  const lapsText = laps === null ? '' : `${laps} laps`;
  const km = facts.lengthM === null ? null : facts.lengthM / 1000;
  // The choice uses `||` on trimmed text, so a field of spaces counts as empty and the next source
  // is taken.
  const [title, titleEm] = splitLastWord(texts?.title.trim() || round?.name?.trim() || name);
  const place = [session.trackCity, session.trackCountry].map((part) => part.trim()).filter(Boolean);
  const poleTime = pole?.bestQualLapTimeSec ?? 0;
  // The distance in the tag needs both laps and length: 30 laps of 5.080 km make "152.4 km".
  return {
    kicker: inLine(texts?.series.trim() || seriesName, round && `Round ${round.round}`, lapsText),
    title,
    titleEm,
    loc: (texts?.location.trim() || place.join(' · ')).toUpperCase(),
    headline: splitLastWord(texts?.headline.trim() || name),
    tag: inLine(texts?.day, lapsText, laps !== null && km !== null && `${(laps * km).toFixed(1)} km`),
    facts: introFacts(facts, texts?.facts ?? []),
    pole:
      pole && poleTime > 0
        ? {
            label: (texts?.poleLabel.trim() || 'Qualifying').toUpperCase(),
            name: pole.driverName,
            time: nvLapText(poleTime),
          }
        : null,
    sectors: sectorSplits(profile, session.sectorStartPct),
  };
}

/** Null for a race against the clock, and before the race session says how long it is. */
export function introRaceLaps(session: TrackIntroSession, texts: NorvaneTrackIntro | null): number | null {
  // The operator's number comes before the check for a race, so it counts in a qualifying session
  // too. A 0 means that none was given.
  if (texts && texts.laps > 0) return texts.laps;
  const { laps } = raceLength(session);
  // Other sessions have laps of their own, which mustn't be announced as the length of the race. A
  // figure of 10,000 or more is taken as no limit.
  return session.sessionKind === 'race' && laps !== null && laps < ENDLESS_LAPS ? laps : null;
}

function introFacts(
  { lengthM, turns, climbM, dir, opened }: ReturnType<typeof trackProfileFacts>,
  own: NorvaneTrackIntro['facts'],
): readonly TrackIntroFact[] {
  // Trimmed and in capitals, so that "Length " finds the known "LENGTH" below.
  const ownFacts = own.map(({ label, value, unit }) => ({ label: label.trim().toUpperCase(), value, unit }));
  const known: readonly (TrackIntroFact | false)[] = [
    lengthM !== null && { label: 'LENGTH', value: (lengthM / 1000).toFixed(3), unit: 'km' },
    turns !== null && { label: 'TURNS', value: String(turns) },
    climbM !== null && { label: 'CLIMB', value: String(climbM), unit: 'm' },
    { label: 'DIRECTION', value: dir === 'cw' ? 'CW' : 'ANTI-CW' },
    opened !== null && { label: 'OPENED', value: String(opened) },
  ];
  // What the operator says of the same thing takes its place.
  const facts = known
    .filter((fact) => fact !== false)
    .map((fact) => ownFacts.find(({ label }) => label === fact.label) ?? fact);
  // `includes` compares objects, not labels. An own fact that has taken a known place is the same
  // object and isn't added again; a second one with the same label is.
  const more = ownFacts.filter((fact) => !facts.includes(fact));
  // The year stays behind the added facts, even in the operator's own version, as that has the
  // same label. When it is unknown, they go to the end.
  const year = facts.findIndex(({ label }) => label === 'OPENED');
  return facts.toSpliced(year < 0 ? facts.length : year, 0, ...more).slice(0, MAX_FACTS);
}

/**
 * Takes false and null, so callers can pass a condition with its text.
 */
function inLine(...parts: readonly (string | false | null | undefined)[]): string {
  return parts
    .map((part) => (part || '').trim())
    .filter(Boolean)
    .join(' · ');
}
