import isEqual from 'fast-deep-equal';
import { type ReactNode, useEffect, useRef, useState } from 'react';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Dialog } from '../../core/ui/Dialog.tsx';
import { storeTyped } from '../../core/ui/typing.ts';
import { useOverlayCatalogue } from '../../overlays/useOverlayCatalogue.ts';
import { type SwitchedKeys, switchedBy } from './describeSetupLoad.ts';
import { liveLook } from './liveLook.ts';
import { type LiveState, losesLook, readLiveState } from './liveState.ts';
import { SwitchedGraphics, useGraphicNames } from './SwitchedGraphics.tsx';
import { freeSetupName, loadSetup, saveBeforeReload, saveSetupAs } from './setups.ts';
import './setupTexts.ts';

interface LoadOptions {
  readonly includeArming?: boolean;
  /** Which graphics the operator has read that it switches: asked again only when these aren't the ones any more. */
  readonly told?: SwitchedKeys | null | undefined;
  /** Why it is loaded, when the operator hasn't asked for it. */
  readonly reason?: string;
}
export type LoadOutcome = 'loaded' | 'declined' | 'failed';
/** What would take the place of what is live now. */
type NextStep = 'load' | 'start';

type Answer = 'save' | 'drop' | 'cancel';
interface Question {
  readonly name: string;
  readonly next: NextStep;
  readonly state: LiveState;
  readonly loaded: string;
  /** The set-up that "save" writes. */
  readonly keptAs: string;
  /** The loaded set-up has another look, and stays as it is. */
  readonly hasOtherLook: boolean;
  /** What loading it switches on air. */
  readonly switched: SwitchedKeys;
  readonly reason?: string;
  readonly answer: (answer: Answer) => void;
}

const nothingSwitched: SwitchedKeys = { on: [], off: [] };

/** Loads set-ups, and asks first when something that is live now would be lost, or when graphics go on or off air. */
export function useSetupLoader(): {
  load: (name: string, options?: LoadOptions) => Promise<LoadOutcome>;
  /** Asks the same before something of that name is begun anew: only "clear" says that nothing would be lost. */
  makeRoom: (name: string) => Promise<'clear' | 'declined' | 'failed'>;
  /** Nobody needs the answer any more. */
  cancel: () => void;
  dialog: ReactNode;
} {
  const t = useTranslate();
  const namesOf = useGraphicNames();
  const { ready: knowsGraphics } = useOverlayCatalogue();
  const [question, setQuestion] = useState<Question | null>(null);
  const open = useRef<Question | null>(null);
  const ask = (next: Question | null) => {
    open.current?.answer('cancel');
    open.current = next;
    setQuestion(next);
  };
  const answer = (given: Answer) => {
    open.current?.answer(given);
    open.current = null;
    setQuestion(null);
  };
  useEffect(() => () => open.current?.answer('cancel'), []);

  const clear = async (name: string, next: NextStep, { includeArming, told, reason }: LoadOptions = {}) => {
    await storeTyped();
    const { state, loaded } = await readLiveState();
    const isFinishing = next === 'load' && state === 'partial' && loaded?.name === name;
    const isKept = state === 'saved' || isFinishing;
    const switched = includeArming ? await switchedByLoading(name) : nothingSwitched;
    const keys = [...switched.on, ...switched.off];
    const isSeen = knowsGraphics ? namesOf(keys).length > 0 : keys.length > 0;
    // One that comes by itself was allowed to.
    const isSilent = reason !== undefined || !isSeen || isEqual(switched, told);
    if (isKept && isSilent) return 'clear';
    const setups = (await getBridge().listSeriesProfiles?.()) ?? [];
    const hasOtherLook = state === 'changed' && (await losesLook(loaded));
    // In the set-up's own place, the changes would be loaded instead of it. Nor does it get another look in passing.
    const keptAs =
      state === 'changed' && loaded && !hasOtherLook && (next === 'start' || loaded.name !== name)
        ? loaded.name
        : freeSetupName(t('control.settings.seriesProfiles.before', { name }), setups);
    const given = await new Promise<Answer>((resolve) =>
      ask({
        ...{ name, next, state: isKept ? 'saved' : state, loaded: loaded?.name ?? '' },
        ...{ keptAs, hasOtherLook, switched, reason, answer: resolve },
      }),
    );
    if (given === 'cancel') return 'declined';
    if (given === 'drop') return 'clear';
    const save = next === 'load' && loaded?.name === name ? saveBeforeReload : saveSetupAs;
    return (await save(keptAs)) ? 'clear' : 'failed';
  };
  const load = async (name: string, options: LoadOptions = {}): Promise<LoadOutcome> => {
    try {
      const answer = await clear(name, 'load', options);
      if (answer !== 'clear') return answer;
      return (await loadSetup(name, { includeArming: options.includeArming })) ? 'loaded' : 'failed';
    } catch (error) {
      console.warn(`[QOR] the set-up ${name} was not loaded:`, error);
      return 'failed';
    }
  };
  return {
    load,
    makeRoom: (name) => clear(name, 'start'),
    cancel: () => answer('cancel'),
    dialog: question && <LoadQuestion question={question} onAnswer={answer} />,
  };
}

async function switchedByLoading(name: string): Promise<SwitchedKeys> {
  const profile = await getBridge().getSeriesProfile?.(name);
  const live = liveLook();
  return profile && live ? switchedBy(profile, live.sceneConfig) : nothingSwitched;
}

function LoadQuestion({ question, onAnswer }: { question: Question; onAnswer: (answer: Answer) => void }) {
  const t = useTranslate();
  const { name, next, state, loaded, keptAs, hasOtherLook, switched, reason } = question;
  const isKept = state === 'saved';
  return (
    <Dialog
      title={t(`control.settings.seriesProfiles.${next}.title`, { name })}
      onClose={() => onAnswer('cancel')}
      wide
      actions={
        <>
          <Button kind="quiet" onClick={() => onAnswer('cancel')}>
            {t('control.settings.seriesProfiles.load.cancel')}
          </Button>
          <Button kind={isKept ? 'primary' : 'warn'} onClick={() => onAnswer('drop')}>
            {t(`control.settings.seriesProfiles.${isKept ? 'apply' : `${next}.drop`}`)}
          </Button>
          {!isKept && (
            <Button kind="primary" onClick={() => onAnswer('save')}>
              {t(`control.settings.seriesProfiles.${next}.save`)}
            </Button>
          )}
        </>
      }
    >
      {reason && <p>{reason}</p>}
      {!isKept && (
        <p>
          {state === 'changed'
            ? t('control.settings.seriesProfiles.load.changed', { name: loaded })
            : t('control.settings.seriesProfiles.load.loose')}{' '}
          {hasOtherLook && `${t('control.settings.seriesProfiles.load.otherLook', { name: loaded })} `}
          {t('control.settings.seriesProfiles.load.keptAs', { name: keptAs })}
        </p>
      )}
      <SwitchedGraphics {...switched} />
    </Dialog>
  );
}
