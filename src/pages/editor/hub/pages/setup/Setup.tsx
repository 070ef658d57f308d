import { useEffect, useMemo, useRef, useState } from 'react';
import { useTranslate } from '../../../../core/texts/useTranslate.ts';
import { Button } from '../../../../core/ui/Button.tsx';
import { Loading } from '../../../../core/ui/Empty.tsx';
import { Icon } from '../../../../core/ui/Icon.tsx';
import { hasControlPage, openControlPage } from '../../../../core/windows/controlNavigation.ts';
import { SetupIdentity } from '../../../brand/kit/KitIdentity.tsx';
import { SetupColours } from '../../../brand/kit/SetupColours.tsx';
import type { FindingPlace } from '../../../checks/findings.ts';
import { LookContext, useLook, useLookEditor } from '../../../look/lookEditor.ts';
import { BroadcastPreview } from '../../../preview/BroadcastPreview.tsx';
import { PublishButton } from '../../../publish/PublishButton.tsx';
import { usePublishLook } from '../../../publish/usePublishLook.tsx';
import { goTo } from '../../../state/intent.ts';
import { KitHistory } from '../../../studio/look/KitHistory.tsx';
import { showFinding } from '../../../studio/look/showFinding.ts';
import { saveFailureKey } from '../../../studio/saveStateView.ts';
import { OpenedLook } from '../../looks/OpenedLook.tsx';
import { PageHeading } from '../../PageHeading.tsx';
import { LookPicker } from './LookPicker.tsx';
import { type SetupStep, setupSteps, useSetupProgress } from './progress.ts';
import { withDerivedStrip } from './withDerivedStrip.ts';
import '../pagesTexts.ts';
import './setup.css';

/** Leads from a league's name to its look on air. What is changed is changed in the open look at once. */
export function Setup() {
  return <OpenedLook>{(isOpen) => <Steps isOpen={isOpen} />}</OpenedLook>;
}

function Steps({ isOpen }: { isOpen: boolean }) {
  const t = useTranslate();
  const [{ step }, set] = useSetupProgress();
  const now = setupSteps.indexOf(step);
  /** Somebody has gone to a step himself: the keyboard goes with him. */
  const hasMoved = useRef(false);
  const panel = useRef<HTMLElement>(null);
  const [wantsColours, setWantsColours] = useState(false);
  const word = (key: string, vars = {}) => t(`control.studio.setup.${key}`, vars);
  const name = word(`step.${step}`);
  const move = (next: SetupStep | undefined) => {
    if (!next || next === step) return;
    hasMoved.current = true;
    setWantsColours(false);
    set({ step: next, state: 'open' });
  };
  useEffect(() => {
    if (hasMoved.current) panel.current?.focus({ preventScroll: true });
    panel.current?.closest('main')?.scrollTo({ top: 0 });
  }, [step]);
  const mend = () => {
    move('colours');
    setWantsColours(true);
  };
  return (
    <div className="su">
      <PageHeading title={word('title')} hint={word('sub')}>
        {isOpen && <KitHistory />}
        <Button kind="quiet" onClick={() => set({ step, state: 'skipped' })}>
          {word('skip')}
        </Button>
      </PageHeading>
      <ol className="su-steps" aria-label={word('stepsAria')}>
        {setupSteps.map((one, at) => (
          <li key={one}>
            <button
              type="button"
              aria-current={one === step ? 'step' : undefined}
              data-done={at < now ? '' : undefined}
              onClick={() => move(one)}
            >
              <i>{at < now ? <Icon name="check" size={14} /> : at + 1}</i>
              {word(`step.${one}`)}
            </button>
          </li>
        ))}
      </ol>
      {isOpen ? (
        <section
          ref={panel}
          tabIndex={-1}
          className={`su-panel ${step === 'look' ? 'wide' : ''}`}
          aria-label={word('stepAnnounce', { n: now + 1, total: setupSteps.length, name })}
        >
          <div>
            {step === 'league' && <League />}
            {step === 'look' && <Look />}
            {step === 'colours' && <Colours wantsOwn={wantsColours} />}
            {step === 'publish' && <Publish onMend={mend} onDone={() => set({ step, state: 'done' })} />}
          </div>
          {step !== 'look' && <Preview />}
        </section>
      ) : (
        <Loading />
      )}
      <footer className="su-foot">
        {now > 0 && <Button onClick={() => move(setupSteps[now - 1])}>{word('back')}</Button>}
        {now < setupSteps.length - 1 && (
          <Button kind="primary" onClick={() => move(setupSteps[now + 1])}>
            {word('next')}
          </Button>
        )}
      </footer>
    </div>
  );
}

function Hint({ of }: { of: string }) {
  const t = useTranslate();
  return <p className="su-hint">{t(`control.studio.setup.${of}`)}</p>;
}

function League() {
  return (
    <>
      <Hint of="leagueHint" />
      <SetupIdentity />
    </>
  );
}

function Look() {
  return (
    <>
      <Hint of="lookHint" />
      <LookPicker />
    </>
  );
}

/** `wantsOwn`: something can hardly be read, and the keyboard goes to what mends it. */
function Colours({ wantsOwn }: { wantsOwn: boolean }) {
  const editor = useLookEditor();
  const derived = useMemo(() => withDerivedStrip(editor), [editor]);
  const hasLogo = useLook((look) => Boolean(look.brand?.leagueLogo));
  const box = useRef<HTMLDivElement>(null);
  useEffect(() => {
    if (!wantsOwn) return;
    const target =
      box.current?.querySelector<HTMLElement>('.kit-hard button') ??
      box.current?.querySelector<HTMLElement>('.kit-colour input');
    target?.focus({ preventScroll: true });
    target?.scrollIntoView({ block: 'nearest' });
  }, [wantsOwn]);
  return (
    <LookContext value={derived}>
      <div ref={box}>
        {!hasLogo && <Hint of="coloursNoLogo" />}
        <SetupColours opensOwn={wantsOwn} />
      </div>
    </LookContext>
  );
}

/** The broadcast in the look, with whatever is just being tried out. */
function Preview() {
  const t = useTranslate();
  const look = useLook((now, { tried }) => tried?.look ?? now);
  return (
    <div className="su-preview">
      <BroadcastPreview look={look} label={t('control.studio.brand.preview')} />
    </div>
  );
}

function Publish({ onMend, onDone }: { onMend: () => void; onDone: () => void }) {
  const t = useTranslate();
  const editor = useLookEditor();
  const [published, setPublished] = useState<string | null>(null);
  const show = async (place: FindingPlace) => {
    if (place.kind === 'theme') return onMend();
    if (place.kind === 'save' || (await goTo({ editor: { kind: 'broadcast' } }))) {
      await showFinding(place, editor, t);
    }
  };
  const model = usePublishLook(saveFailureKey, (place) => void show(place), setPublished);
  const canOpen = hasControlPage('overlays');
  return (
    <>
      <Hint of="publishHint" />
      <PublishButton model={model} />
      <p role="status" className="su-published">
        {published !== null && (
          <>
            <Icon name="check" />
            {published}
          </>
        )}
      </p>
      {published !== null && (
        <div className="su-next">
          <p>{t('control.studio.setup.nextHint')}</p>
          <Button kind={canOpen ? 'key' : 'primary'} onClick={onDone}>
            {t('control.studio.setup.done')}
          </Button>
          {canOpen && (
            <Button
              kind="primary"
              onClick={() => {
                openControlPage('overlays');
                onDone();
              }}
            >
              {t('control.studio.setup.openControl')}
            </Button>
          )}
        </div>
      )}
    </>
  );
}
