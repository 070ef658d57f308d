/*
 * Shows which machine confirms the results of a championship and lets the operator switch that on
 * or off for this one. `read` fetches the state through the bridge, while `turnOn` and `turnOff`
 * both go through `change`, which takes the answer in. Switching on first asks in the risk dialog;
 * if another machine turns out to hold the job, it is kept as `rival` and a second dialog offers
 * the move. `asked` numbers the calls, so that only the newest one may set the state.
 */
import { useEffect, useRef, useState } from 'react';
import type { AutoConfirmAnswer, AutoConfirmInfo } from '#common/domain/bridge/league.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { useFormatLocale, useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Check } from '../../core/ui/Check.tsx';
import { Message } from '../../core/ui/Message.tsx';
import { AutoConfirmMoveDialog } from './AutoConfirmMoveDialog.tsx';
import { AutoConfirmRiskDialog } from './AutoConfirmRiskDialog.tsx';
import './leagueDeskTexts.ts';
import './league.css';

interface Props {
  championshipId: string;
  /** Empty while it isn't known. */
  leagueName: string;
}

type Holder = NonNullable<AutoConfirmInfo['holder']>;
type Failure = Extract<AutoConfirmAnswer, { ok: false }>;

/**
 * Stands in for a bridge that lacks the method and for a call that was rejected, so callers meet
 * one kind of failure.
 */
const failed: Failure = { ok: false, reason: 'error' };

/** Names this machine as the one of the league that confirms results by itself. */
export function AutoConfirmControl({ championshipId, leagueName }: Props) {
  const t = useTranslate();
  const locale = useFormatLocale();
  const [answer, setAnswer] = useState<AutoConfirmAnswer | null>(null);
  // Kept apart from `answer`, so the last known state stays in view. While it is set the box is
  // locked, until a retry has cleared it.
  const [refusal, setRefusal] = useState<string | null>(null);
  const [isBusy, setBusy] = useState(false);
  const [question, ask] = useState<'risk' | 'move' | null>(null);
  /** Another machine does it, and the operator wanted this one to. */
  const [rival, setRival] = useState<Holder | null>(null);
  // Holds the choice from the risk dialog for the move as well, which doesn't ask again. As a ref
  // it can be read in the same click that sets it; state would still give the old value.
  const postToDiscord = useRef(false);
  const asked = useRef(0);

  const read = async () => {
    const turn = ++asked.current;
    setRefusal(null);
    const next = await getBridge()
      .leagueAutoConfirmGet?.(championshipId)
      .catch(() => failed);
    // If the championship changes while call 1 is under way, the new read is call 2, and the late
    // answer to 1 is dropped.
    if (turn === asked.current) setAnswer(next ?? failed);
  };
  useEffect(() => {
    // Without an answer nothing is drawn, so the state of the former championship doesn't stand
    // under the new one.
    setAnswer(null);
    setRival(null);
    ask(null);
    void read();
  }, [championshipId]);

  // Gives the info only if the call succeeded and is still the newest; `null` stands for a failure
  // and for an outdated answer alike.
  const change = async (call: Promise<AutoConfirmAnswer> | undefined): Promise<AutoConfirmInfo | null> => {
    const turn = ++asked.current;
    setBusy(true);
    const next = (await call?.catch(() => failed)) ?? failed;
    // Done before the check of the turn, as an outdated call would otherwise leave the buttons
    // busy.
    setBusy(false);
    ask(null);
    if (turn !== asked.current) return null;
    // Being signed out replaces the whole answer and with it the control. Other failures leave the
    // answer alone and only set the refusal.
    if (next.ok || next.reason === 'signedOut') {
      setRefusal(null);
      setAnswer(next);
      return next.ok ? next.info : null;
    }
    const usual = next.reason === 'forbidden' ? 'hint' : 'error';
    // `||` and not `??`: an empty message gets the usual text too.
    setRefusal(next.message || t(`control.champ.autoConfirm.${usual}`));
    return null;
  };
  // The time is given only for a move: it is the `enabledAt` of the rival the operator was shown.
  // Without it the field is left out of the request.
  const turnOn = async (moveFromEnabledAt?: string) => {
    const info = await change(
      getBridge().leagueAutoConfirmSet?.({
        championshipId,
        postToDiscord: postToDiscord.current,
        ...(moveFromEnabledAt && { moveFromEnabledAt }),
      }),
    );
    // The call can succeed and still report another machine as the holder. That is no failure but
    // the case in which the move is offered.
    const isHeld = info?.status === 'held' && info.holder?.thisMachine === false;
    setRival(isHeld ? info.holder : null);
  };
  const turnOff = async (expectEnabledAt: string) => {
    const info = await change(getBridge().leagueAutoConfirmOff?.({ championshipId, expectEnabledAt }));
    // If the job is still held after switching off, the state is read once more.
    if (info?.status === 'held') await read();
  };

  if (!answer) return null;
  if (!answer.ok) {
    // Where the feature doesn't apply, the control is absent instead of showing an error.
    if (answer.reason === 'unsupported' || answer.reason === 'notOfficial') return null;
    return <Unread failure={answer} onRetry={() => void read()} />;
  }
  const { info } = answer;
  const { holder, canManage } = info;
  const isHere = holder?.thisMachine === true;
  const timeOf = (at: string) =>
    new Date(at).toLocaleString(locale, { dateStyle: 'medium', timeStyle: 'short' });
  const about = ({ machineLabel, enabledAt }: Holder) => ({ pc: machineLabel, time: timeOf(enabledAt) });
  return (
    <section className="lac" data-state={isHere ? 'on' : holder ? 'other' : 'off'}>
      <Check
        checked={isHere}
        disabled={isBusy || refusal !== null || !canManage}
        onChange={(on) => (on ? ask('risk') : void turnOff(holder?.enabledAt ?? ''))}
      >
        {t('control.champ.autoConfirm.label')}
      </Check>
      {!canManage && <p>{t('control.champ.autoConfirm.notStaff')}</p>}
      {hints(t, info, about).map((hint) => (
        <p key={hint}>{hint}</p>
      ))}
      {refusal && (
        <>
          <Message>{refusal}</Message>
          <Button size="s" onClick={() => void read()}>
            {t('control.champ.autoConfirm.retry')}
          </Button>
        </>
      )}
      {rival && (
        <div className="lac-rival" role="alert">
          <span>{t('control.champ.autoConfirm.heldBy', about(rival))}</span>
          <Button size="s" disabled={isBusy} onClick={() => ask('move')}>
            {t('control.champ.autoConfirm.move')}
          </Button>
          <Button size="s" kind="quiet" onClick={() => setRival(null)}>
            {t('control.champ.autoConfirm.cancel')}
          </Button>
        </div>
      )}
      {question === 'risk' && (
        <AutoConfirmRiskDialog
          leagueName={leagueName}
          busy={isBusy}
          onCancel={() => ask(null)}
          onConfirm={(posts) => {
            postToDiscord.current = posts;
            void turnOn();
          }}
        />
      )}
      {question === 'move' && rival && (
        <AutoConfirmMoveDialog
          pc={rival.machineLabel}
          busy={isBusy}
          onCancel={() => ask(null)}
          onConfirm={() => void turnOn(rival.enabledAt)}
        />
      )}
    </section>
  );
}

/**
 * Signed out, there is only the notice, without a retry; for other failures the bridge's own
 * message goes before the usual one.
 */
function Unread({ failure, onRetry }: { failure: Failure; onRetry: () => void }) {
  const t = useTranslate();
  if (failure.reason === 'signedOut') return <p>{t('control.champ.autoConfirm.signedOut')}</p>;
  return (
    <div className="lac">
      <Message>{failure.message || t('control.champ.autoConfirm.error')}</Message>
      <Button size="s" onClick={onRetry}>
        {t('control.champ.autoConfirm.retry')}
      </Button>
    </div>
  );
}

function hints(
  t: Translate,
  { holder, movedAway }: AutoConfirmInfo,
  about: (holder: Holder) => Record<string, string>,
): string[] {
  // The note about the move is dropped once this machine holds the job again.
  const moved =
    movedAway && !holder?.thisMachine ? [t('control.champ.autoConfirm.movedAway', { pc: movedAway.to })] : [];
  // Without a holder the general hint is shown. With one, who holds it and how Discord is served
  // are joined into a single line, after the note about a move if there is one.
  if (!holder) return [...moved, t('control.champ.autoConfirm.hint')];
  const where = holder.thisMachine ? 'onHere' : 'heldBy';
  const posts = holder.postToDiscord ? 'discordAuto' : 'discordManual';
  return [
    ...moved,
    `${t(`control.champ.autoConfirm.${where}`, about(holder))} ${t(`control.champ.autoConfirm.${posts}`)}`,
  ];
}
