import equal from 'fast-deep-equal';
import { useState } from 'react';
import type { DataBinding } from '#common/domain/data/binding.ts';
import { parseCustomFieldKey } from '#common/domain/data/customFields.ts';
import type { ListSource } from '#common/domain/data/listSource.ts';
import { isItemList } from '#common/domain/data/lists.ts';
import { type ChosenBefore, type SubjectId, subjectOfBinding } from './subjects.ts';

interface Choice {
  readonly subject: SubjectId;
  /** What has been said about the subject, and about those that were chosen before it. */
  readonly before: ChosenBefore;
  /** The binding that the choice began from. */
  readonly of: DataBinding | undefined;
}

/** Whose values a picker lists. It begins anew when something else is bound. */
export function useSubject(binding: DataBinding | undefined, list: ListSource | undefined) {
  const [known, setChoice] = useState(() => choiceFor(binding, list));
  let choice = known;
  if (!equal(known.of, binding)) {
    choice = choiceFor(binding, list);
    setChoice(choice);
  }
  return {
    subject: choice.subject,
    before: choice.before,
    choose: (subject: SubjectId, before: ChosenBefore) => setChoice({ ...choice, subject, before }),
    /** The picker itself binds that: its list stays as it is. */
    keep: (next: DataBinding) => setChoice({ ...choice, of: next }),
  };
}

function choiceFor(binding: DataBinding | undefined, list: ListSource | undefined): Choice {
  return { subject: subjectFor(binding, list), before: binding ?? {}, of: binding };
}

function subjectFor(binding: DataBinding | undefined, list: ListSource | undefined): SubjectId {
  if (!binding) return isItemList(list) ? 'item' : list ? 'row' : 'focused';
  return parseCustomFieldKey(binding.field) ? 'league' : subjectOfBinding(binding);
}
