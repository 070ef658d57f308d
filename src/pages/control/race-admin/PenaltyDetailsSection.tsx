/*
 * Lets the operator pick one of the session's penalties, correct its type and reason, and send
 * both to the overlay hub. The penalty being edited is the pinned one, or the newest while nothing
 * is pinned. The draft is copied from that penalty by an effect and marked with its `seq` as soon
 * as something is typed, which stops the effect from overwriting it. Focusing or typing pins the
 * penalty; attaching drops both the mark and the pin, so the editor follows the newest again.
 */
import equal from 'fast-deep-equal';
import { useEffect, useState } from 'react';
import { penaltyTypes } from '#common/domain/enums.ts';
import type { PenaltyRecord } from '#common/domain/live/raceRecords.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { PENALTY_REASON_LENGTH } from '#common/race/raceControlFeed.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { PanelBlock } from '../../core/ui/PanelBlock.tsx';
import { Select } from '../../core/ui/Select.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import { useBriefState } from '../../core/ui/useBriefState.ts';
import { useKeptState } from '../../core/ui/useKeptState.ts';

const SHOWN = 12;
const DONE_MS = 1500;
/**
 * One shared empty list, so that the fallback is the same reference on every render.
 */
const none: readonly PenaltyRecord[] = [];

/**
 * `typedFor` decides who owns the content: with a `seq` in it the typed words win over that
 * penalty's later revisions, with null the penalty's own values do.
 */
interface Draft extends Pick<PenaltyRecord, 'type'> {
  readonly reason: string;
  /** The penalty that it was typed for; null while it is as the penalty has it. */
  readonly typedFor: number | null;
}
const noDraft: Draft = { type: 'blackFlag', reason: '', typedFor: null };

/** Gives a penalty the name and the reason that graphics show. A newer one doesn't take the editor away. */
export function PenaltyDetailsSection() {
  const t = useTranslate();
  const all = useTopic('session', ({ raceControl }) => raceControl?.penalties ?? none, equal) ?? none;
  const session = useTopic('session', ({ raceControl }) => raceControl?.sessionKey);
  const [draft, setDraft] = useKeptState(`race-admin.penalty.${session}`, noDraft);
  // Starting from the kept draft brings back the penalty it was typed for when the section is
  // mounted again, even if newer ones have come in meanwhile.
  const [pinned, pin] = useState(draft.typedFor);
  const [isAttached, setAttached] = useBriefState(false, DONE_MS);

  // `toReversed` makes a copy, so the list from the topic keeps its order.
  const newest = all.toReversed();
  const pinnedOne = all.find(({ seq }) => seq === pinned);
  const current = pinnedOne ?? newest[0];
  const shown = newest.slice(0, SHOWN);
  // A pinned penalty older than the newest twelve is added at the end, or the select would have no
  // option for its value. With 15 penalties and the oldest pinned, 13 are listed.
  if (pinnedOne && !shown.includes(pinnedOne)) shown.push(pinnedOne);

  const { seq = null, revision } = current ?? {};
  // Loads the draft when another penalty becomes current or the current one gets a new revision.
  // It depends on `revision` so that changes made elsewhere arrive too, but leaves a draft alone
  // that was typed for this very penalty.
  useEffect(() => {
    if (!current || draft.typedFor === seq) return;
    setDraft({ type: current.type, reason: current.reason ?? '', typedFor: null });
  }, [session, seq, revision]);

  // Called on focus, before anything is typed: otherwise a penalty that arrives between the focus
  // and the first key would become current and receive the words.
  const hold = () => {
    // A pin of the session before holds nothing.
    if (!pinnedOne && current) pin(current.seq);
  };
  // Pins first, then marks the draft with the `seq` of the penalty in view, so the effect above
  // won't replace it.
  const edit = (changes: Partial<Draft>) => {
    hold();
    setDraft({ ...draft, ...changes, typedFor: seq });
  };
  // Where the hub client returns false, the draft and the pin stay as they are and the button can
  // be pressed again. A reason of nothing but spaces is sent as null.
  const attach = () => {
    if (!current) return;
    const { type } = draft;
    if (
      !getOverlayHubClient().annotatePenalty({ seq: current.seq, type, reason: draft.reason.trim() || null })
    )
      return;
    // Without the mark, the effect may load the penalty's values again; without the pin, the
    // newest penalty becomes current.
    setDraft({ ...draft, typedFor: null });
    pin(null);
    setAttached(true);
  };

  return (
    <PanelBlock id="ra.penalties" title={t('control.raceadmin.penDetails.title')} summary={all.length}>
      {current ? (
        <>
          <Select
            label={t('control.raceadmin.penDetails.title')}
            value={String(current.seq)}
            options={shown.map((penalty) => ({ value: String(penalty.seq), label: penaltyLine(penalty, t) }))}
            onChange={(next) => {
              // Clearing the mark gives up what was typed for the previous penalty; the changed
              // `seq` then makes the effect load the values of the chosen one.
              pin(Number(next));
              setDraft({ ...draft, typedFor: null });
            }}
          />
          <Select
            label={t('control.raceadmin.penDetails.type')}
            value={draft.type}
            options={penaltyTypes.map((value) => ({
              value,
              label: t(`control.raceadmin.penDetails.typeName.${value}`),
            }))}
            onFocus={hold}
            onChange={(type) => edit({ type })}
          />
          <TextField
            wide
            label={t('control.raceadmin.penDetails.reason')}
            placeholder={t('control.raceadmin.penDetails.reason')}
            maxLength={PENALTY_REASON_LENGTH}
            value={draft.reason}
            onFocus={hold}
            onChange={(reason) => edit({ reason })}
          />
          <Button disabled={isAttached} onClick={attach}>
            {t('control.raceadmin.penDetails.attach')}
            {isAttached && ' ✓'}
          </Button>
          <p className="ra-why">{t('control.raceadmin.penDetails.hint')}</p>
        </>
      ) : (
        <p className="ra-why">{t('control.raceadmin.penDetails.none')}</p>
      )}
    </PanelBlock>
  );
}

/** "#7 A. Driver · L 12 · Drive-through · Simulator · “Contact”". */
function penaltyLine(
  { carNumber, driverName, lap, type, source, cleared, reason }: PenaltyRecord,
  t: Translate,
): string {
  // Parts that don't apply come out as `false` and are filtered away before joining. The lap is
  // compared with null, so lap 0 is still written.
  return [
    `#${carNumber} ${driverName}`,
    lap !== null && t('control.log.lap', { n: lap }),
    t(`control.raceadmin.penDetails.typeName.${type}`),
    t(`control.raceadmin.penDetails.source.${source}`),
    cleared && t('control.raceadmin.penDetails.cleared'),
    reason ? `"${reason}"` : t('control.raceadmin.penDetails.reasonNone'),
  ]
    .filter(Boolean)
    .join(' · ');
}
