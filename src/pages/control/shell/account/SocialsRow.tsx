/*
 * Draws a row of icon links to the channels that have an address in the deployment settings. The
 * list is built once, when the module loads.
 */
import { deployment } from '#common/domain/deployment.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Icon } from '../../../core/ui/Icon.tsx';
import type { IconName } from '../../../core/ui/icons.ts';
import './accountTexts.ts';

/**
 * The name is the React key as well as the tooltip and the spoken label of an icon without text,
 * so it must be unique and is shown untranslated.
 */
const channels: readonly { readonly name: string; readonly icon: IconName; readonly url: string }[] = [
  { name: 'Discord', icon: 'brand-discord', url: deployment.discordUrl },
  { name: 'Video', icon: 'movie', url: deployment.videoChannelUrl },
  { name: 'Community', icon: 'users', url: deployment.supportCommunityUrl },
];

/** Where to follow the makers; the links open in the system's browser. */
export function SocialsRow({ className = '' }: { className?: string }) {
  const t = useTranslate();
  const known = channels.filter(({ url }) => url !== '');
  // Without a single address the caption would introduce nothing, so the whole row is left out.
  if (known.length === 0) return null;
  return (
    <div className={`cp-socials ${className}`}>
      <span>{t('control.socials.follow')}</span>
      {known.map(({ name, icon, url }) => (
        <a
          key={name}
          href={url}
          target="_blank"
          rel="noreferrer"
          title={name}
          aria-label={name}
          className="ui-btn quiet i"
        >
          <Icon name={icon} />
        </a>
      ))}
    </div>
  );
}
