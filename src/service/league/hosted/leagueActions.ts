// What the operator does with his leagues on the hosted backend: their people, drivers, notes and photos.
import type { LeagueAction, LeagueActionAnswer, RosterStub } from '#common/domain/bridge/league.ts';
import { deployment } from '#common/domain/deployment.ts';
import type { SimCar } from '#common/domain/live/simState.ts';
import { type Fields, isRecord } from '#common/lib/isRecord.ts';
import type { RoomLinks } from '../../shell/room.ts';
import { buildRosterStub, parseLeagueRosterList } from '../profiles/readProfiles.ts';
import type { HostedBackend, HostedReply } from './contracts.ts';
import { numberOf, recordOf, recordsOf, textOf } from './fields.ts';
import { fetchLeagues } from './leagueList.ts';

/**
 * The setting and the field are functions because both can change while the actions live on.
 */
export interface LeagueActionOptions {
  hosted: Pick<HostedBackend, 'call' | 'mock'>;
  links: Pick<RoomLinks, 'roster' | 'scoring' | 'simData'>;
  /** The simulator's league that the operator has set. */
  simLeagueId(): number;
  /** The field that is being raced: made-up leagues have its drivers. */
  cars(): readonly SimCar[];
  /** What is known of the league's drivers may be out of date. */
  onRosterChange(): void;
}

/**
 * Taken from the union, so `fieldsOf` doesn't compile unless it has an entry for each action.
 */
type ActionType = LeagueAction['type'];

/** What each action takes along besides its league. */
const fieldsOf: Readonly<Record<ActionType, readonly string[]>> = {
  list: [],
  create: ['name'],
  rename: ['name'],
  delete: [],
  memberList: [],
  memberInvite: ['email', 'role'],
  memberRemove: ['memberId'],
  rosterList: [],
  rosterAdd: ['entries'],
  rosterRemove: ['custId'],
  stubSet: ['custId', 'stub'],
  noteSet: ['custId', 'notes'],
  markReviewed: ['custId'],
  photoApprove: ['custId', 'photoHash'],
  photoRevoke: ['custId'],
  inviteCreate: ['custId', 'email'],
  inviteRevoke: ['inviteId'],
  importRoster: ['source', 'iracingLeagueId'],
};
/**
 * `hasOwn` rather than `in`: a page that sends 'toString' would otherwise name an inherited
 * property and pass.
 */
const isActionType = (type: unknown): type is ActionType =>
  typeof type === 'string' && Object.hasOwn(fieldsOf, type);

/**
 * What `stubOf` sends, whether filled or not. `satisfies` has the compiler check each name against
 * `RosterStub`.
 */
const stubFields = [
  'stubDisplayName',
  'stubTeam',
  'stubCarNumber',
  'stubCountry',
  'stubHometown',
] as const satisfies readonly (keyof RosterStub)[];

/**
 * After these the league is as it was, so `run` leaves the driver profiles alone.
 */
const readsOnly: readonly ActionType[] = ['list', 'memberList', 'rosterList'];
/**
 * Drivers per `rosterAdd` call: a roster of 250 goes out as 100, 100 and 50.
 */
const BATCH = 100;

/** `asked` comes from a page. */
export function createLeagueActions(options: LeagueActionOptions) {
  // Only `run` leaves this function; the others are its steps and share `options` through the
  // closure.
  const { hosted, onRosterChange } = options;

  async function run(asked: unknown): Promise<LeagueActionAnswer> {
    if (!isRecord(asked) || !isActionType(asked.type)) {
      return { ok: false, code: 'INVALID_INPUT', message: 'Unknown league action' };
    }
    const { type } = asked;
    // Comes before the mock check because `fetchLeagues` has made-up leagues of its own.
    if (type === 'list') {
      const found = await fetchLeagues(hosted);
      return found.ok ? { ok: true, leagues: found.leagues } : refusal(found);
    }
    if (hosted.mock) return mockAnswer(type, options.cars());
    // An import is the one action that can take several calls; the rest are a single call through
    // `send`.
    const answer = await (type === 'importRoster' ? importRoster(asked) : send(type, asked));
    // Also after a refusal: an import that broke off at its second batch has already added the
    // drivers of its first.
    if (!readsOnly.includes(type)) onRosterChange();
    return answer;
  }

  async function send(type: ActionType, asked: Fields): Promise<LeagueActionAnswer> {
    // Only the league and the fields listed for this action go out; whatever else a page put in is
    // dropped. A missing field is left out altogether, while null or an empty text is sent as it
    // is.
    const fields = Object.fromEntries(
      ['leagueId', ...fieldsOf[type]].flatMap((name) =>
        asked[name] === undefined ? [] : [[name, asked[name]]],
      ),
    );
    // Replaces the page's raw stub, which the lines above have just copied.
    if (type === 'stubSet') fields.stub = stubOf(asked);
    const reply = await hosted.call('league-admin', { action: type, ...fields });
    return reply.ok ? readAnswer(type, reply.body) : refusal(reply);
  }

  /** A list that is broken off can be sent again: the league knows who is there already. */
  async function importRoster(asked: Fields): Promise<LeagueActionAnswer> {
    // An empty table from the 'csv' or 'yazrek' source ends here as unavailable. A simulator
    // league that was read but has no members passes, and the import succeeds with three zeros.
    const drivers = await rosterOf(asked);
    if (!drivers) return { ok: false, code: 'UNAVAILABLE' };
    const imported = { added: 0, skipped: 0, duplicates: 0 };
    // One batch after the other, so that a failure stops the rest and the counts cover just the
    // batches that were answered.
    for (let start = 0; start < drivers.length; start += BATCH) {
      const entries = drivers.slice(start, start + BATCH);
      const answer = await send('rosterAdd', { leagueId: asked.leagueId, entries });
      // The refusal keeps its code and message and gains the counts so far. If the third batch of
      // 250 drivers fails, `imported` tells of the first 200.
      if (!answer.ok) return { ...answer, imported };
      imported.added += answer.imported?.added ?? 0;
      imported.skipped += answer.imported?.skipped ?? 0;
      imported.duplicates += answer.imported?.duplicates ?? 0;
    }
    return { ok: true, imported };
  }

  /** Null when the source can't be read. */
  async function rosterOf({ source, iracingLeagueId }: Fields): Promise<RosterStub[] | null> {
    const { roster, scoring, simData } = options.links;
    // Both sources were loaded earlier by other parts and may not be there at all. Any other value
    // of `source` means the simulator's league.
    if (source === 'csv' || source === 'yazrek') {
      const drivers = source === 'csv' ? roster?.rows() : scoring?.roster();
      return drivers?.size ? [...drivers.values()].map((row) => buildRosterStub(row.custId, row)) : null;
    }
    // `||` and not `??`, so that an id of 0 also falls back to the league from the settings.
    const leagueId = numberOf(iracingLeagueId) || options.simLeagueId();
    // Without a positive id nothing is asked, and the answer is null, as for a failed request.
    const members = leagueId > 0 ? await simData?.getLeagueRoster(leagueId) : undefined;
    return members?.ok ? members.data.map((member) => buildRosterStub(member.custId, member)) : null;
  }

  return run;
}

/** A country as people in racing write it becomes its code. */
function stubOf({ custId, stub }: Fields): object {
  // The page's names carry the prefix `stub`, while `buildRosterStub` takes them without it and
  // gives them back with it.
  const fields = recordOf(stub);
  const cleaned = buildRosterStub(numberOf(custId), {
    displayName: textOf(fields.stubDisplayName),
    team: textOf(fields.stubTeam),
    carNumber: textOf(fields.stubCarNumber),
    country: textOf(fields.stubCountry),
    hometown: textOf(fields.stubHometown),
  });
  // An emptied field is one to clear.
  return Object.fromEntries(stubFields.map((name) => [name, cleaned[name] ?? '']));
}

/**
 * Turns a successful reply into the answer for the page, field by field, so nothing the backend
 * adds gets through unread.
 */
function readAnswer(type: ActionType, body: Fields): LeagueActionAnswer {
  // The counts may lie under `imported` or directly in the body.
  const { added, skipped, duplicates } = recordOf(body.imported ?? body);
  switch (type) {
    case 'memberList':
      return {
        ok: true,
        members: recordsOf(body.members).map(({ memberId, email, name, role }) => ({
          memberId: textOf(memberId),
          role: textOf(role),
          ...(textOf(email) && { email: textOf(email) }),
          ...(textOf(name) && { name: textOf(name) }),
        })),
      };
    case 'rosterList':
      return { ok: true, roster: parseLeagueRosterList(body.drivers) };
    // A reply without an id still counts as created; the answer just lacks `leagueId`.
    case 'create':
      return { ok: true, ...(textOf(body.leagueId) && { leagueId: textOf(body.leagueId) }) };
    case 'rosterAdd':
      return {
        ok: true,
        imported: {
          added: numberOf(added),
          skipped: numberOf(skipped),
          duplicates: numberOf(duplicates),
        },
      };
    case 'inviteCreate': {
      const token = textOf(body.inviteToken);
      // Slashes at the end go, or the link below would have two in a row.
      const hub = deployment.leagueHubUrl.replace(/\/+$/, '');
      // The token is encoded because it becomes one piece of the path. Without a token or a hub
      // address the invite still succeeds, only without a link.
      return { ok: true, ...(token && hub && { inviteLink: `${hub}/invite/${encodeURIComponent(token)}` }) };
    }
    // Reached by actions whose success says it all, such as `rename` or `noteSet`. Neither 'list'
    // nor 'importRoster' gets here: `run` answers the first itself and the second is sent as
    // `rosterAdd`.
    default:
      return { ok: true };
  }
}

/**
 * Gives a failed reply the shape pages expect: the backend's `error` becomes the `code`, and an
 * empty message is left out.
 */
function refusal({
  error,
  message,
}: Extract<HostedReply, { ok: false }>): LeagueActionAnswer & { ok: false } {
  return { ok: false, code: error, ...(message && { message }) };
}

/** Enough to try every page of a league without one. */
function mockAnswer(type: ActionType, cars: readonly SimCar[]): LeagueActionAnswer {
  const members = [
    { memberId: 'mock-owner', name: 'Mock Owner', role: 'owner' },
    { memberId: 'mock-manager', name: 'Mock Manager', role: 'manager' },
  ];
  // Up to 24 drivers, the number that the made-up league in `leagueList.ts` gives as its
  // `rosterCount`. With no cars the roster is empty.
  const roster = cars.slice(0, 24).map(({ custId, driverName, team, carNumber, country }) => {
    // The id is taken out of the context because the roster row carries it itself.
    const { custId: _, ...context } = buildRosterStub(custId, {
      displayName: driverName,
      team,
      carNumber,
      ...(country && { country }),
    });
    return { custId, profile: null, context, photoUrl: null };
  });
  switch (type) {
    case 'memberList':
      return { ok: true, members };
    case 'rosterList':
      return { ok: true, roster };
    // Nobody would see anything of it.
    case 'create':
    case 'rename':
    case 'delete':
      return { ok: false, code: 'MADE_UP' };
    case 'rosterAdd':
    case 'importRoster':
      // Nothing is stored, so importing again reports the same number as added and never a
      // duplicate.
      return { ok: true, imported: { added: roster.length, skipped: 0, duplicates: 0 } };
    case 'inviteCreate':
      return { ok: true, inviteLink: 'https://league.example/invite/mock' };
    default:
      return { ok: true };
  }
}
