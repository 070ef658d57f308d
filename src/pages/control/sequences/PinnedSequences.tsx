/*
 * Draws one large key for each pinned id, in the order of the pins, that starts or stops what it
 * stands for. Sequences go through the scene's actions, while the grid walk has a key with its own
 * state and start conditions.
 */
import { useSceneControls, useSequenceIsOn } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { GRID_WALK_ID, stopGridWalk, useGridWalk } from '../automation/gridWalk.ts';
import { useGridWalkStart } from './useGridWalkStart.ts';
import './sequenceTexts.ts';
import './sequences.css';

/** The sequences that the operator has pinned, among the keys above the desk. */
export function PinnedSequences() {
  const { actions } = useSceneControls();
  const pinned = useSceneValue((config) => config.quickSequences);
  const sequences = useSceneValue((config) => config.sequences);
  const isOn = useSequenceIsOn();
  return pinned.map((id) => {
    if (id === GRID_WALK_ID) return <GridWalkKey key={id} />;
    const sequence = sequences.find((one) => one.id === id);
    // A pin may outlast its sequence. It draws nothing then, but stays in the list.
    if (!sequence) return null;
    return (
      <Button
        key={id}
        size="l"
        className="seq-pin"
        icon={isOn(id) ? 'player-stop' : 'player-play'}
        on={isOn(id)}
        onClick={() => actions.toggleSequence(id)}
      >
        {sequence.name}
      </Button>
    );
  });
}

/**
 * A component of its own, because hooks may not be called inside the map above, where the number
 * and order of pins can change.
 */
function GridWalkKey() {
  const t = useTranslate();
  const { active } = useGridWalk();
  // A refusal blocks the start alone: the key stays enabled while a walk is active, so that it can
  // be stopped.
  const { refusal, start } = useGridWalkStart();
  return (
    <Button
      size="l"
      className="seq-pin"
      icon={active ? 'player-stop' : 'player-play'}
      on={active}
      disabled={!active && refusal !== null}
      title={refusal ? t(`control.seq.gridWalkNo.${refusal}`) : undefined}
      onClick={active ? stopGridWalk : start}
    >
      {t('control.seq.gridWalk')}
    </Button>
  );
}
