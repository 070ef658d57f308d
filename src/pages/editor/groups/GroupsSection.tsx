/*
 * Lists the groups of the current draft, offers a form that makes a new one of the selection, and
 * puts the saved groups below. Every edit made here or in the cards runs through the one local
 * `apply`, which changes the draft and sets the status line at the bottom. Cards write to that
 * same line through `say` when they save a copy, so a later message replaces an earlier one
 * whichever part it came from.
 */
import { type ReactNode, useState } from 'react';
import type { ElementGroup } from '#common/document/format/document.ts';
import { componentLimits } from '#common/document/format/limits.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Fold } from '../../core/ui/Fold.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import type { Edit } from '../doc/edit.ts';
import { createGroup, groupSelected } from '../doc/groups.ts';
import { useBuilder, useGraphic } from '../graphic/builder.ts';
import { GroupCard } from './GroupCard.tsx';
import { SavedGroups } from './SavedGroups.tsx';
import './groupTexts.ts';

/**
 * `inCard` is called once for each group while rendering; without it the cards end after their own
 * buttons.
 */
interface Props {
  /** What else stands in the card of each group. */
  inCard?: (group: ElementGroup) => ReactNode;
}

/** Makes groups of what is selected, changes them, and brings in those that were kept. */
export function GroupsSection({ inCard }: Props) {
  const t = useTranslate();
  const builder = useBuilder();
  // A draft may have no `groups` at all; it then counts as having none.
  const groups = useGraphic(({ groups: all = [] }) => all);
  // The first entry of `members` is the least number of elements a group needs. Below it the
  // form's only submit button is disabled, which also keeps Enter in the name field from
  // submitting.
  const canGroup = useGraphic((_, { selection }) => selection.ids.length >= componentLimits.members[0]);
  const [name, setName] = useState('');
  // Null empties the status line. Its paragraph stays in the page even then, so that screen
  // readers notice when words come into it.
  const [done, setDone] = useState<string | null>(null);

  /** What can't be done is said by the studio itself. */
  function apply(edit: Edit, mark?: string): boolean {
    // The message follows the result: an edit that changes nothing also removes the words left by
    // the one before, so "updated" never stands beside a refused edit. The result is passed on for
    // callers that depend on it.
    const isChanged = builder.change(edit, mark);
    setDone(isChanged ? t('control.builder.groups.updated') : null);
    return isChanged;
  }

  return (
    <Fold
      icon="components"
      title={t('control.builder.groups.title')}
      note={t(groups.length === 1 ? 'control.builder.groups.one' : 'control.builder.groups.summary', {
        count: groups.length,
      })}
      className="gr"
    >
      <p className="ui-section-hint">{t('control.builder.groups.help')}</p>
      <form
        className="gr-new"
        onSubmit={(event) => {
          // Without this the browser would submit the form itself and load the page anew.
          event.preventDefault();
          // A name of blanks alone, such as two spaces, trims to nothing, and groupSelected makes
          // the group with the help of the translator instead. The field is emptied only after a
          // change, so a name that was refused can be tried again.
          if (apply(name.trim() ? createGroup(name) : groupSelected(t))) setName('');
        }}
      >
        <TextField
          label={t('control.builder.groups.newNameLabel')}
          placeholder={t('control.builder.groups.newNamePlaceholder')}
          value={name}
          onChange={setName}
          maxLength={componentLimits.groupName}
          size="s"
          wide
        />
        <Button size="s" type="submit" disabled={!canGroup}>
          {t('control.builder.groups.groupSelected')}
        </Button>
      </form>
      {groups.map((group) => (
        <GroupCard key={group.id} group={group} apply={apply} say={setDone}>
          {inCard?.(group)}
        </GroupCard>
      ))}
      <SavedGroups apply={apply} />
      <p role="status" className="ui-section-hint">
        {done}
      </p>
    </Fold>
  );
}
