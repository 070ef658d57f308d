// Which look opens, whoever asks for one, for which league it is, and what that league has. Nothing else decides on it.
import equal from 'fast-deep-equal';
import { findTheme } from '#common/domain/themes/lookup.ts';
import type { ThemeState } from '#common/domain/themes/state.ts';
import type { LeagueSnapshot } from '../../settings/setups/leagues.ts';
import type { BundleTheme, CustomTheme } from '../state/look.ts';
import { themeFingerprint } from './fingerprint.ts';
import { blankLook, copiedLook, freeName, type Origin, wholeLook } from './record.ts';

export type Asked =
  /** By its id: a card, a search result, a link. */
  | { readonly look: string }
  /** "The look": what viewers have, or what a league that isn't live works on. */
  | { readonly for: 'air' }
  | { readonly for: 'league'; readonly id: string }
  /** A new one from a built-in theme. The one that the league has comes with what was changed about it, unless `isBlank`. */
  | { readonly theme: string; readonly name?: string; readonly isBlank?: true }
  /** What is in a file, a duplicate, a recovery. `pack`: the bundle that has brought it. */
  | { readonly copy: CustomTheme; readonly name?: string; readonly pack?: string }
  /** A new one that begins as a copy of this one, which stays as it is. */
  | { readonly beside: string }
  /** A look of a pack: the operator's own version of it, if he has one. */
  | { readonly pack: BundleTheme };

export type KnownLeagues = Pick<LeagueSnapshot, 'entries' | 'liveId'>;

export interface LookSituation {
  /** On air. */
  readonly live: ThemeState;
  readonly open: CustomTheme;
  readonly drafts: readonly CustomTheme[];
  readonly saved: readonly CustomTheme[];
  readonly leagues: KnownLeagues;
  /** The league whose design is worked on. */
  readonly edited: string | null;
}

export interface FoundLook {
  readonly look: CustomTheme;
  readonly isStored: boolean;
  /** The league that it is for; null: the show on air belongs to none. */
  readonly league: string | null;
}

/** Null for a look that has gone. */
export function lookFor(asked: Asked, situation: LookSituation): FoundLook | null {
  const { leagues, live, edited } = situation;
  if ('look' in asked) return stored(byId(asked.look, situation), situation);
  if ('for' in asked) {
    const entry = asked.for === 'league' && leagues.entries.find(({ league }) => league.id === asked.id);
    return entry && asked.id !== leagues.liveId ? ofLeague(entry, situation) : onAir(situation);
  }
  if ('beside' in asked) {
    const copy = byId(asked.beside, situation);
    return copy ? lookFor({ copy }, situation) : null;
  }
  const name = (wanted: string) => freeName(wanted, looksOf(situation));
  if ('theme' in asked) {
    const whose = edited ?? leagues.liveId;
    const ofLeague = themeOfLeague(whose, leagues);
    const { themeId, customThemeId } = ofLeague ?? live;
    const blank = blankLook(asked.theme);
    const isItsOwn = !asked.isBlank && themeId === asked.theme && !customThemeId;
    const origin = ofLeague ? blank.derivedFrom : originOnAir(situation);
    const look = isItsOwn ? wholeLook(ofLeague ?? live, blank.name, origin) : blank;
    return begun({ ...look, name: asked.name ?? name(blank.name) }, whose);
  }
  if (!('copy' in asked)) {
    const { theme, bundleId } = asked.pack;
    const own = newest(
      looksOf(situation).filter(
        ({ derivedFrom: from }) =>
          from?.kind === 'bundle' && from.sourceId === theme.id && from.bundleId === bundleId,
      ),
    );
    return stored(own, situation) ?? lookFor({ copy: theme, pack: bundleId }, situation);
  }
  const { copy, pack } = asked;
  const origin: Origin = {
    kind: pack === undefined ? 'custom' : 'bundle',
    sourceId: copy.id,
    sourceName: copy.name,
    ...(pack !== undefined && { bundleId: pack }),
  };
  const original = pack === undefined && byId(copy.id, situation);
  const league = original ? leagueOf(original, leagues, live) : (edited ?? leagues.liveId);
  return begun(copiedLook(copy, asked.name?.trim() || name(copy.name), origin), league);
}

/** What is drawn for a league has the names, logos, colours and fonts of its set-up. Null: those on air, as the live league has. */
export function themeOfLeague(id: string | null, { entries, liveId }: KnownLeagues): ThemeState | null {
  return id === liveId ? null : (entries.find(({ league }) => league.id === id)?.theme ?? null);
}

/** What is changed in this look is changed for that league; null: for the show on air, which belongs to none. */
export function leagueOf(
  { id, derivedFrom }: CustomTheme,
  { entries, liveId }: KnownLeagues,
  { customThemeId }: Pick<ThemeState, 'customThemeId'>,
): string | null {
  if (id === customThemeId) return liveId;
  const made = madeFor({ derivedFrom });
  const its =
    entries.find(({ league }) => league.id === made) ??
    entries.find(({ theme }) => theme.customThemeId === id);
  return its?.league.id ?? liveId;
}

/** The league that was edited when the look was begun. Older looks have it in their source. */
export function madeFor({ derivedFrom }: Pick<CustomTheme, 'derivedFrom'>): string | undefined {
  return derivedFrom?.league ?? derivedFrom?.sourceId.match(/^league:(.+)/)?.[1];
}

/** The one on air, whole. One that isn't stored here is made from what viewers have, so that publishing takes nothing away. */
function onAir(situation: LookSituation): FoundLook {
  const { live, leagues } = situation;
  const itself = byId(live.customThemeId, situation);
  const from = originOnAir(situation);
  const workedOn = looksOf(situation).filter(
    (look) =>
      look.derivedFrom?.wasOnAir &&
      look.derivedFrom.sourceId === from.sourceId &&
      leagueOf(look, leagues, live) === leagues.liveId,
  );
  const known = stored(itself ?? newest(workedOn), situation);
  if (known) return known;
  const league = leagues.entries.find((entry) => entry.league.id === leagues.liveId)?.league.name;
  const name = nameFor(live.brand.leagueName?.trim() || league, live, situation);
  return made(wholeLook(live, name, from), leagues.liveId, situation);
}

/** What its set-up has, or else the latest that was made for it. */
function ofLeague(
  { league: { id, name }, theme }: LeagueSnapshot['entries'][number],
  situation: LookSituation,
): FoundLook {
  const { leagues, live } = situation;
  const its = looksOf(situation).filter((look) => leagueOf(look, leagues, live) === id);
  const known = stored(its.find((look) => look.id === theme.customThemeId) ?? newest(its), situation);
  if (known) return known;
  const from: Origin = {
    kind: 'custom',
    sourceId: theme.customThemeId || theme.themeId,
    sourceName: name,
  };
  return made(wholeLook(theme, nameFor(name, theme, situation), from), id, situation);
}

/** A league's second look is called by its theme, too: "Cup 2" would be another league. */
function nameFor(leagueName: string | undefined, { themeId }: ThemeState, situation: LookSituation): string {
  const looks = looksOf(situation);
  const league = leagueName?.trim();
  const theme = findTheme(themeId)?.name ?? themeId;
  const isTaken = looks.some(({ name }) => name === league);
  return freeName(isTaken ? `${league} ${theme}` : league || theme, looks);
}

function originOnAir({ live: { themeId, customThemeId } }: LookSituation): Origin {
  const name = findTheme(themeId)?.name ?? themeId;
  return {
    kind: customThemeId ? 'custom' : 'builtin',
    sourceId: customThemeId || themeId,
    sourceName: name,
    wasOnAir: true,
  };
}

function begun(look: CustomTheme, league: string | null): FoundLook {
  const origin = look.derivedFrom && { ...look.derivedFrom, ...(league !== null && { league }) };
  return { look: { ...look, ...(origin && { derivedFrom: origin }) }, isStored: false, league };
}

/** The very same that is open already stays so: nothing is stored of a look that is only looked at. */
function made(look: CustomTheme, league: string | null, { open }: LookSituation): FoundLook {
  const next = begun(look, league);
  const isSame =
    equal(open.derivedFrom, next.look.derivedFrom) && themeFingerprint(open) === themeFingerprint(look);
  return isSame ? { ...next, look: open } : next;
}

function stored(look: CustomTheme | undefined, { leagues, live }: LookSituation): FoundLook | null {
  return look ? { look, isStored: true, league: leagueOf(look, leagues, live) } : null;
}

/** A draft stands before the version that was saved of it. */
function looksOf({ drafts, saved }: LookSituation): readonly CustomTheme[] {
  return [...drafts, ...saved.filter(({ id }) => !drafts.some((draft) => draft.id === id))];
}

const byId = (id: string, situation: LookSituation) => looksOf(situation).find((look) => look.id === id);

const newest = (looks: readonly CustomTheme[]) =>
  looks.toSorted((a, b) => (b.updatedAt ?? '').localeCompare(a.updatedAt ?? ''))[0];
