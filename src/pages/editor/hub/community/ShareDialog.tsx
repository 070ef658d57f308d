/*
 * Leads the operator through sharing a look, with the step worked out from state on each render
 * instead of being counted. The loaded `creator` record decides between profile, terms and form;
 * saving a profile or accepting the terms updates that record, and the next step follows by
 * itself. Accepting and sending both pass through `run`, which handles the busy state and the
 * fault. A successful send sets `sent`, which replaces the steps with a confirmation.
 */
import { type ReactNode, useEffect, useState } from 'react';
import type { CommunityBridge, CreatorProfile } from '#common/domain/bridge/community.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Check } from '../../../core/ui/Check.tsx';
import { Dialog } from '../../../core/ui/Dialog.tsx';
import { Message } from '../../../core/ui/Message.tsx';
import type { WindowDialogProps } from '../dialogs.ts';
import { askCommunity, communityFault } from './askCommunity.ts';
import { CreatorProfileForm } from './CreatorProfileForm.tsx';
import { ShareForm } from './ShareForm.tsx';
import './community.css';

/**
 * Only the successful answer is kept as the creator; the code of a refused one goes to `blocked`.
 */
type Creator = Extract<Awaited<ReturnType<CommunityBridge['communityCreator']>>, { ok: true }>;
type Fault = { readonly code: string; readonly detail?: string };

/** Offers a look to other operators: first who one is, then the terms, then what the look is. */
export function ShareDialog({ dialog: { look }, onClose }: WindowDialogProps<'shareLook'>) {
  const t = useTranslate();
  const [creator, setCreator] = useState<Creator | null>(null);
  // The creator could not be loaded. No step can be shown then, unlike with `fault`, which stands
  // below a step that can be tried again.
  const [blocked, block] = useState<string | null>(null);
  const [fault, setFault] = useState<Fault | null>(null);
  const [isBusy, setBusy] = useState(false);
  const [sent, setSent] = useState<{ readonly name: string; readonly version: number } | null>(null);
  useEffect(() => {
    void askCommunity('communityCreator').then((answer) =>
      answer.ok ? setCreator(answer) : block(answer.code),
    );
  }, []);
  // Closing is ignored while a step runs, so its outcome is not lost from view.
  const close = () => {
    if (!isBusy) onClose();
  };
  /** One step at a time; what went wrong stays until the next try. */
  const run = async <A extends { ok: true } | ({ ok: false } & Fault)>(step: () => Promise<A>) => {
    // The answer is also returned, so the caller can go on with the fields of a success. The
    // constraint on `A` is what lets `ok` tell the two branches apart.
    setBusy(true);
    setFault(null);
    const answer = await step();
    setBusy(false);
    if (!answer.ok) setFault(answer);
    return answer;
  };
  // Only the profile is exchanged; packages, terms version and permission stay as loaded. Before
  // the record is there, it does nothing.
  const onProfile = (profile: CreatorProfile) => creator && setCreator({ ...creator, profile });

  /** The steps have it beside their own key. */
  const leave = (
    <Button kind={sent ? 'primary' : 'quiet'} disabled={isBusy} onClick={close}>
      {t(`control.studio.community.${sent ? 'close' : 'cancel'}`)}
    </Button>
  );
  // Decides where the leave key goes. With a step on screen it stands in that step's own row;
  // while loading, when blocked, without permission or once sent, it moves to the dialog's
  // actions. This keeps it on screen exactly once.
  const hasSteps = blocked === null && creator?.canShare && !sent;

  // The order of the checks carries the flow. `sent` must come before the steps, because after a
  // send the creator still meets all their conditions and the form would show again. The profile
  // comes before the terms, since acceptance is recorded on the profile.
  const body = () => {
    if (blocked !== null) return <Message>{communityFault(t, blocked)}</Message>;
    if (!creator) return <p role="status">{t('control.studio.community.loading')}</p>;
    if (sent) {
      return (
        <p role="status">{t('control.studio.community.share.done', { name: sent.name, n: sent.version })}</p>
      );
    }
    if (!creator.canShare) return <p>{t('control.studio.community.share.notAllowed')}</p>;
    if (!creator.profile) {
      return (
        <>
          <p>{t('control.studio.community.share.profileFirst')}</p>
          <CreatorProfileForm
            profile={null}
            submitLabel={t('control.studio.community.share.continue')}
            onSaved={onProfile}
          >
            {leave}
          </CreatorProfileForm>
        </>
      );
    }
    if (!hasAccepted(creator)) {
      return (
        <Terms
          isBusy={isBusy}
          onAccept={async () => {
            // The returned profile carries the acceptance. Once it is stored, `hasAccepted` holds
            // and the form takes the place of the terms.
            const answer = await run(() => askCommunity('communityAcceptTerms', creator.termsVersion));
            if (answer.ok) onProfile(answer.profile);
          }}
        >
          {leave}
        </Terms>
      );
    }
    return (
      <ShareForm
        look={look}
        packages={creator.packages}
        isBusy={isBusy}
        onSend={async (meta) => {
          // Imported at the moment of sending, so opening the dialog does not itself load the
          // module.
          const { submitShare } = await import('./submitShare.ts');
          const answer = await run(() => submitShare(look, meta));
          // The name is the one just sent, which may differ from the look's own; the version
          // number comes from the answer.
          if (answer.ok) setSent({ name: meta.name, version: answer.version });
        }}
      >
        {leave}
      </ShareForm>
    );
  };

  return (
    <Dialog
      wide
      title={t('control.studio.community.share.title')}
      onClose={close}
      actions={!hasSteps && leave}
    >
      <div className="cm-share">
        {body()}
        {fault && <Message>{communityFault(t, fault.code, fault.detail)}</Message>}
      </div>
    </Dialog>
  );
}

/**
 * Acceptance counts for one version of the terms only. Someone who accepted 'old' while 'new' is
 * in force is asked again. A missing profile fails the first comparison, so the second one can
 * read it without a check.
 */
function hasAccepted({ profile, termsVersion }: Creator): boolean {
  return profile?.termsVersion === termsVersion && profile.termsAcceptedAt !== null;
}

/**
 * Each entry is the last part of a text key, and the list is shown in this order. A new point
 * needs a text under the same name.
 */
const points = ['original', 'rights', 'rules', 'remix', 'takedown', 'free'] as const;

interface TermsProps {
  isBusy: boolean;
  onAccept: () => void;
  children: ReactNode;
}

/**
 * The tick is local and starts empty whenever this step appears. It only enables the accept key;
 * what gets stored comes from `onAccept`.
 */
function Terms({ isBusy, onAccept, children }: TermsProps) {
  const t = useTranslate();
  const [agrees, agree] = useState(false);
  return (
    <div className="cm-terms">
      <h3>{t('control.studio.community.terms.title')}</h3>
      <ul>
        {points.map((point) => (
          <li key={point}>{t(`control.studio.community.terms.${point}`)}</li>
        ))}
      </ul>
      <Check checked={agrees} onChange={agree}>
        {t('control.studio.community.terms.agree')}
      </Check>
      <div className="cm-send">
        {children}
        <Button kind="primary" busy={isBusy} disabled={!agrees} onClick={onAccept}>
          {t('control.studio.community.terms.accept')}
        </Button>
      </div>
    </div>
  );
}
