/*
 * Tells who uses a column, as a sentence for a message and as a list in which graphics can be
 * opened. Both name the users through labelOf, but the sentence counts equal names while the list
 * shows each user by itself.
 */
import type { Translate } from '#common/lib/translateType.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import type { FieldUser } from '../../data/live/brokenFieldBindings.ts';
import { goTo } from '../../state/intent.ts';
import { windowDialog } from '../../state/windowDialog.ts';
import '../tablesTexts.ts';

/**
 * Templates, packages and columns are named with their kind; a graphic goes by its bare name.
 */
function labelOf({ kind, name }: FieldUser, t: Translate): string {
  if (kind === 'template') return t('control.myData.usedByTemplate', { name });
  if (kind === 'package') return t('control.myData.usedByPackage', { name });
  return kind === 'column' ? t('control.myData.usedByColumn', { name }) : name;
}

/** All of them in a sentence; those of one name are counted. */
export function fieldUsersText(users: readonly FieldUser[], t: Translate): string {
  // Counted by the finished label: two graphics called "Grid" become one entry with 2, in the
  // place where the first one stood.
  const counts = new Map<string, number>();
  for (const user of users) counts.set(labelOf(user, t), (counts.get(labelOf(user, t)) ?? 0) + 1);
  return [...counts]
    .map(([name, n]) => (n > 1 ? t('control.myData.usedByCount', { name, n }) : name))
    .join(', ');
}

/** Who shows a column. A press opens the graphic. */
export function FieldUsersList({ users }: { users: readonly FieldUser[] }) {
  const t = useTranslate();
  if (users.length === 0) return <p className="mydata-hint">{t('control.myData.usedByNone')}</p>;
  const open = async (docId: string) => {
    // The window closes only when goTo says that the graphic was reached; otherwise it stays open.
    if (await goTo({ editor: { kind: 'graphic', design: null, docId } })) windowDialog.set(null);
  };
  return (
    <p className="mydata-users">
      <span>{t('control.myData.usedBy')}</span>{' '}
      {users.map((user, index) => (
        <span key={`${user.kind} ${user.id}`}>
          {index > 0 && ', '}
          {user.kind === 'graphic' ? (
            <button type="button" title={t('control.myData.usedByOpen')} onClick={() => void open(user.id)}>
              {user.name}
            </button>
          ) : (
            labelOf(user, t)
          )}
        </span>
      ))}
    </p>
  );
}
