/*
 * Lets the operator mark the replay's present frame, filter the session's events and turn either
 * into a video clip, with the clip queue at the foot. Marks and event rows hand their ClipRequest
 * to one shared function, which is null while no clip hotkey is chosen. That function starts the
 * capture at once, or holds the request as pending while the output is on air and the question is
 * still wanted. From there it goes through the capture queue, which makes clips one at a time, so
 * several can be asked for in a row.
 */
import { useState } from 'react';
import { clockText } from '#common/lib/timeText.ts';
import { putNote, useShowNotes } from '../../core/live/showNotes.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Count } from '../../core/ui/Badge.tsx';
import { Banner } from '../../core/ui/Banner.tsx';
import { Button } from '../../core/ui/Button.tsx';
import { Chip } from '../../core/ui/Chip.tsx';
import { Empty } from '../../core/ui/Empty.tsx';
import { LogList } from '../../core/ui/LogRow.tsx';
import { Panel } from '../../core/ui/Panel.tsx';
import { PanelBlock } from '../../core/ui/PanelBlock.tsx';
import { SearchField } from '../../core/ui/SearchField.tsx';
import { showToast } from '../../core/ui/toasts.ts';
import { useKeptState } from '../../core/ui/useKeptState.ts';
import { hasControlPage, openControlPage } from '../../core/windows/controlNavigation.ts';
import '../../core/texts/settings/sharedSettingsTexts.ts';
import { type EventKind, eventKinds } from '#common/race/incidents/describeEvent.ts';
import type { SessionEvent } from '#common/race/incidents/raceLists.ts';
import { EventRow } from '../events/EventRow.tsx';
import { matchesEvent } from '../events/eventText.ts';
import { momentOf, useSessionEvents } from '../events/sessionEvents.ts';
import { SessionSections } from '../incidents/SessionSections.tsx';
import { hasOutput } from '../monitor/obsSources.ts';
import { useEventReplayJump, useReplayCameras, useSessionKey } from '../replay/useEventReplayJump.ts';
import { CaptureStatusLine } from './CaptureStatusLine.tsx';
import { ClipKeys } from './ClipKeys.tsx';
import { ClipQueue, useReplayFrame } from './ClipQueuePanel.tsx';
import type { ClipRequest } from './captureClip.ts';
import { captureContext } from './captureContext.ts';
import { enqueueClipCapture } from './captureQueue.ts';
import { currentReplayMark, newClipMark, timecode } from './clipMarks.ts';
import { clipRolls } from './clipRolls.ts';
import { MarkRow } from './MarkRow.tsx';
import { OnAirQuestion } from './OnAirQuestion.tsx';
import './clipTexts.ts';
import './clips.css';

/** Makes video files of what happened, from the simulator's own replay. */
export function ClipsPanel() {
  const t = useTranslate();
  const events = useSessionEvents();
  // Every kind is on until the operator turns one off. What is kept is the list of kinds that are
  // on, not of those that are hidden.
  const [kinds, setKinds] = useKeptState<readonly EventKind[]>('clips.kinds', eventKinds);
  const [search, setSearch] = useKeptState('clips.search', '');
  const { clipMarks: marks, clipQueue: queue } = useShowNotes();
  const session = useSessionKey();
  const frame = useReplayFrame();
  const hasHotkey = useSceneValue((config) => config.clipHotkey !== null);
  const { request, question } = useClipRequests();
  // Null travels down to each row in place of the callback, so marks and events lose their clip
  // action together when the scene has no hotkey.
  const clip = hasHotkey ? request : null;
  // An event has to pass both filters. With all kinds turned off nothing is left, whatever the
  // search says, and the empty state then speaks of no match rather than of no events.
  const shown = events.filter((event) => kinds.includes(event.kind) && matchesEvent(event, search, t));

  return (
    <Panel
      id="clips"
      head={
        <>
          <div className="ui-bar clp-bar">
            <Button
              size="s"
              icon="plus"
              disabled={frame === null}
              title={t(frame === null ? 'control.clips.addHintNone' : 'control.clips.addHint')}
              onClick={() => frame !== null && putNote('clipMarks', newClipMark(frame, session), 0)}
            >
              {t('control.clips.add')}
            </Button>
            {frame !== null && (
              <span className="clp-count ui-word">{timecode({ frame, ...currentReplayMark() })}</span>
            )}
            <SearchField wide label={t('control.clips.search')} value={search} onChange={setSearch} />
            <Count value={shown.length} />
          </div>
          <div className="clp-kinds">
            {eventKinds.map((kind) => {
              const isOn = kinds.includes(kind);
              // Turning a kind on again puts it at the end: ['crash', 'slow'] becomes ['slow'] and
              // then ['slow', 'crash']. The order does no harm, since the list is read with
              // includes() and the chips are drawn in the order of eventKinds.
              const next = isOn ? kinds.filter((other) => other !== kind) : [...kinds, kind];
              return (
                <Chip key={kind} on={isOn} onPress={() => setKinds(next)}>
                  {t(`control.events.kind.${kind}`)}
                </Chip>
              );
            })}
          </div>
          {!hasHotkey && (
            <Banner
              level="warn"
              fact={t('control.clips.noHotkey')}
              actions={
                hasControlPage('settings', 'hotkeys') && (
                  <Button
                    size="s"
                    onClick={() => openControlPage('settings', 'hotkeys', t('control.settings.clip.label'))}
                  >
                    {t('control.clips.chooseHotkey')}
                  </Button>
                )
              }
            />
          )}
          <CaptureStatusLine />
          {question}
        </>
      }
      foot={
        <PanelBlock id="clips.queue" title={t('control.dock.panel.clipQueue')} summary={queue.length || ''}>
          <ClipQueue />
        </PanelBlock>
      }
    >
      {marks.length > 0 && (
        <section className="clp-marks" aria-label={t('control.clips.yourClips')}>
          <h3 className="ui-caption">{t('control.clips.yourClips')}</h3>
          {marks.map((mark) => (
            <MarkRow key={mark.id} mark={mark} onClip={clip} />
          ))}
        </section>
      )}
      {shown.length === 0 ? (
        <NoClips hasEvents={events.length > 0} />
      ) : (
        <SessionSections id="clips.sections" rows={shown}>
          {(rows, label) => (
            <LogList label={label} rows={rows} keyOf={({ id }) => id}>
              {(event) => <Row key={event.id} event={event} onClip={clip} />}
            </LogList>
          )}
        </SessionSections>
      )}
    </Panel>
  );
}

/**
 * Tells a session without events from filters that hide them all, because the operator can do
 * something about the latter.
 */
function NoClips({ hasEvents }: { hasEvents: boolean }) {
  const t = useTranslate();
  // Becomes the middle of a text key, as in control.clips.noMatchTitle and
  // control.clips.noMatchSub. Renaming either word means renaming both of its texts.
  const name = hasEvents ? 'noMatch' : 'empty';
  return (
    <Empty icon="movie" fact={t(`control.clips.${name}Title`)}>
      {t(`control.clips.${name}Sub`)}
    </Empty>
  );
}

/**
 * One event with its keys. Showing and clipping use the same moment and the same roll, so what the
 * operator previews starts close to where the clip will.
 */
function Row({ event, onClip }: { event: SessionEvent; onClip: ((request: ClipRequest) => void) | null }) {
  const jump = useEventReplayJump();
  const target = momentOf(event);
  // The kind decides the length: a crash has 6 s before and 8 s after, so showing it rewinds 6 s.
  // The capture adds its own margin of 2 s and rewinds 8 s.
  const roll = clipRolls[event.kind];
  const show = () => jump({ ev: target, rewindSec: roll.pre, source: 'clips' });
  // Names the clip in the capture status and in the toast. An event without a car number, or with
  // an empty one, goes by its session time instead.
  const label = event.carNumber ? `#${event.carNumber}` : clockText(event.sessionTime);
  return (
    <EventRow
      event={event}
      onOpen={show}
      tools={<ClipKeys onShow={show} onClip={onClip && (() => onClip({ target, roll, label }))} />}
    />
  );
}

/** Asks before viewers would see how a clip is made. */
function useClipRequests() {
  // Gives back the question to draw and the function that takes requests. The caller has to render
  // the question, or a request that waits for an answer would wait unseen.
  const t = useTranslate();
  const cameras = useReplayCameras();
  const session = useSessionKey();
  const isOnAir = useTopic('session', hasOutput);
  /** The session in which he wants to be asked no more. */
  const [unasked, setUnasked] = useKeptState('clips.unasked', '');
  // Holds a single request. Asking for another clip while the question is open replaces the first
  // one, which is then not made.
  const [pending, setPending] = useState<ClipRequest | null>(null);

  const capture = async (request: ClipRequest) => {
    // The cameras are read here, as the clip joins the queue and after any question has been
    // answered. A clip that waits behind others keeps the cameras of this moment.
    const result = await enqueueClipCapture({ ...request, ...cameras() }, captureContext);
    // A failed capture also comes back as 'aborted', because the queue catches the error and puts
    // it into its status. No toast appears then, and callers may drop the promise without handling
    // a rejection.
    if (result === 'saved') showToast({ text: t('control.clips.saved', { label: request.label }) });
  };
  const question = pending && (
    <OnAirQuestion
      onCancel={() => setPending(null)}
      onClip={(neverAgain) => {
        // Keeps the key of the session instead of a plain yes, so that the question comes back by
        // itself in the next session.
        if (neverAgain) setUnasked(session);
        // Closes the question before the capture starts. The call below still has its request,
        // since `pending` is the value of this render and isn't changed by the setter.
        setPending(null);
        void capture(pending);
      }}
    />
  );
  return {
    question,
    request(request: ClipRequest) {
      // The question comes up while the output is on air, unless it was waived for this very
      // session. In all other cases the capture is queued straight away.
      if (isOnAir && unasked !== session) setPending(request);
      else void capture(request);
    },
  };
}
