/*
 * Lists what loading a set-up would change, so the operator can decide before anything happens.
 * The parent works out the summary; loadChanges turns it into sentences, and the graphics that
 * would be switched are listed apart, as they are included only on request. Without a summary the
 * panel says that the set-up is gone and its load button is disabled. The panel loads nothing
 * itself: onLoad gets the choice about the graphics, and the rest is up to the parent.
 */
import { useState } from 'react';
import { findTheme } from '#common/domain/themes/lookup.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Check } from '../../../core/ui/Check.tsx';
import type { LoadSummary } from '../../../settings/setups/describeSetupLoad.ts';
import { useGraphicNames } from '../../../settings/setups/SwitchedGraphics.tsx';
import { useStudio } from '../StudioContext.ts';
import { Tip } from '../shell/Tip.tsx';

interface Props {
  name: string;
  /** Null when the set-up is gone. */
  summary: LoadSummary | null;
  isBusy: boolean;
  onLoad: (includeArming: boolean) => void;
  onClose: () => void;
}

/** What would change, before it does. */
export function LoadPanel({ name, summary, isBusy, onLoad, onClose }: Props) {
  const t = useTranslate();
  const { loaded, dirty } = useStudio().setups;
  // Unticked at first, so graphics are switched only when asked for. LeagueBar keys the panel by
  // name, so picking another set-up starts unticked again instead of carrying the tick over.
  const [withArming, setWithArming] = useState(false);
  const title = t('control.jask.load.title', { name });
  // An empty list has two meanings: with a summary the panel says that nothing changes, without
  // one it shows no list.
  const changes = summary ? loadChanges(t, summary) : [];
  // The defaults cover both a missing summary and a missing side of the arming, so the lines below
  // can count on two lists.
  const { on = [], off = [] } = summary?.arming ?? {};
  const namesOf = useGraphicNames();
  // Graphics to be switched on come first with a plus, then those to be switched off with a minus:
  // two on and one off give three entries. The tick box shows that count even before it is ticked,
  // the names only afterwards.
  const switched = [...namesOf(on).map((name) => `+ ${name}`), ...namesOf(off).map((name) => `- ${name}`)];
  return (
    <section className="jask-panel" aria-label={title}>
      <div className="jask-panel-head">
        <b>{title}</b>
        {!summary && <p className="jask-unsaved">{t('control.jask.load.gone')}</p>}
        {summary && dirty && loaded && (
          <p className="jask-unsaved">{t('control.jask.load.unsavedWarn', { name: loaded.name })}</p>
        )}
      </div>
      {summary && (
        <ul className="jask-changes">
          {changes.length > 0 ? (
            changes.map((change) => <li key={change}>{change}</li>)
          ) : (
            <li>{t('control.jask.load.nothing')}</li>
          )}
        </ul>
      )}
      <div className="jask-panel-choice">
        {summary && (
          <span className="jask-tipped">
            <Check checked={withArming} onChange={setWithArming}>
              {t('control.jask.load.arming', { n: switched.length })}
            </Check>
            <Tip text={t('control.jask.load.arming.tip')} />
          </span>
        )}
        {withArming && switched.length > 0 && <p className="jask-small">{switched.join(', ')}</p>}
        <span className="jask-keys">
          <Button kind="primary" disabled={!summary} busy={isBusy} onClick={() => onLoad(withArming)}>
            {t('control.jask.league.load')}
          </Button>
          <Button kind="quiet" onClick={onClose}>
            {t('control.jask.cancel')}
          </Button>
          <Tip text={t('control.jask.league.load.tip')} />
        </span>
      </div>
    </section>
  );
}

/**
 * Gives one sentence for each part that changes, in a fixed order, with the catch-all for other
 * changes last. The panel uses the sentences as React keys, so two of them must not read the same.
 */
function loadChanges(t: Translate, summary: LoadSummary): readonly string[] {
  const { theme, partners, wipes, numberArt, roster, standingsLeagueId, championship } = summary;
  // Returns a list of one or none, so that spreading it below leaves no gaps. Undefined counts as
  // unchanged, which covers roster, standingsLeagueId and championship when the summary lacks
  // them.
  const line = (changes: boolean | undefined, key: string, params?: Record<string, string | number>) =>
    changes ? [t(`control.jask.load.${key}`, params)] : [];
  // A theme that can't be found is shown by its id, so the sentence still says what changes.
  const look = (id: string) => findTheme(id)?.name ?? id;
  return [
    ...line(theme.changes, 'theme', { from: look(theme.from), to: look(theme.to) }),
    ...line(partners.changes, 'partners', { n: partners.count }),
    ...line(wipes.changes, 'wipes'),
    ...line(numberArt.changes, 'numberArt', { from: numberArt.from || '-', to: numberArt.to || '-' }),
    ...line(roster?.changes, 'roster', { n: roster?.drivers ?? 0 }),
    ...line(standingsLeagueId?.changes, 'standingsLeague', { to: standingsLeagueId?.to || '-' }),
    ...line(championship?.changes, 'championship', { to: championship?.to || '-' }),
    ...line(summary.otherChanges, 'other'),
  ];
}
