/*
 * Makes invitations by name for controllers and viewers, and lists those already made under the
 * form they belong to. Both forms wrap InviteForm, which owns the busy state and the submit, while
 * the wrappers own the kept name and what is sent. The controller's rights are one value, either a
 * list of capabilities or the word 'steward', and the choice of kind and the checks are both
 * derived from it and write back to it. Race stewards are left out of the list here.
 */
import { useState } from 'react';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Check } from '../../core/ui/Check.tsx';
import { PanelBlock } from '../../core/ui/PanelBlock.tsx';
import { Select } from '../../core/ui/Select.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import { keep, useKeptState } from '../../core/ui/useKeptState.ts';
import {
  allCapabilities,
  cloudTimingCapabilities,
  cloudTimingPresets,
  type GuestCapability,
  hasAllCapabilities,
  matchRolePreset,
} from './guestRights.ts';
import { InviteList } from './InviteList.tsx';
import type { Invites } from './useInvites.ts';

const MAX_NAME = 80;
/**
 * Shared by useKeptState and the direct calls of keep below; the two must use the same key to
 * reach the same entry.
 */
const RIGHTS = 'cloud.guest-rights';
/**
 * The first preset is where each new invitation starts. Were there no presets, the list would be
 * empty and the button disabled until a check is set.
 */
const usualRights: readonly GuestCapability[] | 'steward' = cloudTimingPresets[0]?.capabilities ?? [];

/** Links for people by name: to watch, or to take part. */
export function InviteBlock({ invites }: { invites: Invites }) {
  const t = useTranslate();
  return (
    <PanelBlock id="ctp.invite" title={t('control.cloudTiming.invite.title')} defaultOpen>
      <ControllerInvite invites={invites} />
      <InviteList
        invites={invites}
        isListed={({ role, raceSteward }) => role === 'controller' && !raceSteward}
      />
      <ViewerInvite invites={invites} />
      <InviteList invites={invites} isListed={({ role }) => role === 'viewer'} />
    </PanelBlock>
  );
}

function ViewerInvite({ invites }: { invites: Invites }) {
  const t = useTranslate();
  const [name, setName] = useKeptState('cloud.viewer-name', '');
  return (
    <InviteForm
      label={t('control.cloudTiming.invite.viewer')}
      name={name}
      onName={setName}
      onSend={async () => {
        // The name is cleared only when the invitation was made, so a failure leaves it there for
        // another try.
        if (await invites.create({ role: 'viewer', label: name })) setName('');
      }}
    />
  );
}

function ControllerInvite({ invites }: { invites: Invites }) {
  const t = useTranslate();
  const [name, setName] = useKeptState('cloud.guest-name', '');
  // Kept with the name: it must not come back with others than were chosen for it.
  const [rights, setRights] = useKeptState<typeof usualRights>(RIGHTS, usualRights);
  const isSteward = rights === 'steward';
  const capabilities = isSteward ? [] : rights;
  const preset = matchRolePreset(capabilities);
  // Never stored, but worked out from the rights at each render, so it cannot disagree with the
  // checks. Full is tested before the presets; a set that matches neither is 'own', which is why
  // that option is disabled: it is reached by the checks alone.
  const kind = isSteward ? 'steward' : hasAllCapabilities(capabilities) ? 'full' : (preset?.role ?? 'own');
  // Each kind is turned into the rights it stands for. A value that fits none of the three tests
  // changes nothing.
  const choose = (next: string) => {
    if (next === 'steward') setRights(next);
    if (next === 'full') setRights(allCapabilities);
    const chosen = cloudTimingPresets.find(({ role }) => role === next);
    if (chosen) setRights(chosen.capabilities);
  };
  return (
    <InviteForm
      label={t('control.cloudTiming.invite.controller')}
      name={name}
      onName={(next) => {
        setName(next);
        // Writes the rights beside the name with each change of it, even if nobody touched them.
        keep(RIGHTS, rights);
      }}
      // Invited for nothing in particular, he could do everything.
      disabled={!isSteward && capabilities.length === 0}
      onSend={async () => {
        // Either the steward flag or the capabilities go out, never both.
        const given = isSteward ? { steward: true } : { capabilities };
        // After a failure name and rights both stay as they were chosen.
        if (!(await invites.create({ role: 'controller', label: name, ...given }))) return;
        setName('');
        // They stand here for the next name, and without one are gone when he comes back from another page.
        keep(RIGHTS, usualRights);
      }}
    >
      <Select
        label={t('control.cloudTiming.create.kind')}
        value={kind}
        options={[
          ...cloudTimingPresets.map(({ role, inviteKindKey }) => ({ value: role, label: t(inviteKindKey) })),
          { value: 'full', label: t('control.cloudTiming.preset.full') },
          { value: 'steward', label: t('control.cloudTiming.role.controllerSteward') },
          { value: 'own', label: t('control.cloudTiming.create.kind.own'), disabled: true },
        ]}
        onChange={choose}
      />
      {preset && <p className="set-field-hint">{t(preset.descriptionKey)}</p>}
      {isSteward ? (
        <p className="set-field-hint">{t('control.cloudTiming.create.stewardHint')}</p>
      ) : (
        <div className="ctp-checks">
          {cloudTimingCapabilities.map(({ id, labelKey }) => (
            <Check
              key={id}
              checked={capabilities.includes(id)}
              onChange={(on) =>
                setRights(on ? [...capabilities, id] : capabilities.filter((one) => one !== id))
              }
            >
              {t(labelKey)}
            </Check>
          ))}
        </div>
      )}
    </InviteForm>
  );
}

interface FormProps {
  label: string;
  name: string;
  onName: (name: string) => void;
  disabled?: boolean;
  /**
   * Has to resolve even when sending failed, since the form stops being busy only after it.
   */
  onSend: () => Promise<void>;
  children?: React.ReactNode;
}

function InviteForm({ label, name, onName, disabled = false, onSend, children }: FormProps) {
  const t = useTranslate();
  const [isBusy, setBusy] = useState(false);
  return (
    <form
      className="ctp-invite"
      aria-label={label}
      onSubmit={async (event) => {
        event.preventDefault();
        // A second submit while the first is under way would make a second invitation.
        if (isBusy) return;
        setBusy(true);
        await onSend();
        setBusy(false);
      }}
    >
      <h4>{label}</h4>
      {children}
      <div className="ctp-line">
        <TextField
          wide
          label={`${label}: ${t('control.cloudTiming.name')}`}
          placeholder={t('control.cloudTiming.name')}
          maxLength={MAX_NAME}
          value={name}
          onChange={onName}
        />
        <Button type="submit" busy={isBusy} disabled={disabled}>
          {t('control.cloudTiming.invite')}
        </Button>
      </div>
    </form>
  );
}
