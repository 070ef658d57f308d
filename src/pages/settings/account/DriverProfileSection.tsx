/*
 * Lets a signed-in operator edit his driver profile: texts, social accounts and a photo. The outer
 * component settles whether the bridge and the session allow it, and only then mounts the form.
 * `useOwnProfile` holds the stored profile, the edits, the picked photo and the message; the
 * fields and the photo only report to it. Nothing here saves by itself: the button calls
 * `own.save`.
 */
import { useAccountSession } from '../../core/account/useAccountSession.ts';
import { getBridge, hasBridge } from '../../core/bridge/getBridge.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Empty, Loading } from '../../core/ui/Empty.tsx';
import { FileButton } from '../../core/ui/FileButton.tsx';
import { Icon } from '../../core/ui/Icon.tsx';
import { Line } from '../../core/ui/Line.tsx';
import { NestedSection } from '../../core/ui/NestedSection.tsx';
import { useFileReading } from '../../core/ui/useFileReading.ts';
import { openControlPage } from '../../core/windows/controlNavigation.ts';
import { AccountMessageLine } from './AccountMessageLine.tsx';
import { CountedTextField } from './CountedTextField.tsx';
import { encodeProfilePhoto } from './encodeProfilePhoto.ts';
import { profileFields, socialFields } from './profileFields.ts';
import { useOwnProfile } from './useOwnProfile.ts';
import './accountTexts.ts';
import './account.css';

/** What leagues and commentators know of the operator as a driver. */
export function DriverProfileSection() {
  const t = useTranslate();
  const { getMyDriverProfile } = getBridge();
  const session = useAccountSession();
  // Tells two cases apart: a bridge that lacks this method, and no bridge at all.
  if (!getMyDriverProfile) {
    const reason = hasBridge() ? 'control.settings.profile.missing' : 'control.settings.account.noBridge';
    return <Empty icon="user-off" fact={t(reason)} />;
  }
  // Stays blank until the session is known, so that "signed out" doesn't appear too early.
  if (!session) return null;
  if (session.unavailable) return <Empty icon="user-off" fact={t('control.settings.account.unavailable')} />;
  if (!session.loggedIn) {
    return (
      <Empty
        icon="user-off"
        fact={t('control.settings.profile.signedOut')}
        action={
          <Button kind="primary" onClick={() => openControlPage('settings', 'account')}>
            {t('control.settings.account.signIn.action')}
          </Button>
        }
      />
    );
  }
  // The key mounts a new form when the account changes; otherwise the state of one driver's form
  // would live on under another user id.
  return <DriverProfileForm key={session.userId} userId={session.userId} />;
}

function DriverProfileForm({ userId }: { userId: string | null }) {
  const t = useTranslate();
  const own = useOwnProfile(userId);
  // `change` gets only what was edited. The social accounts are one nested object, so their fields
  // pass on the others too: with x set, an edit of y sends both x and y.
  const { stored, edited, isBusy, message, change } = own;
  // Without a stored profile a message takes the place of the form, and until there is one it
  // counts as loading. So no empty form can be filled in and saved before the profile has arrived.
  if (!stored) return message ? <AccountMessageLine message={message} /> : <Loading />;
  return (
    <div className="set-section">
      <p className="set-field-hint">{t('control.settings.profile.intro')}</p>
      <Photo {...own} />
      {profileFields.map((field) => (
        <CountedTextField
          key={field.key}
          field={field}
          value={edited[field.key]}
          onChange={(key, text) => change({ [key]: text })}
          t={t}
        />
      ))}
      <NestedSection title={t('control.settings.profile.socials')}>
        {socialFields.map((field) => (
          <CountedTextField
            key={field.key}
            field={field}
            value={edited.socials?.[field.key]}
            onChange={(key, text) => change({ socials: { ...edited.socials, [key]: text } })}
            t={t}
          />
        ))}
      </NestedSection>
      <div className="dp-save">
        <Button kind="primary" busy={isBusy} onClick={own.save}>
          {t('control.settings.profile.save')}
        </Button>
        <AccountMessageLine message={message} />
      </div>
    </div>
  );
}

/**
 * Gets the whole result of `useOwnProfile`, so a picked photo and its messages share the state
 * that the form's save button works with.
 */
function Photo({ stored, photo, setPhoto, say }: ReturnType<typeof useOwnProfile>) {
  const t = useTranslate();
  const { isReading, read } = useFileReading();
  // The picked photo goes before the stored one, so the operator sees his choice before it is
  // saved.
  const url = photo?.previewUrl ?? stored?.signedPhotoUrl;
  const take = async (file: File) => {
    try {
      // Set only once reading and encoding have succeeded; after a failure the earlier photo
      // stays. The old message is cleared after that, not when the file is picked.
      setPhoto(await read(encodeProfilePhoto(file)));
      say(null);
    } catch (error) {
      // The reason is told by the error's exact message, so that text has to stay the same where
      // it is thrown; any other error gets the general words.
      const isTooLarge = error instanceof Error && error.message === 'TOO_LARGE';
      say({
        key: isTooLarge
          ? 'control.settings.profile.msg.photoTooLarge'
          : 'control.settings.profile.msg.photoFailed',
      });
    }
  };
  return (
    <Line size="l" label={t('control.settings.profile.photo')} hint={t('control.settings.profile.photoHint')}>
      <div className="dp-photo">
        {url ? (
          <img src={url} alt="" />
        ) : (
          <span className="dp-no-photo">
            <Icon name="user" size={24} />
          </span>
        )}
        <FileButton icon="photo-up" accept="image/*" busy={isReading} onPick={([file]) => void take(file)}>
          {t('control.settings.profile.choosePhoto')}
        </FileButton>
      </div>
    </Line>
  );
}
