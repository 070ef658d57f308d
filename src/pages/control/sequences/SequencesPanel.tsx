/*
 * Switches between two views: the list of sequences with the sections of rules below it, and the
 * editor of a single draft. The draft alone decides: null gives the list, a value gives the
 * editor. The editor hands its changes back through `setDraft`, and closing it sets null, which
 * leads back to the list.
 */
import { type ComponentProps, useId } from 'react';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Panel } from '../../core/ui/Panel.tsx';
import { useEditedEntry } from '../../core/windows/useEditedEntry.ts';
import { AutoHideRules } from './AutoHideRules.tsx';
import { CameraTriggers } from './CameraTriggers.tsx';
import { EventTriggers } from './EventTriggers.tsx';
import { GridWalkSection } from './GridWalkSection.tsx';
import { SequenceEditor } from './SequenceEditor.tsx';
import { SequenceList } from './SequenceList.tsx';
import { newDraft, type SequenceDraft } from './sequenceDraft.ts';
import './sequenceTexts.ts';
import './sequences.css';

/** Looks of the picture that one press or a moment of the race brings up. */
export function SequencesPanel() {
  const t = useTranslate();
  const sequences = useSceneValue((config) => config.sequences);
  const [draft, setDraft] = useEditedEntry<SequenceDraft>('sequence', sequences);
  if (draft) {
    // The key makes React build a new editor when a draft with another id comes, so nothing typed
    // or opened for the former one is carried over.
    return <EditorPanel key={draft.id} draft={draft} onChange={setDraft} onClose={() => setDraft(null)} />;
  }
  // Both ways into the editor set a draft. The plus makes one with a new id and empty lists;
  // editing takes a deep copy, so that a change to a nested list can't reach the stored sequence.
  return (
    <Panel id="sequences" className="seq">
      <section className="seq-rules" aria-label={t('control.seq.list')}>
        <div className="seq-head">
          <h3 className="ui-caption">{t('control.seq.list')}</h3>
          <Button size="s" icon="plus" onClick={() => setDraft(newDraft())}>
            {t('control.seq.new')}
          </Button>
        </div>
        <SequenceList onEdit={(sequence) => setDraft(structuredClone(sequence))} />
      </section>
      <EventTriggers />
      <CameraTriggers />
      <AutoHideRules />
      <GridWalkSection />
    </Panel>
  );
}

/** Begins at its top each time, and leaves the list scrolled as it was: the saved sequence is in sight there. */
function EditorPanel(props: ComponentProps<typeof SequenceEditor>) {
  // The id differs from the list's `sequences` and stays the same through the renders of one
  // editor, so the two panels aren't taken for one another.
  return (
    <Panel id={useId()} className="seq">
      <SequenceEditor {...props} />
    </Panel>
  );
}
