/*
 * Edits the list of crew members: order, removal and a small form to add one. The list itself
 * lives in the scene and is read and written through useCrew, while the two fields of the form
 * keep their text through useKeptState. Moving hands the reordered list straight to setMembers. A
 * member with a name shows the role in small type beside it.
 */
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { OrderList } from '../../core/ui/OrderList.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import { useKeptState } from '../../core/ui/useKeptState.ts';
import { crewName, useCrew } from './useCrew.ts';
import './cameras.css';
import './cameraFormTexts.ts';

const LONGEST = 80;

/** Who belongs to the broadcast, in the order of the graphic. */
export function CrewListSettings() {
  const t = useTranslate();
  // Removal compares the objects themselves, so of two members with the same name and role only
  // the chosen one goes.
  const { members, setMembers } = useCrew();
  const [name, setName] = useKeptState('crew.name', '');
  const [role, setRole] = useKeptState('crew.role', '');
  // One of the two is enough: a role without a name can be added, but two fields of mere spaces
  // can't.
  const isBlank = !name.trim() && !role.trim();
  const add = () => {
    // The new member goes to the end, trimmed and without an id, so the list's key for it falls
    // back to role and name. If setMembers refuses, the function stops here.
    if (isBlank || !setMembers([...members, { role: role.trim(), name: name.trim() }])) return;
    // Emptied only after storing has worked, so a failed attempt doesn't cost the typed text.
    setName('');
    setRole('');
  };
  return (
    <div className="form-block">
      {members.length === 0 && <p className="form-note">{t('control.broadcastTeam.empty')}</p>}
      <OrderList
        label={t('control.broadcastTeam.crew')}
        items={members}
        keyOf={(member) => member.id ?? `${member.role} ${member.name}`}
        nameOf={crewName}
        upLabel={t('control.broadcastTeam.moveUp')}
        downLabel={t('control.broadcastTeam.moveDown')}
        onMove={setMembers}
        onRemove={(removed) => setMembers(members.filter((member) => member !== removed))}
      >
        {(member) => member.name.trim() && <small className="form-note ui-cut">{member.role}</small>}
      </OrderList>
      <form
        className="crf-add"
        onSubmit={(event) => {
          // Otherwise the browser would send the form itself and reload the page.
          event.preventDefault();
          add();
        }}
      >
        <TextField
          label={t('control.broadcastTeam.role')}
          placeholder={t('control.broadcastTeam.role')}
          maxLength={LONGEST}
          value={role}
          onChange={setRole}
        />
        <TextField
          label={t('control.broadcastTeam.name')}
          placeholder={t('control.broadcastTeam.name')}
          maxLength={LONGEST}
          value={name}
          onChange={setName}
        />
        <Button type="submit" icon="plus" disabled={isBlank}>
          {t('control.broadcastTeam.add')}
        </Button>
      </form>
    </div>
  );
}
