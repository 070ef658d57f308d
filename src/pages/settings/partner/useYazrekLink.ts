/*
 * Keeps the form for the scoring service in step with the bridge. A timer asks for the stored
 * state, and the first accepted answer also fills the typed fields; later ones leave typing alone.
 * Changes to what is stored go through `act`, questions to the service through `lookUp`, and both
 * turn exceptions into text for the page. Three refs carry what running async code must see at
 * once: whether the page is gone, whether a lookup has been made, and how many actions have begun.
 * `fieldsFrom` then fits the typed ids to what a discovery found.
 */
import { useEffect, useRef, useState } from 'react';
import type { DiagnoseReport, YazrekDiscovery, YazrekState } from '#common/domain/bridge/scoring.ts';
import { messageOf } from '#common/lib/messageOf.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { trackShownError } from '../../core/windows/trackUsage.ts';
import './partnerTexts.ts';

const ASK_MS = 5000;

export interface YazrekFields {
  readonly organizationId: string;
  readonly seriesId: string;
}

/** The link to the scoring service: what is stored, what is typed, and what the service says of both. */
export function useYazrekLink() {
  const t = useTranslate();
  const [state, setState] = useState<YazrekState | null>(null);
  const [key, setKey] = useState('');
  const [fields, setFields] = useState<YazrekFields>({ organizationId: '', seriesId: '' });
  const [isReplacing, setReplacing] = useState(false);
  const [isBusy, setBusy] = useState(false);
  const [note, setNote] = useState<{ ok: boolean; text: string } | null>(null);
  const [discovery, setDiscovery] = useState<YazrekDiscovery | null>(null);
  const [isManual, setManual] = useState(false);
  const [diagnosis, setDiagnosis] = useState<DiagnoseReport | null>(null);
  const [looking, setLooking] = useState<'discover' | 'diagnose' | null>(null);
  const [lookupError, setLookupError] = useState<string | null>(null);
  const isGone = useRef(false);
  /** Nothing more is looked up unasked then: it would take away what he reads. */
  const hasLookedUp = useRef(false);
  /** Answers to questions from before an action are old. */
  const actions = useRef(0);

  // Overwrites what is typed, so it is kept for moments when the stored ids should win: the first
  // answer, an accepted save and a removal.
  const take = (next: YazrekState) => {
    setState(next);
    setFields({ organizationId: next.organizationId, seriesId: next.seriesId });
  };

  useEffect(() => {
    let isFirst = true;
    // Strict Mode runs the cleanup and then the effect again on the same refs; without this reset
    // the hook would drop its answers from then on.
    isGone.current = false;
    const ask = async () => {
      // If the count is 0 here and a save raises it to 1 before the answer comes, that answer is
      // dropped, or it would put the old state back.
      const asked = actions.current;
      const next = await getBridge()
        .getYazrekState?.()
        .catch(() => null);
      if (!next || isGone.current || asked !== actions.current) return;
      // A failed or dropped answer doesn't count as the first, so the fields are still filled by
      // the next good one.
      if (isFirst) take(next);
      else setState(next);
      isFirst = false;
      // This closure belongs to the first render, where `fields` is blank, so the stored ids are
      // handed over. `lookUp` sets its flag before it awaits, which keeps later rounds from
      // discovering again, even after a failure.
      if (next.configured && !hasLookedUp.current) void discover(next);
    };
    void ask();
    const timer = setInterval(ask, ASK_MS);
    return () => {
      isGone.current = true;
      clearInterval(timer);
    };
  }, []);

  // The effect depends on the boolean, so an error that lasts over many polls is tracked once, and
  // again only after it has gone and come back.
  const hasFailed = state?.status.state === 'error';
  useEffect(() => {
    if (hasFailed) trackShownError('sync_failed');
  }, [hasFailed]);

  /** Null when it failed. */
  async function act(
    step: () => Promise<YazrekState> | undefined,
    done?: string,
  ): Promise<YazrekState | null> {
    actions.current += 1;
    setBusy(true);
    setNote(null);
    try {
      // A bridge without the method gives undefined here, which ends as null like a failure, but
      // without a note.
      const next = await step();
      if (!next || isGone.current) return null;
      setState(next);
      if (done) setNote({ ok: true, text: t(done) });
      return next;
    } catch (error) {
      const why = messageOf(error);
      setNote({ ok: false, text: t('control.settings.yazrek.failed', { error: why }) });
      return null;
    } finally {
      setBusy(false);
    }
  }

  // Undefined stands for an exception as well as for a missing bridge method; `lookupError` is
  // filled only for the former.
  async function lookUp<A>(what: 'discover' | 'diagnose', step: () => Promise<A> | undefined) {
    hasLookedUp.current = true;
    setLooking(what);
    setLookupError(null);
    try {
      return await step();
    } catch (error) {
      setLookupError(messageOf(error));
      return undefined;
    } finally {
      setLooking(null);
    }
  }

  async function discover(from: YazrekFields = fields): Promise<void> {
    setDiagnosis(null);
    const apiKey = key.trim();
    // An empty object asks without a key; a typed one is sent along although it isn't saved yet.
    const found = await lookUp('discover', () => getBridge().discoverYazrek?.(apiKey ? { apiKey } : {}));
    if (!found || isGone.current) return;
    setDiscovery(found);
    setManual(false);
    // The updater sees what was typed while the service was answering and prefers it once it has
    // an organisation. A discovery that isn't ok is still kept above, but leaves the fields alone.
    if (found.ok) setFields((typed) => fieldsFrom(found, typed.organizationId ? typed : from));
  }

  return {
    state,
    key,
    setKey,
    fields,
    isReplacing,
    isBusy,
    note,
    discovery,
    diagnosis,
    looking,
    lookupError,
    isManual,
    typeByHand: () => setManual(true),
    replaceKey(on: boolean) {
      setReplacing(on);
      // Cleared both ways, so a half typed key isn't sent after replacing was called off.
      setKey('');
    },
    /** Another series has yet to be tried. */
    setFields(next: YazrekFields) {
      // The state setter, not this method: a shorthand method doesn't bind its own name.
      setFields(next);
      setDiagnosis(null);
    },
    discover: () => void discover(),
    async diagnose() {
      const apiKey = key.trim();
      const seriesId = fields.seriesId.trim();
      // Spreading an empty string adds nothing, so a blank key with series s gives `{ seriesId:
      // 's' }`.
      const asked = { ...(apiKey && { apiKey }), ...(seriesId && { seriesId }) };
      const report = await lookUp('diagnose', () => getBridge().diagnoseYazrek?.(asked));
      if (!isGone.current && report !== undefined) setDiagnosis(report);
    },
    async save() {
      const apiKey = key.trim();
      const organizationId = fields.organizationId.trim();
      const seriesId = fields.seriesId.trim();
      // A stored key is enough, so another series can be saved without typing the key again.
      if (!(apiKey || state?.maskedKey) || !organizationId || !seriesId) {
        return setNote({ ok: false, text: t('control.settings.yazrek.incomplete') });
      }
      const next = await act(
        () => getBridge().setYazrekCredentials?.({ apiKey, organizationId, seriesId }),
        'control.settings.yazrek.saved',
      );
      if (!next) return;
      // What was typed stays while it isn't stored.
      if (!next.configured) return setNote({ ok: false, text: t('control.settings.yazrek.rejected') });
      take(next);
      setKey('');
      setReplacing(false);
    },
    async forget() {
      const next = await act(() => getBridge().clearYazrekCredentials?.(), 'control.settings.yazrek.cleared');
      if (!next) return;
      take(next);
      setDiscovery(null);
      setDiagnosis(null);
    },
    // Only the state is renewed, so a chosen but unsaved series survives the toggle.
    enable: (on: boolean) => void act(() => getBridge().setYazrekEnabled?.(on)),
    refresh: () => void act(() => getBridge().refreshYazrekNow?.()),
    /** False when the service can't be asked there. */
    async setAddress(address: string): Promise<boolean> {
      const next = await act(() => getBridge().setYazrekAddress?.(address));
      const isTaken = next?.address === address.trim().replace(/\/+$/, '');
      if (next && !isTaken) setNote({ ok: false, text: t('control.settings.yazrek.address.unsafe') });
      // The organisations found came from the address before.
      if (isTaken) setDiscovery(null);
      return isTaken;
    },
  };
}

export type YazrekLink = ReturnType<typeof useYazrekLink>;

/** What there is only one of needs no choice. */
export function fieldsFrom({ organizations }: YazrekDiscovery, typed: YazrekFields): YazrekFields {
  const only = organizations.length === 1 ? organizations[0] : undefined;
  const organization =
    organizations.find(({ organizationId }) => organizationId === typed.organizationId) ?? only;
  // Nothing matches and there are several organisations, or none at all: the typed ids stay.
  if (!organization) return typed;
  const { organizationId, series } = organization;
  const isKnown = series.some(({ seriesId }) => seriesId === typed.seriesId);
  const onlySeries = series.length === 1 ? (series[0]?.seriesId ?? '') : '';
  // A series unknown to this organisation gives way to its single one, or to a blank when there
  // are several or none.
  return { organizationId, seriesId: isKnown ? typed.seriesId : onlySeries };
}
