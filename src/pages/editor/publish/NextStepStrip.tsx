/*
 * Shows one of three follow-ups to publishing, chosen by `step`: a way back to the look, switching
 * the graphic on, or choosing its moments. The longest is `ToBoard`, which passes from an offer,
 * through a warning when the graphic would cover others, to a message on whether viewers see it.
 * Its buttons change the scene through the scene actions, and the text then follows from scene and
 * session. Warning, move and failed opening are remembered only while it is mounted.
 */
import { useState } from 'react';
import { graphicKey, graphicRoute } from '#common/domain/overlays/lookup.ts';
import { isOverlayOn } from '#common/domain/scene/features.ts';
import { hasOutput, useSeenOverlays } from '../../control/monitor/obsSources.ts';
import { useObsAddresses } from '../../control/obs/useObsAddresses.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { CopyButton } from '../../core/ui/CopyButton.tsx';
import { Icon } from '../../core/ui/Icon.tsx';
import { canOpenControl, focusOverlayOnOpen, openControlPage } from '../../core/windows/controlNavigation.ts';
import { Strip } from '../preview/Strip.tsx';
import { goTo, place } from '../state/intent.ts';
import { coverText, insteadText, NAMED, namesOf } from './coverText.ts';
import type { NextStep } from './usePublishGraphic.tsx';
import './publishTexts.ts';

interface OnAir {
  readonly key: string;
  readonly name: string;
  readonly grown?: boolean;
}

/** What a published graphic would cover once it is on. */
export interface SwitchOnContext {
  readonly covers: readonly OnAir[];
  /** Those of them that it gives way to: until they are off, viewers don't see it. */
  readonly hiddenBy: readonly OnAir[];
  /** By name, what it covers where it stands now: it may have been moved since it was published. */
  readonly coversNow: readonly string[];
  /** To a place where it covers nothing, or as little as it can. */
  readonly move?: () => void;
  readonly show?: () => void;
  /** Viewers get it where it was published: once it was moved, that comes first. False when it failed. */
  readonly publish: () => Promise<boolean>;
}

interface Props {
  docId: string;
  step: NextStep;
  /** Once it is on, it comes up at its moments only. */
  waits: boolean;
  /** Made for a picture that stands upright: the program page shows nothing of it. */
  isUpright?: boolean;
  switchOn?: SwitchOnContext;
  /** Asks for the moments at which it plays. */
  onUseAsSting: () => void;
  onDismiss: () => void;
}

/** After publishing: what is still to do until viewers see it. */
export function NextStepStrip({
  docId,
  step,
  waits,
  isUpright = false,
  switchOn,
  onUseAsSting,
  onDismiss,
}: Props) {
  const t = useTranslate();
  return (
    <Strip label={t('control.publish.nextAria')}>
      <Icon name="circle-check" />
      {step === 'look' && <ToLook onDone={onDismiss} />}
      {step === 'board' && <ToBoard {...{ docId, waits, isUpright, switchOn }} />}
      {step === 'sting' && (
        <>
          <span role="status">{t('control.publish.nextSting')}</span>
          <Button
            size="s"
            onClick={() => {
              // The strip is dismissed before the choice of moments opens, so it doesn't stay
              // behind it.
              onDismiss();
              onUseAsSting();
            }}
          >
            {t('control.studio.useAsSting.title')}
          </Button>
        </>
      )}
      <Button kind="quiet" size="s" icon="x" label={t('control.publish.nextDismiss')} onClick={onDismiss} />
    </Strip>
  );
}

function ToLook({ onDone }: { onDone: () => void }) {
  const t = useTranslate();
  const now = place.get();
  // A way back exists only while a graphic is being edited that was opened with one; otherwise the
  // message stands without a button.
  const back = 'editor' in now && now.editor.kind === 'graphic' ? now.editor.back : undefined;
  return (
    <>
      <span role="status">{t('control.publish.nextLook')}</span>
      {back && (
        <Button
          size="s"
          onClick={() => {
            onDone();
            void goTo({ editor: back });
          }}
        >
          {t('control.publish.nextLookOpen')}
        </Button>
      )}
    </>
  );
}

interface ToBoardProps extends Pick<Props, 'docId' | 'waits' | 'isUpright'> {
  switchOn: SwitchOnContext | undefined;
}

/**
 * Whether it is on is read from the scene and not kept here, so a switch made elsewhere also ends
 * the warning and changes the message.
 */
function ToBoard({ docId, waits, isUpright, switchOn }: ToBoardProps) {
  const t = useTranslate();
  const key = graphicKey(docId);
  const { actions } = useSceneControls();
  const isOn = useSceneValue((config) => isOverlayOn(config, key));
  // Counts as queued when it waits in the queue of any region or is listed among the skips.
  const isQueued = useTopic(
    'regions',
    ({ regions, skips }) =>
      Object.values(regions).some((region) => region?.queue.includes(key)) ||
      skips.some((skip) => skip.key === key),
  );
  const isHeld = useSceneValue((config) => config.overlaysHidden);
  // Only a definite `false` counts as no output; an undefined answer doesn't bring up that
  // message.
  const isUnseen = useTopic('session', hasOutput) === false;
  const [isWarned, warn] = useState(false);
  const [isLost, setLost] = useState(false);
  const [wasMoved, setMoved] = useState(false);
  const isSeen = useSeenOverlays().has(key);
  const { addressOf } = useObsAddresses();
  const { covers = [], hiddenBy = [], coversNow = [], move, show, publish } = switchOn ?? {};
  // While `move` is offered this stays false, even right after its button was pressed. Without
  // `move` it is true once the button was used, or when `show` is missing too. A context with
  // `show` but no `move`, and no press yet, gives false and so the plain cover text.
  const isMoved = !move && (wasMoved || !show);
  const turnOn = () => {
    // Clears the warning, so that switching the graphic off later leads back to the offer and not
    // straight to the old warning.
    warn(false);
    actions.setFeatureManual(key, true);
  };

  // It was to be switched on before it was moved.
  const publishAndTurnOn = async () => {
    // Without a `publish`, or when it answers false, nothing is switched on and the warning stays
    // up for another try.
    if (await publish?.()) turnOn();
  };

  // All three must hold: the operator pressed the switch, the graphic is still off, and there is
  // something to cover. If the covers go away meanwhile, the plain offer returns.
  if (isWarned && !isOn && covers.length > 0) {
    // After a move the names come from where it stands now. With `coversNow` of one name the text
    // is `least` and names that one; with none it is `moved`, and the names passed are those of
    // `covers`.
    const isLeast = isMoved && coversNow.length > 0;
    const told = isLeast ? coversNow : covers.map(({ name }) => name);
    return (
      <>
        <span role="status">
          {isMoved
            ? t(`control.publish.cover.${isLeast ? 'least' : 'moved'}`, { names: namesOf(told, t) })
            : coverText({ covers, hiddenBy }, t)}
        </span>
        {move && (
          <Button
            size="s"
            onClick={() => {
              // Remembered first, because `move` is expected to be absent afterwards, and
              // `isMoved` then needs this to tell a finished move from one never offered.
              setMoved(true);
              move();
            }}
          >
            {t('control.te.check.moveIt')}
          </Button>
        )}
        {show && (
          <Button size="s" kind="quiet" onClick={show}>
            {t('control.te.check.showMe')}
          </Button>
        )}
        {!isMoved && covers.length <= NAMED && (
          <Button
            size="s"
            onClick={() => {
              // Takes off all of `covers`, not just those in `hiddenBy`, before the graphic goes
              // on. With Driver card and Weather covered and only Weather hiding it, both go off.
              // Offered only up to `NAMED` covers.
              actions.takeOff(covers.map((other) => other.key));
              turnOn();
            }}
          >
            {insteadText(t)}
          </Button>
        )}
        {isMoved ? (
          <Button size="s" onClick={() => void publishAndTurnOn()}>
            {t('control.publish.cover.publish')}
          </Button>
        ) : (
          <Button size="s" kind="quiet" onClick={turnOn}>
            {t('control.publish.cover.anyway')}
          </Button>
        )}
      </>
    );
  }
  const open = () => {
    // The overlay to focus is set before the page is opened, so that it is already there when the
    // page comes up.
    focusOverlayOnOpen(key);
    // A false answer means that the page didn't open: the message then says so, and the button is
    // withdrawn.
    if (!openControlPage('overlays')) setLost(true);
  };
  // The first reason that applies wins, so the order is the rule: hidden overlays come before
  // anything about this one, and a missing source before the queue. A graphic that is held and
  // also has Weather over it is reported as held; one that is seen is reported as live even if
  // `hiddenBy` still names something.
  const on = () => {
    if (isHeld) return 'control.publish.nextHeld';
    if (isUpright && !isSeen) return 'control.publish.nextOwnSource';
    if (isUnseen) return 'control.publish.nextUnseen';
    if (isQueued) return 'control.publish.nextQueued';
    if (isSeen) return 'control.publish.nextLive';
    if (waits) return 'control.publish.nextWaits';
    // Reached when nobody has reported it as seen and it doesn't wait for a moment: what hides it
    // decides between hidden and live.
    return hiddenBy.length > 0 ? 'control.publish.nextHidden' : 'control.publish.nextLive';
  };
  return (
    <>
      <span role="status">
        {t(isLost ? 'control.publish.nextLost' : isOn ? on() : 'control.publish.next', {
          names: namesOf(
            hiddenBy.map(({ name }) => name),
            t,
          ),
        })}
      </span>
      {!isOn && (
        <Button size="s" onClick={() => (covers.length > 0 ? warn(true) : turnOn())}>
          {t('control.publish.nextOn')}
        </Button>
      )}
      {isOn && isUpright && !isSeen && <CopyButton size="s" text={addressOf(graphicRoute(docId))} />}
      {canOpenControl() && !isLost && (
        <Button size="s" kind="quiet" onClick={open}>
          {t('control.publish.nextBoard')}
        </Button>
      )}
    </>
  );
}
