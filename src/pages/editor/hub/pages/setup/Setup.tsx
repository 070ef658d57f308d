/*
 * Walks the operator through the steps that give a league its look and publish it. The current
 * step and the state of the whole set-up live in the shared progress, which `HomeOrSetup` also
 * reads: setting 'skipped' or 'done' there brings the home page back. The steps edit the open look
 * itself, so the preview beside them follows at once and there is nothing to hand over at the end.
 * A finding while publishing can lead back to the colours.
 */
import { useEffect, useLayoutEffect, useMemo, useRef, useState } from 'react';
import { useTranslate } from '../../../../core/texts/useTranslate.ts';
import { Button } from '../../../../core/ui/Button.tsx';
import { Loading } from '../../../../core/ui/Empty.tsx';
import { Icon } from '../../../../core/ui/Icon.tsx';
import { hasControlPage, openControlPage } from '../../../../core/windows/controlNavigation.ts';
import { SetupIdentity } from '../../../brand/kit/KitIdentity.tsx';
import { SetupColours } from '../../../brand/kit/SetupColours.tsx';
import { Ground } from '../../../canvas/Backdrop.tsx';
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
  // The heading and the steps are drawn before the look is open; only the panel waits for it.
  return <OpenedLook>{(isOpen) => <Steps isOpen={isOpen} />}</OpenedLook>;
}

function Steps({ isOpen }: { isOpen: boolean }) {
  const t = useTranslate();
  const [{ step }, set] = useSetupProgress();
  // Steps before this one are shown with a check mark by their place alone, whether or not
  // anything was changed in them.
  const now = setupSteps.indexOf(step);
  /** Somebody has gone to a step himself: the keyboard goes with him. */
  const hasMoved = useRef(false);
  const panel = useRef<HTMLElement>(null);
  // True only when publishing has sent the operator back to the colours.
  const [wantsColours, setWantsColours] = useState(false);
  const name = t(`control.studio.setup.step.${step}`);
  const move = (next: SetupStep | undefined) => {
    // At either end there is no neighbouring step, and pressing the current one changes nothing.
    if (!next || next === step) return;
    hasMoved.current = true;
    // Cleared on every move, so that an ordinary visit to the colours doesn't pull the focus into
    // them.
    setWantsColours(false);
    set({ step: next, state: 'open' });
  };
  // Before the step's own effects: it may lead on to what is to be mended.
  useLayoutEffect(() => {
    // When the page opens nobody has moved yet, and the focus is left alone. Scrolling is held
    // back here because the next line puts the page at its top.
    if (hasMoved.current) panel.current?.focus({ preventScroll: true });
    panel.current?.closest('.hub-main')?.scrollTo({ top: 0 });
  }, [step]);
  // The order matters: `move` clears the wish for colours, and the last setting wins. The other
  // way round it would end up false. The panel gets the focus first, then the effect in `Colours`
  // passes it on to the control.
  const mend = () => {
    move('colours');
    setWantsColours(true);
  };
  return (
    <div className="su">
      <PageHeading title={t('control.studio.setup.title')} hint={t('control.studio.setup.sub')}>
        {isOpen && <KitHistory />}
        <Button kind="quiet" onClick={() => set({ step, state: 'skipped' })}>
          {t('control.studio.setup.skip')}
        </Button>
      </PageHeading>
      <ol className="su-steps" aria-label={t('control.studio.setup.stepsAria')}>
        {setupSteps.map((one, at) => (
          <li key={one}>
            <button
              type="button"
              aria-current={one === step ? 'step' : undefined}
              data-done={at < now ? '' : undefined}
              onClick={() => move(one)}
            >
              <i>{at < now ? <Icon name="check" size={14} /> : at + 1}</i>
              {t(`control.studio.setup.step.${one}`)}
            </button>
          </li>
        ))}
      </ol>
      {isOpen ? (
        <section
          ref={panel}
          tabIndex={-1}
          className={`su-panel ${step === 'look' ? 'wide' : ''}`}
          aria-label={t('control.studio.setup.stepAnnounce', { n: now + 1, total: setupSteps.length, name })}
        >
          <div>
            {step === 'league' && <League />}
            {step === 'look' && <Look />}
            {step === 'colours' && <Colours wantsOwn={wantsColours} />}
            {step === 'publish' && (
              <Publish
                onMend={mend}
                onPublished={() => set({ step, state: 'published' })}
                onDone={() => set({ step, state: 'done' })}
              />
            )}
          </div>
          {step !== 'look' && <Preview />}
        </section>
      ) : (
        <Loading />
      )}
      <footer className="su-foot">
        {now > 0 && (
          <Button onClick={() => move(setupSteps[now - 1])}>{t('control.studio.setup.back')}</Button>
        )}
        {now < setupSteps.length - 1 && (
          <Button kind="primary" onClick={() => move(setupSteps[now + 1])}>
            {t('control.studio.setup.next')}
          </Button>
        )}
      </footer>
    </div>
  );
}

function Hint({ children }: { children: string }) {
  return <p className="su-hint">{children}</p>;
}

function League() {
  const t = useTranslate();
  return (
    <>
      <Hint>{t('control.studio.setup.leagueHint')}</Hint>
      <SetupIdentity />
    </>
  );
}

function Look() {
  const t = useTranslate();
  return (
    <>
      <Hint>{t('control.studio.setup.lookHint')}</Hint>
      <LookPicker />
    </>
  );
}

/** `wantsOwn`: something can hardly be read, and the keyboard goes to what mends it. */
function Colours({ wantsOwn }: { wantsOwn: boolean }) {
  const t = useTranslate();
  const editor = useLookEditor();
  // Kept between renders, so the controls below don't get a new context value each time. They work
  // on this derived editor, while this component's own `useLook` still reads the outer one.
  const derived = useMemo(() => withDerivedStrip(editor), [editor]);
  const hasLogo = useLook((look) => Boolean(look.brand?.leagueLogo));
  const box = useRef<HTMLDivElement>(null);
  // An ordinary effect, which runs after the layout effect in `Steps` has focused the panel;
  // otherwise the panel would take the focus back.
  useEffect(() => {
    if (!wantsOwn) return;
    // A button that mends what is hard to read comes first, then the first colour field. If
    // neither is there, the focus stays on the panel.
    const target =
      box.current?.querySelector<HTMLElement>('.kit-hard button') ??
      box.current?.querySelector<HTMLElement>('.kit-colour input');
    // Focused without scrolling, then scrolled by as little as it takes to show the control.
    target?.focus({ preventScroll: true });
    target?.scrollIntoView({ block: 'nearest' });
  }, [wantsOwn]);
  return (
    <LookContext value={derived}>
      <div ref={box}>
        {!hasLogo && <Hint>{t('control.studio.setup.coloursNoLogo')}</Hint>}
        <SetupColours opensOwn={wantsOwn} />
      </div>
    </LookContext>
  );
}

/** The broadcast in the look, with whatever is just being tried out. */
function Preview() {
  const t = useTranslate();
  // A look being tried out wins over the stored one; once it is gone, the preview falls back by
  // itself.
  const look = useLook((now, { tried }) => tried?.look ?? now);
  return (
    <div className="su-preview">
      <Ground kind="look" own={null} />
      <BroadcastPreview look={look} label={t('control.studio.brand.preview')} />
    </div>
  );
}

interface PublishProps {
  /** Something can hardly be read. */
  onMend: () => void;
  /**
   * Notes that the look is out but keeps the step open, so that the way on can be shown. If the
   * page is left at that point, `HomeOrSetup` turns 'published' into 'done' on the next visit.
   */
  onPublished: () => void;
  /**
   * Ends the set-up, and the home page takes its place.
   */
  onDone: () => void;
}

function Publish({ onMend, onPublished, onDone }: PublishProps) {
  const t = useTranslate();
  const editor = useLookEditor();
  // The text of the last success. Null until then, which also hides the buttons that lead on.
  const [published, setPublished] = useState<string | null>(null);
  // A finding about the theme is mended within the set-up. One about saving is shown from here;
  // for the others the broadcast editor is opened first, and if that doesn't come about, nothing
  // is shown.
  const show = async (place: FindingPlace) => {
    if (place.kind === 'theme') return onMend();
    if (place.kind === 'save' || (await goTo({ editor: { kind: 'broadcast' } }))) {
      await showFinding(place, editor, t);
    }
  };
  const model = usePublishLook(
    saveFailureKey,
    (place) => void show(place),
    (text) => {
      setPublished(text);
      onPublished();
    },
  );
  // With a control page to go to, opening it is the main button and finishing steps back; without
  // one, finishing is the main button.
  const canOpen = hasControlPage('overlays');
  return (
    <>
      <Hint>{t('control.studio.setup.publishHint')}</Hint>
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
                // Both buttons end the set-up; this one opens the control page as well.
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
