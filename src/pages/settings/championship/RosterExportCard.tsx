/*
 * Leads the operator through an export of drivers to the league's sheet in two steps: ask the
 * bridge for a plan, then confirm it. `RosterExportCard` holds the plan on show, a note and a busy
 * flag, and `RosterExportPlanView` turns the plan into sentences. Writing passes on the plan's
 * fingerprint, so a preview has to come first. What became of the last export arrives apart from
 * that, through the live topic, and is shown by `LastExport`. Reasons and warnings are mapped to
 * text keys by small tables.
 */
import { useState } from 'react';
import type { RosterExportOutcome, RosterExportPreview } from '#common/domain/bridge/championships.ts';
import type { RosterSheetPlan } from '#common/league/points/rosterSheetPlan.ts';
import type { CloudSeasonLink } from '#common/league/points/types.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useFormatLocale, useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { SeasonPicker } from './SeasonPicker.tsx';
import type { SeasonLink } from './seasonLink.ts';
import './championshipTexts.ts';

interface Props {
  championshipId: string;
  /**
   * Without a sheet the card renders nothing at all.
   */
  isSheetLinked: boolean;
  link: CloudSeasonLink | undefined;
  /** Null unlinks. */
  onLink: (link: SeasonLink | null) => void;
  /** The season is chosen here too. */
  showPicker?: boolean;
}

/**
 * Narrowed to the successful answer, so `plan` can be read from the state without asking for `ok`
 * again.
 */
type Plan = Extract<RosterExportPreview, { ok: true }>;

/** Writes the drivers of the linked season into the league's sheet, once the operator has seen what changes there. */
export function RosterExportCard({ championshipId, isSheetLinked, link, onLink, showPicker = true }: Props) {
  const t = useTranslate();
  // Shared with `SeasonPicker`, which sets it through `onBusy`: while seasons are being loaded
  // there, the keys here wait as well.
  const [busy, setBusy] = useState(false);
  const [note, setNote] = useState<string | null>(null);
  const [preview, setPreview] = useState<Plan | null>(null);
  // The topic may speak of another championship; its outcome is then left out and not shown under
  // the wrong one.
  const outcome = useTopic('championship', (topic) =>
    topic.championshipId === championshipId ? topic.sheetSource?.lastRosterExport : undefined,
  );
  // Has to stay below the hooks: React needs the same hooks on each render, even if
  // `isSheetLinked` changes in between.
  if (!isSheetLinked) return null;

  // A plan on show was made for the former season and must not be confirmed for the next one.
  const relink = (next: SeasonLink | null) => {
    setPreview(null);
    onLink(next);
  };
  // Clears the old note and plan first, so a failure can't leave an outdated plan with its key to
  // write.
  const askPlan = async () => {
    setBusy(true);
    setNote(null);
    setPreview(null);
    // If the bridge has no such method, the optional call skips `catch` as well and gives
    // undefined; a rejected call gives null. Both end in `reasonText` without a reason, which says
    // that the sheet is unavailable.
    const answer = await getBridge()
      .previewRosterExport?.(championshipId)
      .catch(() => null);
    setBusy(false);
    if (answer?.ok) setPreview(answer);
    else setNote(reasonText(answer?.reason, t));
  };
  // Sends the fingerprint alone, not the changes. The plan is closed afterwards whatever the
  // answer, so another write needs a new preview.
  const write = async (plan: RosterSheetPlan) => {
    setBusy(true);
    const answer = await getBridge()
      .writeRosterExport?.(championshipId, plan.fingerprint)
      .catch(() => null);
    setBusy(false);
    setPreview(null);
    // Only a missing answer is told here. The outcome line below comes from the topic instead.
    if (!answer) setNote(reasonText(undefined, t));
  };

  return (
    <section className="chp-example" data-testid="roster-export">
      <h3 className="chp-sec-title">{t('control.champ.panel.rosterExport.title')}</h3>
      <p className="chp-hint">{t('control.champ.panel.rosterExport.intro')}</p>
      {link && (
        <p>{t('control.champ.panel.rosterExport.linked', { season: link.seasonName || link.seasonId })}</p>
      )}
      {!link && !showPicker && <p>{t('control.champ.panel.rosterExport.linkAbove')}</p>}
      <div className="chp-bar">
        {showPicker && getBridge().listLeagueSeasons && (
          <SeasonPicker link={link} onLink={relink} busy={busy} onBusy={setBusy} onNote={setNote} />
        )}
        {link && (
          <Button busy={busy} onClick={askPlan}>
            {t('control.champ.panel.rosterExport.preview')}
          </Button>
        )}
        {link && showPicker && (
          <Button kind="quiet" disabled={busy} onClick={() => relink(null)}>
            {t('control.champ.panel.rosterExport.unlink')}
          </Button>
        )}
      </div>
      {preview && (
        <>
          <RosterExportPlanView plan={preview.plan} />
          <div className="chp-bar">
            <Button
              kind="primary"
              busy={busy}
              disabled={!preview.plan.hasWrites}
              onClick={() => void write(preview.plan)}
            >
              {t('control.champ.panel.rosterExport.write')}
            </Button>
            <Button kind="quiet" onClick={() => setPreview(null)}>
              {t('control.champ.panel.rosterExport.cancel')}
            </Button>
          </div>
        </>
      )}
      {note && (
        <p className="chp-hint" role="status">
          {note}
        </p>
      )}
      {outcome && <LastExport outcome={outcome} />}
    </section>
  );
}

/**
 * From the reasons of the bridge to the last part of a text key. A reason that isn't listed falls
 * back to `sheetUnavailable`.
 */
const reasonKeys: Readonly<Record<string, string>> = {
  'no-sheet': 'noSheet',
  'not-linked': 'notLinked',
  'season-unavailable': 'seasonUnavailable',
  'script-outdated': 'scriptOutdated',
  unauthorized: 'unauthorized',
  timeout: 'timeout',
};

function reasonText(reason: string | undefined, t: Translate): string {
  // A missing reason is looked up as '', which has no entry either and so takes the same fallback.
  return t(`control.champ.panel.rosterExport.reason.${reasonKeys[reason ?? ''] ?? 'sheetUnavailable'}`);
}

function LastExport({ outcome }: { outcome: RosterExportOutcome }) {
  const t = useTranslate();
  const locale = useFormatLocale();
  const { result, added, changed, at, reason } = outcome;
  const time = new Date(at).toLocaleTimeString(locale, { hour: '2-digit', minute: '2-digit' });
  // Any other result reads as failed, with its reason put in if there is one. 'script-outdated'
  // would count as failed, too, but is caught below and gets the text of its reason.
  const key = ['written', 'nothing', 'stale'].includes(result) ? result : 'failed';
  return (
    <p className="chp-hint" role="status" data-testid="roster-export-outcome" data-result={result}>
      {result === 'script-outdated'
        ? reasonText(result, t)
        : t(`control.champ.panel.rosterExport.outcome.${key}`, {
            ...{ added, changed, time, reason: reason ? reasonText(reason, t) : '' },
          })}
    </p>
  );
}

/** More would push the keys out of sight. */
const SHOWN_CHANGES = 30;

export function RosterExportPlanView({ plan }: { plan: RosterSheetPlan }) {
  const t = useTranslate();
  // Shortens the keys: `say('add')` reads 'control.champ.panel.rosterExport.add'.
  const say = (key: string, vars?: Record<string, string | number>) =>
    t(`control.champ.panel.rosterExport.${key}`, vars);
  // Adds come before updates, and the limit counts both together: of 20 adds and 15 updates, all
  // the adds and 10 updates are listed, and the line below says 5 more. A driver without a name is
  // shown by id, an empty former value as '-'.
  const changes = [
    ...plan.adds.map(({ car, driver, custId }) => say('add', { car, driver: driver || custId })),
    ...plan.updates.map(({ row, field, before, after }) =>
      say('update', { row, field: say(`field.${field}`), before: before || '-', after }),
    ),
  ];
  // The names serve as text keys, too, so renaming one needs a text to match. Empty lists get no
  // line.
  const counts = { guests: plan.notExported, unmatched: plan.unmatched, conflicts: plan.conflicts };
  return (
    <div data-testid="roster-export-plan">
      <p>
        {say('summary', {
          adds: plan.adds.length,
          updates: plan.updates.length,
          unchanged: plan.unchanged,
          left: plan.leftAlone.length,
        })}
      </p>
      {!plan.hasWrites && <p>{say('nothing')}</p>}
      {changes.length > 0 && (
        <ul className="chp-list plain">
          {changes.slice(0, SHOWN_CHANGES).map((line, index) => (
            <li key={index}>{line}</li>
          ))}
        </ul>
      )}
      {changes.length > SHOWN_CHANGES && <p>{say('more', { n: changes.length - SHOWN_CHANGES })}</p>}
      {Object.entries(counts).map(
        ([key, { length: n }]) =>
          n > 0 && (
            <p key={key} className="chp-hint">
              {say(key, { n })}
            </p>
          ),
      )}
      {plan.warnings.map((warning, index) => (
        <p key={index} className="chp-hint">
          {rosterExportWarningText(warning, t)}
        </p>
      ))}
    </div>
  );
}

/**
 * Looked up by kind without a fallback, unlike `reasonKeys`, so a new kind of warning needs its
 * line here.
 */
const warningKeys = {
  'no-column': 'noColumn',
  'kept-sheet-value': 'keptSheetValue',
  'possible-duplicate': 'possibleDuplicate',
  'car-clash': 'carClash',
} as const;

function rosterExportWarningText(
  { kind, custId, car = '' }: RosterSheetPlan['warnings'][number],
  t: Translate,
): string {
  // Some warnings come without an id or a car; the text then gets an empty string for it.
  return t(`control.champ.panel.rosterExport.warn.${warningKeys[kind]}`, { custId: custId ?? '', car });
}
