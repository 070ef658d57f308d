/*
 * Keeps the list of leagues, the chosen league and that league's roster and members, and sends
 * each request through one bridge call that turns a rejection into an ordinary failed answer. An
 * action clears the note, is sent, and then leaves its outcome in the note and reloads what it
 * touched. Loaded lists carry their league's id, so those of a league left behind are neither
 * stored nor handed out. Nothing is fetched on mount: the caller starts with loadLeagues and load.
 */
import { useCallback, useEffect, useRef, useState } from 'react';
import type {
  LeagueAction,
  LeagueActionAnswer,
  LeagueMember,
  LeagueRosterEntry,
  LeagueSummary,
} from '#common/domain/bridge/league.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { hostedFailure } from '../../core/server/hostedFailure.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { copyText } from '../../core/ui/copyText.ts';
import './leagueTexts.ts';

export interface LeagueNote {
  readonly ok: boolean;
  readonly text: string;
  /** An invitation that is not on the clipboard. */
  readonly link?: string;
}

/**
 * Roster and members come by separate requests, so either may be absent: undefined means not
 * fetched yet, an empty array means fetched and empty.
 */
interface Loaded {
  readonly leagueId: string;
  readonly roster?: readonly LeagueRosterEntry[];
  readonly members?: readonly LeagueMember[];
}

/** The operator's leagues, what is known of the chosen one, and what he does with them. */
export function useLeagueActions() {
  const t = useTranslate();
  const [leagues, setLeagues] = useState<readonly LeagueSummary[] | null>(null);
  const [listError, setListError] = useState<string | null>(null);
  const [chosen, choose] = useState<string | null>(null);
  const [loaded, setLoaded] = useState<Loaded | null>(null);
  const [note, setNote] = useState<LeagueNote | null>(null);
  const [isBusy, setBusy] = useState(false);
  // A ref, because load compares after an await, when the chosen value captured by its closure
  // could be out of date.
  const shownLeague = useRef(chosen);
  useEffect(() => {
    shownLeague.current = chosen;
  }, [chosen]);

  const loadLeagues = useCallback(async () => {
    const answer = await ask({ type: 'list' });
    // On failure the earlier list stays and only the error is set.
    if (answer.ok) setLeagues(answer.leagues ?? []);
    setListError(answer.ok ? null : answer.code);
  }, []);

  const load = useCallback(
    async (type: 'rosterList' | 'memberList', leagueId: string) => {
      const answer = await ask({ type, leagueId });
      // Another league was chosen meanwhile.
      if (shownLeague.current !== leagueId) return;
      if (!answer.ok) return setNote({ ok: false, text: leagueErrorText(t, answer) });
      const { roster, members } = answer;
      // Merges into the newest state, so overlapping roster and member requests keep each other's
      // result. Members of league b arriving over a stored roster of league a start a fresh object
      // with b's members alone.
      setLoaded((known) => ({
        ...(known?.leagueId === leagueId ? known : { leagueId }),
        ...(type === 'rosterList' ? { roster: roster ?? [] } : { members: members ?? [] }),
      }));
    },
    [t],
  );

  /** What follows from an action that went through. */
  async function afterLeagueAction(
    action: LeagueAction,
    answer: Extract<LeagueActionAnswer, { ok: true }>,
  ): Promise<void> {
    const { imported, inviteLink, leagueId } = answer;
    if (action.type === 'inviteCreate') setNote(await inviteNote(t, inviteLink));
    if (imported) setNote({ ok: true, text: t('control.settings.league.msg.imported', imported) });
    if (action.type === 'create' || action.type === 'rename' || action.type === 'delete') {
      await loadLeagues();
      // Before it is on the list it can't be shown.
      if (action.type === 'create' && leagueId) choose(leagueId);
      return;
    }
    if (!('leagueId' in action)) return;
    // These two reload the members; other actions that carry a league id and get this far reload
    // the roster.
    const isAboutPeople = action.type === 'memberInvite' || action.type === 'memberRemove';
    await load(isAboutPeople ? 'memberList' : 'rosterList', action.leagueId);
  }

  /** False when it didn't go through; the note says why. */
  async function act(action: LeagueAction): Promise<boolean> {
    setNote(null);
    setBusy(true);
    const answer = await ask(action);
    // Awaited, so the busy state lasts until the reload is done too.
    if (answer.ok) await afterLeagueAction(action, answer);
    else {
      const { imported } = answer;
      // A failed import may have added some drivers: with added at 3 the note gets a second
      // sentence, with 0 or no count it gets none.
      const partly = imported?.added ? ` ${t('control.settings.league.msg.importedPartly', imported)}` : '';
      // It may have been done before the answer was lost.
      const isUnsure = answer.code === 'timeout';
      const why = isUnsure ? t('control.settings.league.err.timeout') : leagueErrorText(t, answer);
      setNote({ ok: false, text: why + partly });
      // The drivers that were added are on the roster now, though the action failed.
      if (partly && 'leagueId' in action) await load('rosterList', action.leagueId);
    }
    setBusy(false);
    return answer.ok;
  }

  // Just after a switch the loaded data is still the previous league's; null is handed out then,
  // not the wrong roster.
  const current = loaded?.leagueId === chosen ? loaded : null;
  return {
    leagues,
    /** Why the leagues can't be read. */
    listError,
    loadLeagues,
    chosen,
    choose,
    load,
    /** Null until they have come. */
    roster: current?.roster ?? null,
    members: current?.members ?? null,
    act,
    isBusy,
    note,
  };
}

export type LeagueControl = ReturnType<typeof useLeagueActions>;

/**
 * Doesn't reject when the call fails: a rejected call and a bridge without leagueAction both
 * answer unreachable, so callers only check ok.
 */
async function ask(action: LeagueAction): Promise<LeagueActionAnswer> {
  const failed = { ok: false, code: 'unreachable' } as const;
  return (
    (await getBridge()
      .leagueAction?.(action)
      .catch(() => failed)) ?? failed
  );
}

/**
 * A failed copy still counts as ok, since the invitation exists; the link goes into the note to be
 * copied by hand.
 */
async function inviteNote(t: Translate, link: string | undefined): Promise<LeagueNote> {
  if (!link) return { ok: false, text: t('control.settings.league.msg.inviteNoLink') };
  return (await copyText(link))
    ? { ok: true, text: t('control.settings.league.msg.inviteCopied') }
    : { ok: true, text: t('control.settings.league.msg.inviteMade'), link };
}

const ownFailures: Readonly<Partial<Record<string, string>>> = { UNAVAILABLE: 'noSource', MADE_UP: 'madeUp' };

/**
 * Own codes are looked up before the hosted ones: UNAVAILABLE ends in err.noSource. A code known
 * to neither shows its message, or the bare code when that is empty.
 */
export function leagueErrorText(
  t: Translate,
  { code, message }: { readonly code: string; readonly message?: string },
): string {
  const key = ownFailures[code] ?? hostedFailure(code);
  return key
    ? t(`control.settings.league.err.${key}`)
    : t('control.settings.league.err.other', { why: message || code });
}
