/*
 * Shows the decisions of the league's stewards in a panel and lets a race administrator hand one
 * over through onApply; nothing is sent to the simulator from here. The outer component checks
 * whether a round is on tonight and whether the bridge can answer, and mounts the polling part
 * only then, so no timer runs otherwise. The polling part asks at once and then once a minute, and
 * holds the list together with the key of an error text. Each row finds its car in the live
 * standings, which decides whether its button works.
 */
import { useCallback, useEffect, useState } from 'react';
import type { StewardDecision } from '#common/domain/bridge/reports.ts';
import { carByCustId } from '#common/race/carTables.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Badge } from '../../core/ui/Badge.tsx';
import { Button } from '../../core/ui/Button.tsx';
import { PanelBlock } from '../../core/ui/PanelBlock.tsx';

const POLL_MS = 60_000;

/**
 * Text keys for the reasons of a refused answer. A reason that isn't listed falls back to the
 * general error text in fetchDecisions, so a new one still shows something.
 */
const errorKeys: Readonly<Record<string, string>> = {
  signedOut: 'control.stewards.send.err.signedOut',
  forbidden: 'control.stewards.decisions.forbidden',
  stewardingOff: 'control.stewards.send.err.stewardingOff',
  noRound: 'control.stewards.send.err.noRound',
  notFound: 'control.stewards.send.err.noRound',
  noLeague: 'control.stewards.send.err.elsewhere',
};
/**
 * Kinds with a text of their own; Decision shows others as "other". A kind added here needs its
 * text as well.
 */
const kinds = ['penalty', 'warning', 'disqualification', 'suspension'];

interface Props {
  /** Takes the car and what may be said in public. */
  onApply: (carIdx: number, text: string) => void;
}

/** What the stewards of the league have decided; only on the night of a round. */
export function StewardDecisionsSection({ onApply }: Props) {
  const isRoundTonight = useTopic('championship', ({ tonightRound }) => Boolean(tonightRound)) ?? false;
  // The topic hook stands above this return, so React sees the same hooks in each render.
  if (!isRoundTonight || !getBridge().stewardDecisions) return null;
  return <Decisions onApply={onApply} />;
}

function Decisions({ onApply }: Props) {
  const t = useTranslate();
  const [decisions, setDecisions] = useState<readonly StewardDecision[]>([]);
  const [error, setError] = useState<string | null>(null);
  // The empty list keeps this function the same between renders. Otherwise the effect below would
  // fetch and start its timer anew after each state change.
  const fetchDecisions = useCallback(async () => {
    const answer = await getBridge()
      .stewardDecisions?.()
      .catch(() => undefined);
    // A failed call leaves the last list and error standing until the next poll. A refusal is an
    // answer: with three decisions shown, "forbidden" empties the list and sets its text.
    if (!answer) return;
    setDecisions(answer.ok ? answer.decisions : []);
    setError(answer.ok ? null : (errorKeys[answer.reason] ?? 'control.stewards.send.err.error'));
  }, []);
  useEffect(() => {
    void fetchDecisions();
    const timer = setInterval(() => void fetchDecisions(), POLL_MS);
    return () => clearInterval(timer);
  }, [fetchDecisions]);

  // A refusal empties the list too, so the text for "none" also asks that there is no error.
  return (
    <PanelBlock
      id="ra.decisions"
      title={t('control.stewards.decisions.title')}
      summary={decisions.length > 0 ? decisions.length : ''}
      defaultOpen
    >
      <p className="ra-why">{t('control.stewards.decisions.hint')}</p>
      {error && <p className="ra-error">{t(error)}</p>}
      {!error && decisions.length === 0 && <p className="ra-why">{t('control.stewards.decisions.none')}</p>}
      {decisions.map((decision) => (
        <Decision key={decision.reportId} decision={decision} onApply={onApply} />
      ))}
    </PanelBlock>
  );
}

function Decision({ decision, onApply }: Props & { decision: StewardDecision }) {
  const t = useTranslate();
  const { custId, carNumber, driverName, kind, penaltyPoints, summary, publicSummary, postRace, fromApp } =
    decision;
  // An index of 0 survives the ?? here, which is why the button compares with null instead of
  // testing for a falsy value.
  const raced = useTopic('standings', ({ cars }) => carByCustId(cars, custId)?.carIdx) ?? null;
  const kindName = t(`control.stewards.decisions.kind.${kinds.includes(kind) ? kind : 'other'}`);
  return (
    <div className="ra-decision">
      <span>
        <b>{[carNumber && `#${carNumber}`, driverName].filter(Boolean).join(' ')}</b> {kindName}
        {penaltyPoints !== 0 && ` (${penaltyPoints})`}
      </span>
      {postRace ? (
        <span title={t('control.stewards.decisions.postRaceTitle')}>
          <Badge>{t('control.stewards.decisions.postRace')}</Badge>
        </span>
      ) : (
        <Button
          size="s"
          disabled={raced === null}
          title={t(
            raced === null
              ? 'control.stewards.decisions.notInSession'
              : 'control.stewards.decisions.applyTitle',
          )}
          onClick={() => raced !== null && onApply(raced, publicSummary ?? '')}
        >
          {t('control.stewards.decisions.apply')}
        </Button>
      )}
      {(summary || fromApp) && (
        <small>
          {[summary, fromApp && t('control.stewards.decisions.fromApp')].filter(Boolean).join(' · ')}
        </small>
      )}
    </div>
  );
}
