import { useEffect, useState } from 'react';
import { useFormatLocale, useTranslate } from '../../../core/texts/useTranslate.ts';
import { Badge } from '../../../core/ui/Badge.tsx';
import { Button } from '../../../core/ui/Button.tsx';
import { Check } from '../../../core/ui/Check.tsx';
import { useSeriesAutoApplySwitch } from '../../../settings/setups/autoApply.ts';
import type { SwitchedKeys } from '../../../settings/setups/describeSetupLoad.ts';
import { SwitchedGraphics } from '../../../settings/setups/SwitchedGraphics.tsx';
import type { LeagueSetups } from '../../../settings/setups/useLeagueSetups.ts';

export interface Asked {
  readonly kind: 'load' | 'delete';
  readonly name: string;
  /** The name of the one that is deleted with it. */
  readonly league?: string | undefined;
}

export interface RowActions {
  readonly ask: (asked: Asked | null) => void;
  /** `told`: which graphics the operator has read that it switches. */
  readonly load: (name: string, options: { includeArming: boolean; told: SwitchedKeys | null }) => void;
  readonly remove: (name: string) => void;
  /** To the league of the session; null = no set-up for it. */
  readonly bind: (name: string | null) => void;
}

interface RowProps {
  name: string;
  savedAt: string;
  setups: LeagueSetups;
  asked: Asked | null;
  actions: RowActions;
  isBusy: boolean;
}

/** One saved set-up, and what is asked before it is loaded or deleted. */
export function SeriesRow({ name, savedAt, setups, asked, actions, isBusy }: RowProps) {
  const t = useTranslate();
  const locale = useFormatLocale();
  const { loaded, dirty, currentLeagueId, leagueBindings } = setups;
  const isLoaded = loaded?.name === name;
  const [loadsAny, setLoadsAny] = useSeriesAutoApplySwitch();
  const isAuto = loadsAny && currentLeagueId > 0 && leagueBindings[currentLeagueId] === name;
  const date = new Date(savedAt);
  return (
    <section className={`nvst-profile ${isLoaded ? 'is-loaded' : ''}`} aria-label={name}>
      <div>
        <b>{name}</b>
        {isLoaded && <Badge tone="ready">{t('control.nv.series.chipLoaded')}</Badge>}
        {isAuto && <Badge>{t('control.nv.series.chipAuto')}</Badge>}
        <span className="nvst-soft">
          {Number.isNaN(date.getTime()) ? savedAt : date.toLocaleDateString(locale, { dateStyle: 'medium' })}
        </span>
        <span className="nvst-keys">
          {currentLeagueId > 0 && (
            <Button
              kind="quiet"
              size="s"
              disabled={isBusy}
              title={t('control.nv.series.autoTitle', { id: currentLeagueId })}
              onClick={() => {
                if (!isAuto) setLoadsAny(true);
                actions.bind(isAuto ? null : name);
              }}
            >
              {t(isAuto ? 'control.nv.series.autoOff' : 'control.nv.series.autoOn')}
            </Button>
          )}
          <Button
            size="s"
            disabled={isBusy || (isLoaded && !dirty)}
            onClick={() => actions.ask({ kind: 'load', name })}
          >
            {t(isLoaded ? 'control.nv.series.reload' : 'control.nv.series.load')}
          </Button>
          <Button
            kind="warn"
            size="s"
            disabled={isBusy}
            aria-label={t('control.nv.series.deleteAria', { name })}
            onClick={() => actions.ask({ kind: 'delete', name })}
          >
            {t('control.nv.series.delete')}
          </Button>
        </span>
      </div>
      {asked?.kind === 'load' && <LoadQuestion name={name} setups={setups} actions={actions} />}
      {asked?.kind === 'delete' && <DeleteQuestion {...asked} actions={actions} />}
    </section>
  );
}

interface LoadProps {
  name: string;
  setups: LeagueSetups;
  actions: RowActions;
}

function LoadQuestion({ name, setups: { describeLoad }, actions }: LoadProps) {
  const t = useTranslate();
  const [includesArming, setIncludesArming] = useState(false);
  const [switched, setSwitched] = useState<SwitchedKeys | null>(null);
  useEffect(() => {
    describeLoad(name).then(
      (summary) => setSwitched(summary?.arming ?? null),
      () => {},
    );
  }, [describeLoad, name]);
  const question = t('control.nv.series.loadAsk', { name });
  return (
    <section className="nvst-ask" aria-label={question}>
      <b>{question}</b>
      <p className="nvst-soft">{t('control.nv.series.loadNote')}</p>
      <Check checked={includesArming} onChange={setIncludesArming}>
        {t('control.nv.series.loadArming')}
      </Check>
      {includesArming && switched && <SwitchedGraphics {...switched} />}
      <span className="nvst-keys start">
        <Button
          kind="primary"
          onClick={() => actions.load(name, { includeArming: includesArming, told: switched })}
        >
          {t('control.nv.series.load')}
        </Button>
        <Button kind="quiet" onClick={() => actions.ask(null)}>
          {t('control.nv.series.cancel')}
        </Button>
      </span>
    </section>
  );
}

function DeleteQuestion({ name, league, actions }: Asked & Pick<RowProps, 'actions'>) {
  const t = useTranslate();
  return (
    <div className="nvst-ask">
      <b>
        {league
          ? t('control.settings.seriesProfiles.deleteLeague', { name, league })
          : t('control.nv.series.deleteAsk', { name })}
      </b>
      <p className="nvst-soft">
        {t(league ? 'control.settings.seriesProfiles.deleteLeagueData' : 'control.nv.series.deleteNote')}
      </p>
      <span className="nvst-keys start">
        <Button kind="warn" onClick={() => actions.remove(name)}>
          {t('control.nv.series.delete')}
        </Button>
        <Button kind="quiet" onClick={() => actions.ask(null)}>
          {t('control.nv.series.cancel')}
        </Button>
      </span>
    </div>
  );
}
