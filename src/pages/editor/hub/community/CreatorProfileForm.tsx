/*
 * Edits the operator's public profile and saves it through the community bridge. The fields are
 * local state filled from `profile`; on submit they go out together, and the profile that comes
 * back is handed to `onSaved`. A refusal leaves the typed text in place and shows the fault for
 * its code. The caller may relabel the submit key and put its own controls next to it.
 */
import { type FormEvent, type ReactNode, useState } from 'react';
import type { CreatorProfile } from '#common/domain/bridge/community.ts';
import { isSupportAddress, communityLimits as limits } from '#common/domain/community.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Line } from '../../../core/ui/Line.tsx';
import { Message } from '../../../core/ui/Message.tsx';
import { TextArea } from '../../../core/ui/TextArea.tsx';
import { TextField } from '../../../core/ui/TextField.tsx';
import { askCommunity, communityFault } from './askCommunity.ts';
import './community.css';

/**
 * A null `profile` means there is none yet, and the form starts with empty fields.
 */
interface Props {
  profile: CreatorProfile | null;
  onSaved: (profile: CreatorProfile) => void;
  submitLabel?: string;
  /** Beside its key. */
  children?: ReactNode;
}

/** How the community sees who shares a look. */
export function CreatorProfileForm({ profile, onSaved, submitLabel, children }: Props) {
  const t = useTranslate();
  // `profile` only seeds the three fields at mount; a later change of the prop does not overwrite
  // what is being typed.
  const [displayName, setDisplayName] = useState(profile?.displayName ?? '');
  const [bio, setBio] = useState(profile?.bio ?? '');
  const [address, setAddress] = useState(profile?.supportUrl ?? '');
  const [state, setState] = useState<'idle' | 'busy' | 'saved'>('idle');
  const [code, setCode] = useState<string | null>(null);
  // The trimmed address is what gets checked and sent, while the field keeps the text as typed.
  const supportUrl = address.trim();
  // The address is optional: an empty one, or one of spaces only, passes without the check.
  const isWrong = supportUrl !== '' && !isSupportAddress(supportUrl);
  const isBusy = state === 'busy';

  // Without `preventDefault` the browser would submit the form itself and reload the page. The
  // busy check stops a second submit from sending the profile twice.
  async function save(event: FormEvent) {
    event.preventDefault();
    if (isBusy) return;
    setState('busy');
    setCode(null);
    // Name and bio go out as typed. The key only demands that the name, once trimmed, reaches the
    // minimum length.
    const answer = await askCommunity('communitySaveCreator', { displayName, bio, supportUrl });
    setState(answer.ok ? 'saved' : 'idle');
    // The caller gets the profile from the answer, not the typed values.
    if (answer.ok) onSaved(answer.profile);
    else setCode(answer.code);
  }

  return (
    <form className="cm-form" onSubmit={(event) => void save(event)}>
      <Line label={t('control.studio.community.profile.name')}>
        <TextField value={displayName} maxLength={limits.displayName} onChange={setDisplayName} />
      </Line>
      <Line label={t('control.studio.community.profile.bio')}>
        <TextArea rows={3} value={bio} maxLength={limits.bio} onChange={setBio} />
      </Line>
      <Line label={t('control.studio.community.profile.support')}>
        <TextField
          value={address}
          maxLength={limits.supportUrl}
          error={isWrong ? t('control.studio.community.err.supportUrl') : null}
          onChange={setAddress}
        />
        {!isWrong && <small>{t('control.studio.community.profile.supportHint')}</small>}
      </Line>
      {code !== null && <Message>{communityFault(t, code)}</Message>}
      <div className="cm-send">
        <span role="status">{state === 'saved' && t('control.studio.community.profile.saved')}</span>
        {children}
        <Button
          type="submit"
          kind="primary"
          busy={isBusy}
          disabled={displayName.trim().length < limits.displayNameMin || isWrong}
        >
          {isBusy
            ? t('control.studio.community.working')
            : (submitLabel ?? t('control.studio.community.profile.save'))}
        </Button>
      </div>
    </form>
  );
}
