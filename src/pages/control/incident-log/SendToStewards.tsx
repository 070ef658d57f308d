/*
 * Lets the operator report one incident to the stewards, with an optional note. SendToStewards
 * chooses between a mark that it is sent, nothing at all, and a button that opens ReportForm in a
 * float. The form sends through the bridge and closes itself on a good answer; otherwise it stays
 * open with the words that refusalText finds for the reason. Whether the incident is sent comes
 * from the caller and isn't set here.
 */
import { useRef, useState } from 'react';
import type { SessionKind } from '#common/domain/enums.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Float } from '../../core/ui/Float.tsx';
import { TextArea } from '../../core/ui/TextArea.tsx';
import { useKeptState } from '../../core/ui/useKeptState.ts';

interface Props {
  incidentId: number;
  isSent: boolean;
  carIdxs: number[];
  /** Who drove them then, in the same order; 0: not known. */
  custIds: number[];
  sessionKind: SessionKind;
  /**
   * Zero or less is left out of the report.
   */
  lap: number;
  sessionTime: number;
}

/**
 * The limit applies to what is typed, before the note is trimmed.
 */
const MAX_NOTE = 900;

/** Files the incident with the league's stewards; only on the night of a round. */
export function SendToStewards({ isSent, ...incident }: Props) {
  const t = useTranslate();
  // As long as the topic yields nothing, this counts as no round, and the button stays away.
  const isRoundTonight = useTopic('championship', ({ tonightRound }) => Boolean(tonightRound)) ?? false;
  const key = useRef<HTMLButtonElement>(null);
  // Doubles as the open state: null is closed, an element is what the float hangs from.
  const [anchor, setAnchor] = useState<HTMLElement | null>(null);
  // Comes before the check for a round, so the mark remains when no round is on tonight.
  if (isSent) return <span className="inl-sent stays">{t('control.stewards.send.sent')}</span>;
  // The bridge need not offer this method; without it there is nothing a button could do.
  if (!isRoundTonight || !getBridge().stewardReportSend) return null;
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: keeps the line from hearing what is pressed here.
    // biome-ignore lint/a11y/useKeyWithClickEvents: the same.
    <span
      className="inl-send"
      onClick={(event) => event.stopPropagation()}
      onDoubleClick={(event) => event.stopPropagation()}
    >
      <Button
        ref={key}
        kind="quiet"
        size="s"
        icon="gavel"
        label={t('control.stewards.send.title')}
        aria-expanded={anchor !== null}
        onClick={() => setAnchor(anchor ? null : key.current)}
      />
      {anchor && (
        <Float anchor={anchor} placement="bottom-end" onClose={() => setAnchor(null)}>
          <ReportForm
            {...incident}
            onClose={() => {
              // The focused form goes away with the float, so focus is put back on the button for
              // those who work by keyboard.
              setAnchor(null);
              key.current?.focus();
            }}
          />
        </Float>
      )}
    </span>
  );
}

function ReportForm({ lap, onClose, ...incident }: Omit<Props, 'isSent'> & { onClose: () => void }) {
  const t = useTranslate();
  // The key joins id and session time, so an incident with the same id but another time gets a
  // draft of its own.
  const [note, setNote] = useKeptState(
    `incident-log.report.${incident.incidentId}.${incident.sessionTime}`,
    '',
  );
  const [isSending, setSending] = useState(false);
  const [error, setError] = useState<string | null>(null);
  // Clears the last refusal, sends, and either shows the new refusal or closes. The button is busy
  // in between.
  const send = async () => {
    setError(null);
    setSending(true);
    // A note of nothing but spaces is dropped from the report altogether.
    const text = note.trim();
    // A missing method and a rejected promise both end as undefined, which is then treated like a
    // refusal without a reason. The optional call skips the catch as well when the method isn't
    // there.
    const answer = await getBridge()
      .stewardReportSend?.({
        ...incident,
        ...(lap > 0 && { lap }),
        ...(text && { note: text }),
      })
      .catch(() => undefined);
    // Reset before the answer is looked at, so that after a refusal the form can be sent again.
    setSending(false);
    if (!answer?.ok) return setError(refusalText(answer, t));
    onClose();
  };
  return (
    <div
      role="dialog"
      aria-label={t('control.stewards.send.title')}
      className="inl-report"
      onKeyDown={(event) => event.key === 'Escape' && onClose()}
    >
      <TextArea
        autoFocus
        rows={2}
        maxLength={MAX_NOTE}
        label={t('control.stewards.send.noteLabel')}
        placeholder={t('control.stewards.send.notePlaceholder')}
        value={note}
        onChange={setNote}
      />
      <p className="ui-faint">{t('control.stewards.send.hint')}</p>
      {error && (
        <p className="inl-error" role="alert">
          {error}
        </p>
      )}
      <Button size="s" busy={isSending} onClick={() => void send()}>
        {t(isSending ? 'control.stewards.send.sending' : 'control.stewards.send.confirm')}
      </Button>
    </div>
  );
}

/**
 * Several reasons may share a text: notFound reads like noRound, and receiver like noLeague.
 */
const reasons: Readonly<Record<string, string>> = {
  signedOut: 'control.stewards.send.err.signedOut',
  forbidden: 'control.stewards.send.err.forbidden',
  invalid: 'control.stewards.send.err.invalid',
  stewardingOff: 'control.stewards.send.err.stewardingOff',
  noRound: 'control.stewards.send.err.noRound',
  notFound: 'control.stewards.send.err.noRound',
  noCars: 'control.stewards.send.err.noCars',
  noLeague: 'control.stewards.send.err.elsewhere',
  receiver: 'control.stewards.send.err.elsewhere',
};

/**
 * Turns an answer that isn't ok into one line for the operator. An undefined answer or a reason
 * outside the table gets the general error.
 */
export function refusalText(
  answer: { readonly reason: string; readonly message?: string } | undefined,
  t: Translate,
): string {
  const { reason = '', message } = answer ?? {};
  const text = t(reasons[reason] ?? 'control.stewards.send.err.error');
  // The answer's own message is added for these two reasons only; for the others it is dropped.
  return message && (reason === 'forbidden' || reason === 'invalid') ? `${text} ${message}` : text;
}
