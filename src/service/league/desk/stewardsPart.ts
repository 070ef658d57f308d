// The league's stewards, asked from the race control of the broadcast: incidents go to them, decisions come back.
import type { ReportBridge } from '#common/domain/bridge/reports.ts';
import type { SimCar } from '#common/domain/live/simState.ts';
import { isOfficialSeason } from '#common/league/points/liveRound.ts';
import { isWholeWithin } from '#common/lib/isWholeWithin.ts';
import { clockText } from '#common/lib/timeText.ts';
import type { AppRuntime } from '../../runtime/contracts.ts';
import { asText } from '../../shell/bridge/arguments.ts';
import type { RoomDeps } from '../../shell/room.ts';
import { createConductReport, listConductReports } from '../hosted/conductReports.ts';
import { recordOf } from '../hosted/fields.ts';
import type { LeaguePart } from '../leaguePart.ts';
import type { LiveEvent } from '../season/contracts.ts';
import { matchSeasonEvent } from '../season/matchSeasonEvent.ts';

const MOST_CARS = 4;
/**
 * Highest lap that is believed; the lowest is 1.
 */
const LAST_LAP = 1000;
/**
 * Limits the operator's note alone: the cars, lap and session are added after the cut and so are
 * never lost to it.
 */
const NOTE_LETTERS = 900;

export function stewardsPart({ hosted, links, settings, simulator }: RoomDeps): LeaguePart {
  /** The round that is being raced, in the league that the championship on air belongs to. */
  function roundOnAir(runtime: AppRuntime, published: readonly LiveEvent[] = []) {
    // When the scoring link names a championship, the local one isn't what is on air. Its config
    // is then ignored, and the answer is `noLeague`.
    const isScoredElsewhere = (links.scoring?.championship() ?? null) !== null;
    const config = isScoredElsewhere ? undefined : settings.getChampionship()?.config;
    const link = isOfficialSeason(config) ? config?.cloudSeason : undefined;
    if (!link?.leagueId) return { ok: false, reason: 'noLeague' } as const;
    // What the seasons link knows wins, even if that is an empty list. The published events count
    // only when it has none to give, and reports are sent without that fallback.
    const known = links.seasons?.state(settings.getActiveChampionshipId(), link).liveEvents;
    const subSessionId = runtime.hub.publisher.latestState()?.subSessionId ?? 0;
    const event = matchSeasonEvent(known ?? published, subSessionId, Date.now());
    if (!event) return { ok: false, reason: 'noRound' } as const;
    return { ok: true, leagueId: link.leagueId, eventId: event.id } as const;
  }

  return {
    register(bridge, runtime) {
      const { hub } = runtime;
      bridge.register<ReportBridge>({
        async stewardDecisions() {
          const round = roundOnAir(runtime, hub.meta.championshipCloud?.liveEvents ?? []);
          if (!round.ok) return round;
          // Asked after the round, so that a made-up backend still answers `noLeague` and
          // `noRound` like a real one.
          if (hosted.mock) return { ok: true, decisions: [] };
          return listConductReports(hosted, round.leagueId, round.eventId);
        },
        async stewardReportSend(_caller, request) {
          if (runtime.forwardDirector) return { ok: false, reason: 'receiver' };
          // The request comes from a window, so its fields are taken as unknown and each is
          // checked before use. A bad lap, time or note is left out rather than failing the
          // report.
          const {
            incidentId,
            carIdxs,
            custIds,
            sessionKind,
            lap: onLap,
            sessionTime,
            note,
          } = recordOf(request);
          const round = roundOnAir(runtime);
          if (!round.ok) return round;
          const cars = carsOf(carIdxs, custIds, hub.publisher.latestState()?.cars ?? []);
          if (cars.length === 0) return { ok: false, reason: 'noCars' };
          // Stands before the demo check: with a made-up backend a report from a made-up race is
          // accepted, as it reaches nobody.
          if (hosted.mock) {
            hub.publisher.raceLists.noteReport(incidentId);
            return { ok: true, reportId: 'mock-report' };
          }
          // Nobody in the league has driven in a race that is made up.
          if (simulator.mockModes.demo) return { ok: false, reason: 'noRound' };
          const lap = isWholeWithin(onLap, 1, LAST_LAP) ? onLap : null;
          // Drivers are named once, but the description lists every car: cars 1 and 2 with the
          // same driver give one id and still read "#1 vs #2".
          const answer = await createConductReport(hosted, {
            leagueId: round.leagueId,
            eventId: round.eventId,
            lap,
            cars: [...new Set(cars.map(({ custId }) => custId))],
            timeInSession: (typeof sessionTime === 'number' && clockText(sessionTime)) || null,
            description: describe(cars, [lapText(lap), sessionText(sessionKind)], asText(note)),
          });
          // Noted only once the backend has accepted it, so a failed report isn't shown as
          // reported.
          if (answer.ok) hub.publisher.raceLists.noteReport(incidentId);
          return answer;
        },
      });
    },
  };
}

type ReportedCar = Pick<SimCar, 'custId' | 'carNumber'>;

/** With those who drove at the time: another driver may sit in the car by now. */
function carsOf(carIdxs: unknown, custIds: unknown, field: readonly SimCar[]): ReportedCar[] {
  // Anything but a list counts as empty, which ends in `noCars`.
  const asked: readonly unknown[] = Array.isArray(carIdxs) ? carIdxs : [];
  const drivers: readonly unknown[] = Array.isArray(custIds) ? custIds : [];
  // Unusable indexes go before the cut, so they don't take one of the four places: -1, 0, 1, 2, 3
  // keeps 0 to 3.
  const known = asked.filter((carIdx) => isWholeWithin(carIdx, 0)).slice(0, MOST_CARS);
  return field
    .filter(({ carIdx }) => known.includes(carIdx))
    .map(({ carIdx, custId, carNumber }) => {
      // Looked up in the list as it was sent, because `custIds` runs parallel to that one and not
      // to the filtered `known`. With cars -1, 3 and drivers 50, 99, car 3 is second and gets 99.
      // A driver that is missing or below 1 falls back to whoever sits in the car now.
      const driver = drivers[asked.indexOf(carIdx)];
      return { custId: isWholeWithin(driver, 1) ? driver : custId, carNumber };
    })
    .filter(({ custId }) => custId > 0);
}

const lapText = (lap: number | null) => (lap === null ? '' : `lap ${lap}`);

/** The time counts from the session's beginning: without a word it is taken for the race's. */
const sessionText = (kind: unknown) => (kind === 'practice' || kind === 'qualifying' ? kind : '');

function describe(cars: readonly ReportedCar[], when: readonly string[], text: string): string {
  // Trimmed before the cut, so a note of blanks is empty and gets the sentence without a note.
  const note = text.trim().slice(0, NOTE_LETTERS);
  // An unknown lap or session is an empty string and drops out here, leaving no stray comma: "#3
  // vs #4, lap 2, qualifying", or just "#3".
  const who = [cars.map(({ carNumber }) => `#${carNumber}`).join(' vs '), ...when].filter(Boolean).join(', ');
  return note ? `${note} (${who}, from the broadcast)` : `Incident from the broadcast: ${who}.`;
}
