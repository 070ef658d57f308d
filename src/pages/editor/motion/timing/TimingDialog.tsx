/*
 * Opens a dialog that shows the graphic at a chosen moment and lets the times of its layers be
 * typed in. The draft and the chosen hold give the rows and the borders of the phases, worked out
 * again on each render. Slider and phase buttons set nothing but the moment to look at. Edits in
 * the table go through `retime` into the builder, and the changed draft flows back into preview,
 * slider and table. The hold stays in the dialog and is not written to the graphic.
 */
import { useState } from 'react';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { motionLimits } from '#common/document/format/limits.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Dialog } from '../../../core/ui/Dialog.tsx';
import { Disclosure } from '../../../core/ui/Disclosure.tsx';
import { Group } from '../../../core/ui/Group.tsx';
import { Line } from '../../../core/ui/Line.tsx';
import { NumberField } from '../../../core/ui/NumberField.tsx';
import { Select } from '../../../core/ui/Select.tsx';
import { Slider } from '../../../core/ui/Slider.tsx';
import { docMotionLength, type LayerTiming, type RetimeChange, retimeLayer } from '../../doc/timing.ts';
import { useBuilder, useGraphic } from '../../graphic/builder.ts';
import { playOnCanvas } from '../../graphic/canvasShows.ts';
import { useSeconds } from '../../style/motion/useSeconds.ts';
import { useElementName } from '../../values/useElementName.ts';
import { TimingPreview } from './TimingPreview.tsx';
import '../motionTexts.ts';
import './timing.css';

/**
 * The dialog is mounted only while it is open, so moment, hold and status begin afresh each time.
 */
export function TimingKey() {
  const t = useTranslate();
  const isEmpty = useGraphic(({ elements }) => elements.length === 0);
  const [isOpen, setOpen] = useState(false);
  return (
    <>
      <Button size="s" icon="clock" disabled={isEmpty} onClick={() => setOpen(true)}>
        {t('control.builder.motionTiming.open')}
      </Button>
      {isOpen && <TimingDialog onClose={() => setOpen(false)} />}
    </>
  );
}

/** Seconds between the way in and the way out. */
const holds = [1, 3, 6, 10];
/**
 * These names are also the keys of `moments` and the ends of text keys, so all three have to
 * change together.
 */
const phases = ['enter', 'stay', 'exit'] as const;

/** The graphic at any moment of its ways in and out, and the exact times of its layers. */
function TimingDialog({ onClose }: { onClose: () => void }) {
  const t = useTranslate();
  const builder = useBuilder();
  const seconds = useSeconds(1);
  const draft = useGraphic((doc) => doc);
  // Looks at the builder's whole history, so undo here can also take back steps made before the
  // dialog was opened.
  const canUndo = useGraphic((_, { history }) => history.past.length > 0);
  const [holdSec, setHold] = useState(3);
  // The hold is kept in seconds, but all times from here on are in ms.
  const { rows, enterEnd, exitStart, total } = docMotionLength(draft, holdSec * 1000);
  // Begins where all layers have come in. useState reads this value on the first render only, so
  // later edits that shift `enterEnd` leave the chosen moment alone.
  const [wanted, setTime] = useState(enterEnd);
  const [status, setStatus] = useState('');
  const [isExplained, explain] = useState(false);
  // Capped on reading, while `wanted` is kept: 9000 shows as 4000 when a shorter hold makes that
  // the total, and is 9000 again once the hold is longer.
  const time = Math.min(wanted, total);
  // A border belongs to the phase that it opens. With `enterEnd` 800 and `exitStart` 3800, 799 is
  // still "enter", 800 is "stay" and 3800 is "exit".
  const phase = time < enterEnd ? 'enter' : time < exitStart ? 'stay' : 'exit';
  // Middle of the way in, first moment of the stay, middle of the way out. With borders at 800 and
  // 3800 and a total of 4200 these are 400, 800 and 4000. If nothing takes time to come in,
  // "enter" leads to 0, which already counts as "stay".
  const moments = { enter: enterEnd / 2, stay: enterEnd, exit: (exitStart + total) / 2 };

  // Answers false only for a refusal, whose reason goes to the status line. An edit that changes
  // nothing is still true, but leaves the status as it was.
  const retime = (id: string, change: RetimeChange): boolean => {
    // Worked out before the builder is asked to change, because a refusal comes back as an object
    // with a text key in place of a document. It reads the builder's present draft, not the one of
    // the last render.
    const edited = retimeLayer(id, change)(builder.draft, builder.get().selection);
    if ('refused' in edited) {
      setStatus(t(edited.refused, edited.vars));
      return false;
    }
    // The same draft back means that nothing changed, and the builder is not called.
    if (edited !== builder.draft && builder.change(() => edited))
      setStatus(t('control.builder.motionTiming.updated'));
    return true;
  };
  return (
    <Dialog
      wide
      title={t('control.builder.motionTiming.title')}
      onClose={onClose}
      actions={
        <>
          <Button
            kind="quiet"
            disabled={!canUndo}
            onClick={() => {
              builder.undo();
              setStatus(t('control.builder.motionTiming.restored'));
            }}
          >
            {t('control.builder.motionTiming.undo')}
          </Button>
          <Button
            kind="primary"
            icon="player-play"
            onClick={() => {
              onClose();
              playOnCanvas('entrance');
            }}
          >
            {t('control.builder.motionTiming.play')}
          </Button>
        </>
      }
    >
      <p>{t('control.builder.motionTiming.help')}</p>
      <TimingPreview time={time} exitStart={exitStart} />
      <Line
        label={t('control.builder.motionTiming.position', {
          seconds: seconds(time),
          phase: t(`control.builder.motionTiming.phase.${phase}`),
        })}
      >
        <Slider
          label={t('control.builder.motionTiming.positionAria')}
          min={0}
          max={total}
          step={10}
          value={time}
          format={(ms) => seconds(ms)}
          onChange={setTime}
        />
      </Line>
      <div className="mo-timing-keys">
        <Group label={t('control.builder.motionTiming.phasesAria')} joined>
          {phases.map((one) => (
            <Button key={one} size="s" on={one === phase} onClick={() => setTime(moments[one])}>
              {t(`control.builder.motionTiming.phase.${one}`)}
            </Button>
          ))}
        </Group>
        <Select
          size="s"
          label={t('control.builder.motionTiming.hold')}
          value={String(holdSec)}
          options={holds.map((n) => ({
            value: String(n),
            label: t('control.builder.motionTiming.holdMany', { n }),
          }))}
          onChange={(next) => setHold(Number(next))}
        />
      </div>
      <Disclosure title={t('control.builder.motionTiming.howSummary')} open={isExplained} onToggle={explain}>
        <p>{t('control.builder.motionTiming.howBody')}</p>
      </Disclosure>
      <Times elements={draft.elements} rows={rows} retime={retime} />
      <p>{t('control.builder.motionTiming.note')}</p>
      <p role="status">{status}</p>
    </Dialog>
  );
}

interface TimesProps {
  elements: readonly GraphicElement[];
  /**
   * Each row carries the `index` of its layer in `elements`, by which name and lock are found
   * after sorting.
   */
  rows: readonly LayerTiming[];
  /**
   * False when the change was refused; the number fields return this from their `onCommit`.
   */
  retime: (id: string, change: RetimeChange) => boolean;
}

/**
 * In the order of the cells in each row below; a column moved here has to move there too.
 */
const columns = ['layer', 'start', 'enter', 'exit', 'order'] as const;
/**
 * The limit is in ms, the fields count in seconds.
 */
const longest = motionLimits.durationMs[1] / 1000;

/** One layer a line, the first to come in first. */
function Times({ elements, rows, retime }: TimesProps) {
  const t = useTranslate();
  const nameOf = useElementName();
  // Gathered for all layers first, since a row has to know whether another one has the same name.
  const names = elements.map(nameOf);
  // Layers that start together keep their order in the document. toSorted makes a copy, so `rows`
  // stays as it was.
  const ordered = rows.toSorted((a, b) => a.start - b.start || a.index - b.index);
  return (
    <div className="mo-times">
      <table>
        <thead>
          <tr>
            {columns.map((column) => (
              <th key={column} scope="col">
                {t(`control.builder.motionTiming.col.${column}`)}
              </th>
            ))}
          </tr>
        </thead>
        <tbody>
          {ordered.map(({ id, index, start, minimumStart, duration, exitDuration }, place) => {
            const label = names[index] ?? '';
            // The layer finds itself too, hence more than one. The number added to a shared name
            // is its place in the document, not in the table: two layers called "Text" at index 0
            // and 2 become 1 and 3, and keep these numbers when new times reorder the rows.
            const isShared = names.filter((one) => one === label).length > 1;
            const name = isShared ? t('control.builder.motionTiming.layerN', { label, n: index + 1 }) : label;
            const isLocked = elements[index]?.locked === true;
            // Takes ms, shows seconds and gives ms back. Rounding is needed because 1.005 * 1000
            // comes to 1004.9999999999999, which has to be 1005. `min` is in ms as well; the start
            // passes its `minimumStart`, the other two stay at 0.
            const field = (
              labelKey: string,
              type: 'start' | 'duration' | 'exitDuration',
              ms: number,
              min = 0,
            ) => (
              <td>
                <NumberField
                  plain
                  size="s"
                  unit="s"
                  label={t(labelKey, { name })}
                  value={ms / 1000}
                  min={min / 1000}
                  max={longest}
                  step={0.1}
                  decimals={3}
                  leastDecimals={1}
                  disabled={isLocked}
                  onCommit={(sec) => retime(id, { type, value: Math.round(sec * 1000) })}
                />
              </td>
            );
            // `isLast` means that there is no row left in that direction: the first row for -1,
            // the last one for 1.
            const move = (labelKey: string, direction: -1 | 1, isLast: boolean) => (
              <Button
                kind="quiet"
                size="s"
                icon={direction < 0 ? 'arrow-up' : 'arrow-down'}
                label={t(labelKey, { name })}
                disabled={isLocked || isLast}
                onClick={() => retime(id, { type: 'order', direction })}
              />
            );
            // Keyed by layer, so that a row keeps its fields when an edit moves it to another
            // place.
            return (
              <tr key={id}>
                <th scope="row">{name}</th>
                {field('control.builder.motionTiming.startFor', 'start', start, minimumStart)}
                {field('control.builder.motionTiming.enterFor', 'duration', duration)}
                {field('control.builder.motionTiming.exitFor', 'exitDuration', exitDuration)}
                <td>
                  {move('control.builder.motionTiming.earlier', -1, place === 0)}
                  {move('control.builder.motionTiming.later', 1, place === ordered.length - 1)}
                </td>
              </tr>
            );
          })}
        </tbody>
      </table>
    </div>
  );
}
