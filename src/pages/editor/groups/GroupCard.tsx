/*
 * Shows one group of the graphic as a fold, with its name, its member count and the buttons that
 * act on it. Edits are built by the functions of groups.ts and handed to `apply`, so whoever
 * passes that callback decides how they reach the draft and what is said about them. Selecting
 * goes straight to the builder. Saving leaves the draft alone: it sends a stand-alone copy of the
 * group off as a template and tells the outcome through `say`.
 */
import { type ReactNode, useState } from 'react';
import type { ElementGroup } from '#common/document/format/document.ts';
import { componentLimits } from '#common/document/format/limits.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Fold } from '../../core/ui/Fold.tsx';
import { Group } from '../../core/ui/Group.tsx';
import type { IconName } from '../../core/ui/icons.ts';
import { Line } from '../../core/ui/Line.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import type { Edit } from '../doc/edit.ts';
import {
  duplicateGroup,
  type GroupChange,
  groupAlone,
  groupMembers,
  renameGroup,
  transformGroup,
  ungroup,
} from '../doc/groups.ts';
import { useBuilder, useGraphic } from '../graphic/builder.ts';
import { saveTemplate } from '../graphic/myTemplates.ts';

/**
 * Hands an edit on and tells whether it changed anything, so that callers can tie a next step to
 * success, such as emptying a field or revealing what was pasted.
 */
export type Apply = (edit: Edit, mark?: string) => boolean;

interface Props {
  group: ElementGroup;
  apply: Apply;
  /** What has been done besides the graphic. */
  say: (words: string | null) => void;
  /** What else can be made of the group. */
  children?: ReactNode;
}

/**
 * How far one press goes along one axis. The table below sets the sign, with y growing downwards:
 * 'up' is a dy of -10.
 */
const step = 10;
/**
 * Each `word` is both the React key of its button and the end of its text key, so it has to be
 * unique and needs a text under control.builder.groups. The two factors don't undo each other
 * exactly: 0.9 × 1.1 is 0.99.
 */
const moves: readonly (readonly [word: string, icon: IconName, change: GroupChange])[] = [
  ['left', 'arrow-left', { dx: -step, dy: 0 }],
  ['right', 'arrow-right', { dx: step, dy: 0 }],
  ['up', 'arrow-up', { dx: 0, dy: -step }],
  ['down', 'arrow-down', { dx: 0, dy: step }],
  ['smaller', 'minus', { scale: 0.9 }],
  ['bigger', 'plus', { scale: 1.1 }],
];

export function GroupCard({ group, apply, say, children }: Props) {
  const t = useTranslate();
  const builder = useBuilder();
  const count = useGraphic((draft) => groupMembers(draft, group).length);
  const [isSaving, setSaving] = useState(false);
  const { id, name, elementIds, repeaterId } = group;

  // Reads the draft when pressed, so the copy holds what the group is at that moment. The old
  // message is cleared first; otherwise an earlier outcome would stand there while the request is
  // still running.
  async function keep() {
    setSaving(true);
    say(null);
    const answer = await saveTemplate(name, groupAlone(builder.draft, group), 'group');
    setSaving(false);
    // False on success, else the end of a text key. 'network' gives saveUnreachable, another error
    // gives saveFailed, and `failure || 'savedCopy'` below turns false into the text for success.
    const failure = !answer.ok && (answer.error === 'network' ? 'saveUnreachable' : 'saveFailed');
    say(t(`control.builder.groups.${failure || 'savedCopy'}`));
  }

  // A group with a `repeaterId` gets its own hint, and that id goes along when its members are
  // selected. All move and scale buttons of a group share one mark with the group's id in it, so
  // marks of different groups never mix.
  return (
    <Fold title={name} note={String(count)}>
      <Line label={t('control.builder.groups.nameLabel')} size="s">
        <TextField
          value={name}
          onCommit={(text) => apply(renameGroup(id, text))}
          maxLength={componentLimits.groupName}
          wide
        />
      </Line>
      <p className="ui-section-hint">
        {t(`control.builder.groups.${repeaterId === undefined ? 'layerCount' : 'layerCountRepeated'}`, {
          count,
        })}
      </p>
      <div className="gr-keys">
        <Button size="s" icon="select" onClick={() => builder.select(elementIds, repeaterId)}>
          {t('control.builder.groups.select')}
        </Button>
        <Button size="s" icon="copy" onClick={() => apply(duplicateGroup(id))}>
          {t('control.builder.groups.duplicate')}
        </Button>
        <Button size="s" icon="device-floppy" busy={isSaving} onClick={() => void keep()}>
          {t('control.builder.groups.saveIndependent')}
        </Button>
        <Button size="s" icon="unlink" onClick={() => apply(ungroup(id))}>
          {t('control.builder.groups.ungroup')}
        </Button>
      </div>
      <Group label={t('control.builder.groups.moveAriaLabel', { name })}>
        {moves.map(([word, icon, change]) => (
          <Button
            key={word}
            size="s"
            icon={icon}
            label={t(`control.builder.groups.${word}`)}
            onClick={() => apply(transformGroup(id, change), `group ${id}`)}
          />
        ))}
      </Group>
      {children}
    </Fold>
  );
}
