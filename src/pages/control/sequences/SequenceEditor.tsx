/*
 * Edits a draft of a sequence: what it shows and hides, how overlays move, which commands run and
 * what follows. The draft belongs to the parent; every field hands back a changed copy through
 * onChange and is drawn from what comes back. Saving first turns the draft into a finished
 * sequence, then stores it through the scene's actions and closes the editor. Moves and automatic
 * advance have their own parts below, each working on its piece of the draft.
 */
import type { ReactNode } from 'react';
import type { Sequence } from '#common/domain/scene/sequences.ts';
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Check } from '../../core/ui/Check.tsx';
import { NumberField } from '../../core/ui/NumberField.tsx';
import { Segments } from '../../core/ui/Segments.tsx';
import { Select } from '../../core/ui/Select.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import { OverlayPick, OverlayPicks } from './OverlayPick.tsx';
import { SequenceCommands } from './SequenceCommands.tsx';
import {
  type DraftMove,
  finished,
  HOLD_MS,
  MOVE_SPEED_MS,
  type SequenceDraft,
  toggled,
} from './sequenceDraft.ts';
import { optionsOf } from './sequenceOptions.ts';

interface Props {
  draft: SequenceDraft;
  onChange: (draft: SequenceDraft) => void;
  onClose: () => void;
}

/** All that a sequence does. Nothing is stored before "Save". */
export function SequenceEditor({ draft, onChange, onClose }: Props) {
  const t = useTranslate();
  const { actions } = useSceneControls();
  // The sequence being edited is left out, so it can't be chosen as its own successor or as its
  // own off action.
  const others = useSceneValue((config) => config.sequences).filter(({ id }) => id !== draft.id);
  // Merges into the draft of this render. Two calls in one handler would both start from that
  // draft and the second would undo the first, so fields that change together belong in one call.
  const set = (change: Partial<SequenceDraft>) => onChange({ ...draft, ...change });
  // Falsy as long as the draft can't be stored, which disables the save key. It is worked out anew
  // from the draft at each render.
  const ready = finished(draft);
  // Closes only when saveSequence reports success. Otherwise the editor stays open with the draft
  // as it was, and nothing typed is lost.
  const save = () => {
    if (ready && actions.saveSequence(ready)) onClose();
  };
  return (
    <div className="seq-editor">
      <TextField
        wide
        autoFocus
        label={t('control.seq.namePlaceholder')}
        placeholder={t('control.seq.namePlaceholder')}
        maxLength={80}
        value={draft.name}
        onChange={(name) => set({ name })}
      />
      <OverlayPicks
        label={t('control.seq.show')}
        keys={draft.shows}
        onToggle={(key) => onChange(toggled(draft, 'shows', key))}
      />
      <OverlayPicks
        label={t('control.seq.hide')}
        keys={draft.hides}
        onToggle={(key) => onChange(toggled(draft, 'hides', key))}
      />
      <Check checked={draft.hideOthers} onChange={(hideOthers) => set({ hideOthers })}>
        {t('control.seq.hideOthers')} <span className="ui-soft">{t('control.seq.hideOthersHint')}</span>
      </Check>
      <Moves moves={draft.moves} onChange={(moves) => set({ moves })} />
      <Part title={t('control.seq.commands')} hint={t('control.seq.commandsHint')}>
        <SequenceCommands
          ids={draft.commands ?? []}
          onChange={(commands) => set({ commands: [...commands] })}
        />
      </Part>
      <Part title={t('control.seq.autoAdvance')}>
        <AutoAdvance
          value={draft.autoAdvance}
          others={others}
          onChange={(autoAdvance) => set({ autoAdvance })}
        />
      </Part>
      <Part title={t('control.seq.offAction')} hint={t('control.seq.offActionHint')}>
        <Select
          label={t('control.seq.offAction')}
          value={draft.offSequenceId ?? ''}
          options={[{ value: '', label: t('control.seq.endUndo') }, ...optionsOf(others)]}
          onChange={(id) => set({ offSequenceId: id || undefined })}
        />
      </Part>
      <p className="ui-soft">{t('control.seq.transitionNote')}</p>
      <div className="seq-foot">
        <Button kind="quiet" onClick={onClose}>
          {t('control.seq.cancel')}
        </Button>
        <Button kind="primary" disabled={!ready} onClick={save}>
          {t('control.seq.save')}
        </Button>
      </div>
    </div>
  );
}

function Part({ title, hint, children }: { title: string; hint?: string; children: ReactNode }) {
  return (
    <section className="seq-part" aria-label={title}>
      <h4 className="ui-caption">{title}</h4>
      {hint && <p className="ui-soft">{hint}</p>}
      {children}
    </section>
  );
}

/**
 * Edits the overlay moves of the draft. The array is read-only and may be shared with the parent's
 * state, so with and toSpliced are used, which return copies. Moves have no id and are told apart
 * by their index, also as React key.
 */
function Moves({
  moves,
  onChange,
}: {
  moves: readonly DraftMove[];
  onChange: (moves: readonly DraftMove[]) => void;
}) {
  const t = useTranslate();
  // The layout of the scene as it is now, not part of the draft. The operator places an overlay in
  // the scene, then captures that place into the move.
  const layout = useSceneValue((config) => config.layout);
  // Takes over the overlay's current place as the target of the move, in whole numbers: x 10.6
  // with no y gives 11, 0. An overlay without a layout entry gives 0, 0. Key, animation and speed
  // are kept.
  const capture = (move: DraftMove): DraftMove => {
    const { x = 0, y = 0, scale } = layout[move.key] ?? {};
    // The old scale is taken out first and put back only if the layout has one. Otherwise a scale
    // from an earlier capture would survive for an overlay that has none now.
    const { scale: _, ...rest } = move;
    return { ...rest, x: Math.round(x), y: Math.round(y), ...(scale !== undefined && { scale }) };
  };
  return (
    <Part title={t('control.seq.moves')}>
      {moves.map((move, index) => {
        // Replaces this one move and leaves the others as they are. Picking another overlay
        // changes the key alone, so the position stays that of the last capture until the operator
        // captures again.
        const set = (change: Partial<DraftMove>) => onChange(moves.with(index, { ...move, ...change }));
        return (
          <div key={index} className="seq-move">
            <OverlayPick label={t('control.seq.moves')} value={move.key} onPick={(key) => set({ key })} />
            <Segments
              size="s"
              label={t('control.seq.anim')}
              value={move.anim}
              choices={[
                { value: 'slide', label: t('control.seq.animSlide') },
                { value: 'fade', label: t('control.seq.animFade') },
              ]}
              onChange={(anim) => set({ anim })}
            />
            <NumberField
              plain
              size="s"
              label={t('control.seq.speed')}
              value={move.speedMs}
              min={50}
              max={5000}
              step={50}
              unit="ms"
              onCommit={(speedMs) => set({ speedMs })}
            />
            <Button
              size="s"
              icon="crosshair"
              disabled={!move.key}
              title={t('control.seq.captureTitle')}
              onClick={() => onChange(moves.with(index, capture(move)))}
            >
              {t('control.seq.capture')}
            </Button>
            <span className="ui-soft">
              {move.x}, {move.y}
            </span>
            <Button
              kind="quiet"
              size="s"
              icon="x"
              label={t('control.seq.removeMove')}
              onClick={() => onChange(moves.toSpliced(index, 1))}
            />
          </div>
        );
      })}
      <div>
        <Button
          size="s"
          icon="plus"
          onClick={() => onChange([...moves, { key: '', x: 0, y: 0, anim: 'slide', speedMs: MOVE_SPEED_MS }])}
        >
          {t('control.seq.addMove')}
        </Button>
      </div>
    </Part>
  );
}

interface AdvanceProps {
  /**
   * Undefined means that the sequence doesn't advance by itself; there is no separate flag for it.
   */
  value: Sequence['autoAdvance'];
  others: readonly Sequence[];
  onChange: (value: Sequence['autoAdvance']) => void;
}

/**
 * Stands for "undo" among the ids in the select and doesn't reach the draft: it is split into the
 * undo flag and an empty nextSequenceId.
 */
const UNDO = ':undo';

/**
 * Edits what follows once the hold time is over. The select folds two fields into one: undo true
 * with '' is the undo entry, undo false with '' means nothing follows, and undo false with an id
 * names the next sequence. The hold is kept in milliseconds but shown in whole seconds, so 4500
 * reads as 5, and committing 5 stores 5000. Unticking drops these settings; ticking again starts
 * afresh from HOLD_MS.
 */
function AutoAdvance({ value, others, onChange }: AdvanceProps) {
  const t = useTranslate();
  return (
    <>
      <Check
        checked={value !== undefined}
        onChange={(on) => onChange(on ? { holdMs: HOLD_MS, nextSequenceId: '', undo: false } : undefined)}
      >
        {t('control.seq.autoAdvanceEnable')}
      </Check>
      {value && (
        <div className="seq-move">
          <NumberField
            label={t('control.seq.autoAdvanceHold')}
            value={Math.round(value.holdMs / 1000)}
            min={1}
            max={600}
            unit={t('control.seq.autoAdvanceSec')}
            onCommit={(sec) => onChange({ ...value, holdMs: sec * 1000 })}
          />
          <Select
            label={t('control.seq.autoAdvance')}
            value={value.undo ? UNDO : value.nextSequenceId}
            options={[
              { value: '', label: t('control.seq.autoAdvanceNone') },
              { value: UNDO, label: t('control.seq.endUndo') },
              ...optionsOf(others),
            ]}
            onChange={(next) =>
              onChange({ ...value, undo: next === UNDO, nextSequenceId: next === UNDO ? '' : next })
            }
          />
        </div>
      )}
    </>
  );
}
