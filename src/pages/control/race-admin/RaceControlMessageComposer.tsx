/*
 * Words a race control message from a template and its slots and sends it on air, to the
 * simulator's chat or to both. The template is filled twice, because viewers and drivers may know
 * a car by different numbers. The message is kept across pages until it is sent, and then replaced
 * by a blank one for the next visit. A request from elsewhere in the program starts a new message,
 * but only in a composer that is actually visible. The pill reports on the message now in view,
 * and a list below shows the latest ones of this show.
 */
import { useEffect, useRef, useState } from 'react';
import { MAX_BROADCAST_LENGTH, simChatCommand } from '#common/domain/chat.ts';
import { stewardWords } from '#common/domain/league/stewardTemplates.ts';
import { messageTargets, type SentMessage } from '#common/domain/live/showNotes.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { serviceNow } from '../../core/live/serviceClock.ts';
import { putNote, useShowNotes, wasInThisShow } from '../../core/live/showNotes.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useAirNumbers } from '../../core/live/useAirNumbers.ts';
import { randomUuid } from '../../core/page/randomUuid.ts';
import { useFormatLocale, useLanguage, useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { PanelBlock } from '../../core/ui/PanelBlock.tsx';
import { Select } from '../../core/ui/Select.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import { useBriefState } from '../../core/ui/useBriefState.ts';
import { keep, useKeptState } from '../../core/ui/useKeptState.ts';
import { checkStewardMessage, fillStewardTemplate } from '../../logic/race/stewardTemplates.ts';
import { takeMessageRequest, useMessageRequest } from '../race-control/messageRequest.ts';
import { setStewardsDraft } from '../stewards/stewardsDraft.ts';
import { CarSlots, type RosterCar, slotsFor } from './CarSlots.tsx';
import { DeliveryPill } from './DeliveryPill.tsx';
import { useChatLine, useHasChat } from './useChatLine.ts';
import { useMessageTemplates } from './useMessageTemplates.ts';

type Target = SentMessage['where'];

const SENT_MS = 1500;
const RECENT = 5;
const KEPT = 'race-admin.message';
/**
 * What a message starts from, and what is kept after sending. If no template has this id, the
 * first one is used.
 */
const blank = { templateId: 'investigation', cars: slotsFor([]), penalty: '', lap: '' };
const sendKeys = { crawl: 'sendCrawl', sim: 'sendSim', both: 'sendBoth' } as const;

/** A message of race control, worded by a template, for the viewers, the drivers or both. */
export function RaceControlMessageComposer({ roster }: { roster: readonly RosterCar[] }) {
  const t = useTranslate();
  const language = useLanguage();
  const { templates, isLeague } = useMessageTemplates();
  const [message, setMessage] = useKeptState(KEPT, blank);
  // Merges into the message of this render, so one call should carry everything that changes
  // together.
  const change = (patch: Partial<typeof blank>) => setMessage({ ...message, ...patch });
  const { templateId, cars, penalty, lap } = message;
  // Undefined only while there are no templates; the text is then empty and nothing can be sent.
  const template = templates.find(({ id }) => id === templateId) ?? templates[0];
  const [sentTo, setSentTo] = useBriefState<Target | null>(null, SENT_MS);
  const chat = useChatLine();
  // Holds the text that couldn't be put on air, not a flag: editing the message makes it differ,
  // and the pill goes away by itself.
  const [lost, setLost] = useState<string | null>(null);
  const raceAdmin = useTopic('session', (session) => session.raceAdmin);
  const hasChat = useHasChat();

  const block = useRef<HTMLDivElement>(null);
  const request = useMessageRequest();
  const [isAsked, setAsked] = useState(false);
  // Waits for the element to have a height before it takes the request. The returned function
  // stops the waiting when the request changes or the composer is unmounted.
  useEffect(() => {
    const element = block.current;
    if (!request || !element) return;
    return onceSeen(element, () => {
      // Nothing of the message before it may go on air with these cars.
      setMessage({ ...blank, cars: slotsFor(request.carNumbers), lap: String(request.lap ?? '') });
      setAsked(true);
      // Taken only now, so a composer that stays hidden leaves it for another one. This is also
      // why the message is filled in first.
      takeMessageRequest();
      // By the second frame the panel has gone back to where it had been scrolled to.
      requestAnimationFrame(() => requestAnimationFrame(() => element.scrollIntoView({ block: 'nearest' })));
    });
  }, [request]);

  // Looks for the literal placeholder: `uses('lap')` is true for a template with "{lap}" in it. It
  // decides which fields are shown.
  const uses = (slot: string) => template?.text.includes(`{${slot}}`) ?? false;
  const filled = cars.filter(Boolean);
  const withAirNumbers = useAirNumbers();
  // Fills the same template, penalty and lap for whichever car numbers it is given.
  const fill = (carNumbers: readonly string[]) =>
    fillStewardTemplate(template?.text ?? '', { carNumbers, penalty, lap }, language);
  /** Drivers know the cars by the simulator's numbers, viewers by those on air. */
  const { text: forDrivers } = fill(filled);
  // The viewers' version. With 107 shown as 7 on air, this one names car 7 where the drivers'
  // version names 107. Only its missing slots are looked at, as both versions have the same slots
  // filled.
  const { text, missing } = fill(
    withAirNumbers(filled.map((carNumber) => ({ carNumber }))).map(({ carNumber }) => carNumber),
  );
  const isReady = template !== undefined && missing.length === 0 && text !== '';
  // The length is counted on the viewers' text, the one in the preview.
  const { fits, length, over } = checkStewardMessage(text);
  // Null disables both keys that involve the chat. Going on air alone isn't bound to the length
  // limit of the chat.
  const line = isReady && fits && hasChat ? broadcastLine(forDrivers) : null;
  // What became of another message says nothing about this one.
  const isSentLine = line !== null && chat.line === line;
  // A loss on air comes before anything the chat reports, since in that case the chat was never
  // tried.
  const delivery = lost === text ? ({ status: 'lost' } as const) : isSentLine ? chat.delivery : null;

  /** By the simulator's numbers. A penalty is no open incident, and stays on air when its car is out. */
  const openFor = () =>
    uses('cars') && !uses('penalty')
      ? filled.map((number) => roster.find((car) => car.carNumber === number)?.simCarNumber ?? number)
      : undefined;

  // The order matters: the air comes first, and if it fails the method ends there, so the drivers
  // aren't told something that viewers don't see, and the message is neither logged nor cleared.
  const send = (where: Target) => {
    if (!isReady || (where !== 'crawl' && !line)) return;
    setLost(null);
    if (where !== 'sim') {
      // Set before the attempt, so the draft has the text even if it gets lost on the way.
      setStewardsDraft(text);
      if (!getOverlayHubClient().setAnnouncement(text, undefined, false, openFor())) return setLost(text);
    }
    // Not awaited. What became of the line shows up later through `chat.delivery`.
    if (where !== 'crawl' && line) void chat.send(line);
    // Noted as its audience read it: the drivers' wording if it went to the chat alone, otherwise
    // that of the viewers.
    putNote(
      'messages',
      { id: randomUuid(), at: serviceNow(), text: where === 'sim' ? forDrivers : text, where },
      0,
    );
    // Puts a tick on the key that was used, and not on the other two.
    setSentTo(where);
    setAsked(false);
    // It stands here for another press, and is gone when he comes back from another page.
    keep(KEPT, blank);
  };

  return (
    <div ref={block}>
      <PanelBlock
        id="ra.message"
        title={t('control.rcmsg.title')}
        summary={t(isLeague ? 'control.rcmsg.source.league' : 'control.rcmsg.source.builtin')}
        waits={isAsked}
        defaultOpen
      >
        <Select
          label={t('control.rcmsg.template')}
          value={template?.id ?? ''}
          options={templates.map(({ id, label }) => ({ value: id, label }))}
          onChange={(id) => change({ templateId: id })}
        />
        {uses('cars') && <CarSlots cars={cars} roster={roster} onChange={(next) => change({ cars: next })} />}
        {uses('penalty') && (
          <>
            <TextField
              wide
              list="rc-penalty-presets"
              label={t('control.rcmsg.penalty')}
              placeholder={t('control.rcmsg.penalty')}
              maxLength={40}
              value={penalty}
              onChange={(typed) => change({ penalty: typed })}
            />
            <datalist id="rc-penalty-presets">
              {stewardWords[language].penalties.map((one) => (
                <option key={one} value={one} />
              ))}
            </datalist>
          </>
        )}
        {uses('lap') && (
          <TextField
            wide
            inputMode="numeric"
            label={t('control.rcmsg.lap')}
            placeholder={t('control.rcmsg.lap')}
            maxLength={3}
            value={lap}
            onChange={(typed) => change({ lap: typed.replace(/\D/g, '') })}
          />
        )}
        <p className={`ra-preview ${isReady ? '' : 'empty'}`}>
          {text || t('control.rcmsg.previewEmpty')}
          <span className={over > 0 ? 'over' : ''}>
            {t('control.rcmsg.count', { n: length, max: MAX_BROADCAST_LENGTH })}
          </span>
        </p>
        {missing.length > 0 && (
          <p className="ra-why">
            {t('control.rcmsg.missing', {
              what: missing.map((slot) => t(`control.rcmsg.slot.${slot}`)).join(', '),
            })}
          </p>
        )}
        {over > 0 && <p className="ra-error">{t('control.rcmsg.tooLong', { n: over })}</p>}
        {raceAdmin === 'no' && <p className="ra-error">{t('control.rcmsg.notAdmin')}</p>}
        <div className="ra-keys big">
          {messageTargets.map((where) => (
            <Button
              key={where}
              disabled={where === 'crawl' ? !isReady : line === null}
              onClick={() => send(where)}
            >
              {t(`control.rcmsg.${sendKeys[where]}`)}
              {sentTo === where && ' ✓'}
            </Button>
          ))}
        </div>
        <DeliveryPill delivery={delivery} />
        <Recent />
      </PanelBlock>
    </div>
  );
}

/** Whoever has sent them. */
function Recent() {
  const t = useTranslate();
  const locale = useFormatLocale();
  // Notes of an earlier show are left out, and without any left the list isn't rendered at all.
  const messages = useShowNotes().messages.filter(({ at }) => wasInThisShow(at));
  if (messages.length === 0) return null;
  // One formatter for all rows, always on a 24-hour clock: five past midnight is 00:05 in every
  // language.
  const clock = new Intl.DateTimeFormat(locale, { hour: '2-digit', minute: '2-digit', hourCycle: 'h23' });
  return (
    <ul className="ra-recent" aria-label={t('control.rcmsg.recent')}>
      {messages.slice(0, RECENT).map(({ id, at, text, where }) => {
        // The row cuts long texts, so its title repeats the full text with the destination on a
        // second line.
        const reason = t('control.rcmsg.logReason', { where: t(`control.rcmsg.${sendKeys[where]}`) });
        return (
          <li key={id} title={`${text}\n${reason}`}>
            <time>{clock.format(at)}</time>
            <span className="ui-cut">{text}</span>
            <span className="ui-faint">{reason}</span>
          </li>
        );
      })}
    </ul>
  );
}

/**
 * Turns an error from `simChatCommand` into null, because this runs during rendering, where a
 * throw would take down the composer instead of just disabling the chat keys.
 */
function broadcastLine(message: string): string | null {
  try {
    return simChatCommand({ kind: 'broadcast', message });
  } catch {
    return null;
  }
}

/** A tab out of sight leaves a request to the page that is opened for it. */
function onceSeen(element: HTMLElement, run: () => void): () => void {
  // A hidden element has a `clientHeight` of 0, and the observer reports again once it is laid
  // out. Disconnecting before `run` makes sure that it happens once, even if `run` itself changes
  // the size.
  const size = new ResizeObserver(() => {
    if (element.clientHeight === 0) return;
    size.disconnect();
    run();
  });
  size.observe(element);
  // For the effect's cleanup. After `run` it has nothing left to do, and a second disconnect does
  // no harm.
  return () => size.disconnect();
}
