/*
 * Draws one popup as a row with a summary and a test button, and unfolds its settings when the
 * caller says it is open. The caller owns the open state, while Details keeps its own. Edits go
 * through the builder, and the changed popup comes back as a prop. A rename also reports the new
 * id, because the id is what the list uses to find the open card. Removal first works out what
 * would be lost and offers its buttons accordingly.
 */
import { useId, useState } from 'react';
import type { GraphicTrigger } from '#common/document/format/document.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Icon } from '../../core/ui/Icon.tsx';
import { Line } from '../../core/ui/Line.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import { triggerName } from '../../overlays/custom/triggers/triggerName.ts';
import { useTables } from '../data/customData.ts';
import type { Tables } from '../data/customDataStore.ts';
import { presetOf } from '../doc/popupPresets.ts';
import { useBuilder, useGraphic } from '../graphic/builder.ts';
import { canvasShows, stopTestOf, testLengthOf, testTrigger } from '../graphic/canvasShows.ts';
import { useStore } from '../state/store.ts';
import { useSeconds } from '../style/motion/useSeconds.ts';
import { listedValueName } from '../values/valueChoices.ts';
import { fieldName } from '../values/valueNames.ts';
import { KeptValues } from './KeptValues.tsx';
import { hasListedValues, PopupMoment, PopupValues } from './PopupMoment.tsx';
import { PopupConditions, PopupTimes } from './PopupTimes.tsx';
import { lossWith, namePopup, removeGraphicPopup, removePopup } from './popupEdits.ts';
import './popupTexts.ts';

interface Props {
  popup: GraphicTrigger;
  isOpen: boolean;
  /**
   * Gets the state that is wanted, not the present one: the head passes the opposite of isOpen.
   */
  onToggle: (isOpen: boolean) => void;
  /** Its id is another one now. */
  onRename: (id: string) => void;
}

/** One popup, as what it waits for and how long it stays; open it has all its settings. */
export function PopupCard({ popup, isOpen, onToggle, onRename }: Props) {
  const t = useTranslate();
  const tables = useTables();
  const seconds = useSeconds(1, 0);
  const bodyId = useId();
  const name = triggerName(popup.id);
  // PopupMoment is keyed by scope, so switching between session and car mounts its fields afresh
  // instead of reusing those of the old source.
  return (
    <li className={`rul-rule ${isOpen ? 'open' : ''}`}>
      <div className="rul-rule-head pop-head">
        <button type="button" aria-expanded={isOpen} aria-controls={bodyId} onClick={() => onToggle(!isOpen)}>
          <Icon name={isOpen ? 'chevron-down' : 'chevron-right'} size={14} />
          <span>
            <b>{name}</b>
            <small>{summary(popup, seconds, tables, t)}</small>
          </span>
        </button>
        <TestKey popup={popup} name={name} />
      </div>
      {isOpen && (
        <div id={bodyId} className="rul-rule-body">
          <TestNotes popup={popup} />
          <Name popup={popup} onRename={onRename} />
          <PopupMoment key={popup.scope} popup={popup} />
          <PopupTimes popup={popup} />
          <Details popup={popup} />
          <RemoveKeys popup={popup} />
        </div>
      )}
    </li>
  );
}

/** What most popups have as it comes. */
function Details({ popup }: Pick<Props, 'popup'>) {
  const t = useTranslate();
  // Starts open if a gate is set, so that a condition which holds the popup back is not hidden.
  // This is read at mounting alone: setting or clearing a gate later does not fold the part.
  const [isOpen, setOpen] = useState(popup.armedWhile !== undefined || popup.holdWhile !== undefined);
  // PopupMoment already shows the choice of values for a source with listed ones. Here it appears
  // for the other sources, so it is not on screen twice, and a clock popup has no values to
  // choose.
  return (
    <>
      <Button
        kind="quiet"
        size="s"
        className="pop-details"
        icon={isOpen ? 'chevron-down' : 'chevron-right'}
        aria-expanded={isOpen}
        onClick={() => setOpen(!isOpen)}
      >
        {t('control.builder.trigger.details')}
      </Button>
      {isOpen && (
        <>
          {!popup.every && !hasListedValues(popup.source) && <PopupValues popup={popup} />}
          <PopupConditions popup={popup} />
          <KeptValues popup={popup} />
        </>
      )}
    </>
  );
}

/**
 * Picks one of three sentences: the interval for a clock popup, the preset or named values if
 * there are some, and otherwise just the name of the watched value.
 */
function summary(popup: GraphicTrigger, write: (ms: number) => string, tables: Tables, t: Translate): string {
  const { holdMs = 0, every, source, fireOn = [] } = popup;
  const seconds = write(holdMs);
  // The clock comes first, because PopupMoment also lets it override the source. An interval of 90
  // seconds gives 1.5 * 1000 = 1500, which the writer of milliseconds shows as one and a half.
  if (every) {
    // Seconds as thousandths of a minute, with one decimal.
    const minutes = write((every.sec / 60) * 1000);
    return t('control.builder.trigger.summaryEvery', { seconds, minutes });
  }
  const preset = presetOf(popup);
  const watched = fieldName(source, tables, t);
  // Booleans become empty texts, as a bare true or false says little. With fireOn [true] and no
  // preset, some(Boolean) below finds nothing, when is false and the plain sentence with the
  // source is used.
  const values = fireOn.map((value) => (typeof value === 'boolean' ? '' : listedValueName(source, value, t)));
  const when = preset
    ? t(`control.builder.popup.preset.${preset}`)
    : values.some(Boolean) && `${watched}: ${values.join(', ')}`;
  return when
    ? t('control.builder.trigger.summaryWhen', { when, seconds })
    : t('control.builder.trigger.summary', { source: watched, seconds });
}

/** Shows it on the canvas, as if it had just happened. */
function TestKey({ popup, name }: { popup: GraphicTrigger; name: string }) {
  const t = useTranslate();
  // Whether a test runs is read from the shared store by popup id, so a test started elsewhere, as
  // after adding an event card, turns this button into a stop button too.
  const isTested = useStore(canvasShows, ({ fires }) => popup.id in fires);
  return (
    <Button
      kind="quiet"
      size="s"
      icon={isTested ? 'player-stop' : 'player-play'}
      on={isTested}
      label={`${t(isTested ? 'control.builder.trigger.stop' : 'control.builder.trigger.fire')}: ${name}`}
      onClick={() => (isTested ? stopTestOf(popup.id) : testTrigger(popup))}
    />
  );
}

function TestNotes({ popup }: { popup: GraphicTrigger }) {
  const t = useTranslate();
  const seconds = useSeconds(1, 0);
  // The time named here comes from testLengthOf, not straight from holdMs. A popup with an
  // armedWhile gate gets a second sentence.
  return (
    <p className="rul-note">
      {t('control.builder.trigger.fireNote', { seconds: seconds(testLengthOf(popup)) })}
      {popup.armedWhile && ` ${t('control.builder.trigger.fireArmedNote')}`}
    </p>
  );
}

function Name({ popup: { id }, onRename }: Pick<Props, 'popup' | 'onRename'>) {
  const t = useTranslate();
  const builder = useBuilder();
  const rename = (name: string) => {
    // A blank name is dropped before an id is made from it.
    if (!name.trim()) return;
    // Worked out before the change, because the result holds the new id as well as the document.
    // That id can differ from the typed name, since namePopup makes it with the ids of the other
    // popups at hand.
    const named = namePopup(builder.draft, id, name);
    // The id is reported after the change has been accepted. Reporting it earlier could leave the
    // list pointing at a popup that does not exist.
    if (builder.change(() => named.doc)) onRename(named.id);
  };
  return (
    <Line label={t('control.builder.trigger.id')} size="s">
      <TextField wide value={triggerName(id)} onCommit={rename} />
    </Line>
  );
}

/** What goes with it is said before. */
function RemoveKeys({ popup: { id } }: Pick<Props, 'popup'>) {
  const t = useTranslate();
  const builder = useBuilder();
  // Removal is tried out on the draft: gone counts the layers that vanish, off those that stay but
  // become switched off. If 5 layers become 3 and one of these is newly off, gone is 2 and off is
  // 1.
  const { gone, off, bringsGraphic } = useGraphic((draft) => lossWith(draft, id));
  // Here each top layer waits for the popup and none would vanish. removeGraphicPopup takes the
  // condition off the layers before the popup goes, so they stay, and there is no loss to
  // announce.
  if (bringsGraphic)
    return (
      <div className="rul-keys">
        <Button kind="quiet" size="s" icon="trash" onClick={() => builder.change(removeGraphicPopup(id))}>
          {t('control.builder.trigger.remove')}
        </Button>
      </div>
    );
  // With layers that would be left switched off there are two ways: the first button deletes them
  // along with the popup, the second keeps them, switched off. Without such layers a single button
  // remains.
  return (
    <>
      {gone + off > 0 && (
        <p className="rul-note">
          {gone > 0 && t('control.builder.trigger.removeTakes', { n: gone })}{' '}
          {off > 0 && t('control.builder.trigger.removeLeaves', { n: off })}
        </p>
      )}
      <div className="rul-keys">
        <Button kind="quiet" size="s" icon="trash" onClick={() => builder.change(removePopup(id, off > 0))}>
          {t(off > 0 ? 'control.builder.trigger.removeAll' : 'control.builder.trigger.remove')}
        </Button>
        {off > 0 && (
          <Button kind="quiet" size="s" icon="eye-off" onClick={() => builder.change(removePopup(id))}>
            {t('control.builder.trigger.removeKeep')}
          </Button>
        )}
      </div>
    </>
  );
}
