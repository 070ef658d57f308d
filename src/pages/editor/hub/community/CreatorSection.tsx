/*
 * Loads the operator's creator record once and draws two parts from it: the packages he has shared
 * and his profile. Nothing shows until the answer is there; a refusal leaves just the first part,
 * with its fault. The profile switches between a line of text and the form, and a save is written
 * back into the loaded record, so the packages are not asked for again.
 */
import { useEffect, useState } from 'react';
import type { CreatorProfile, OwnPackage } from '#common/domain/bridge/community.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Badge } from '../../../core/ui/Badge.tsx';
import { askCommunity, communityFault } from './askCommunity.ts';
import { usedText } from './CommunityCard.tsx';
import { CreatorProfileForm } from './CreatorProfileForm.tsx';

/**
 * Both branches of the answer are kept, success and refusal, because the section draws each of
 * them.
 */
type Creator = Awaited<ReturnType<typeof askCreator>>;
const askCreator = () => askCommunity('communityCreator');

/** What the operator has shared himself, and how others see him. */
export function CreatorSection() {
  const t = useTranslate();
  // Null means still loading, which is different from a refused answer with `ok` false.
  const [creator, setCreator] = useState<Creator | null>(null);
  // The `void` matters: React takes what an effect returns for its cleanup function, and a promise
  // is not one.
  useEffect(() => void askCreator().then(setCreator), []);
  if (!creator) return null;
  return (
    <div className="cm-own">
      <section>
        <h2>{t('control.studio.community.mine.title')}</h2>
        {!creator.ok && <p className="cm-hint">{communityFault(t, creator.code)}</p>}
        {creator.ok && creator.packages.length === 0 && (
          <p className="cm-hint">{t('control.studio.community.mine.empty')}</p>
        )}
        {creator.ok && creator.packages.length > 0 && (
          <ul>
            {creator.packages.map((own) => (
              <OwnPackageRow key={own.id} own={own} />
            ))}
          </ul>
        )}
      </section>
      {creator.ok && (
        <section>
          <h2>{t('control.studio.community.profile.title')}</h2>
          <Profile profile={creator.profile} onSaved={(profile) => setCreator({ ...creator, profile })} />
          <p className="cm-hint">{t('control.studio.community.mine.howToShare')}</p>
        </section>
      )}
    </div>
  );
}

/**
 * One shared package. The version in use and the one still pending are independent: with version 1
 * and pending version 2 both are shown, and either is left out when null. The install count
 * appears only for a listed package.
 */
function OwnPackageRow({ own }: { own: OwnPackage }) {
  const t = useTranslate();
  const { name, status, version, pendingVersion, installCount, reason } = own;
  // If `t` gives the key itself back, there is no text for that status, and the raw status word is
  // shown in the badge instead.
  const statusKey = `control.studio.community.status.${status}`;
  const label = t(statusKey);
  return (
    <li>
      <b>{name}</b>
      <Badge tone={status === 'rejected' ? 'warn' : 'plain'}>{label === statusKey ? status : label}</Badge>
      {version !== null && <span>{t('control.studio.community.detail.versionN', { n: version })}</span>}
      {pendingVersion !== null && (
        <span>{t('control.studio.community.mine.pendingVersion', { n: pendingVersion })}</span>
      )}
      {status === 'listed' && <span>{usedText(t, installCount)}</span>}
      {reason && <p>{t('control.studio.community.mine.reason', { reason })}</p>}
    </li>
  );
}

interface ProfileProps {
  profile: CreatorProfile | null;
  onSaved: (profile: CreatorProfile) => void;
}

/**
 * Without a profile the form is open from the start and cannot be left for the text line until a
 * save brings one in.
 */
function Profile({ profile, onSaved }: ProfileProps) {
  const t = useTranslate();
  const [isEdited, edit] = useState(false);
  if (profile === null || isEdited) {
    return (
      <CreatorProfileForm
        profile={profile}
        onSaved={(saved) => {
          // Needed after an edit: the profile is not null then, so `isEdited` alone keeps the form
          // open.
          edit(false);
          onSaved(saved);
        }}
      />
    );
  }
  return (
    <p>
      {[profile.displayName, profile.supportUrl].filter(Boolean).join(' · ')}{' '}
      <button type="button" className="hub-link" onClick={() => edit(true)}>
        {t('control.studio.community.profile.edit')}
      </button>
    </p>
  );
}
