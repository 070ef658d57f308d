import { deployment } from '#common/domain/deployment.ts';
import { addTexts } from '../../core/texts/translate.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Empty } from '../../core/ui/Empty.tsx';
import { Icon } from '../../core/ui/Icon.tsx';
import { Panel } from '../../core/ui/Panel.tsx';
import texts from './texts.en.json' with { type: 'json' };

addTexts(texts);

/** The way to the crew's chat. It opens in the system's browser, where the crew is signed in already. */
export function DiscordPanel() {
  const t = useTranslate();
  return (
    <Panel id="discord">
      <Empty
        icon="message-circle"
        fact="Discord"
        action={
          <a
            className="ui-btn has-icon"
            href={deployment.discordUrl}
            target="_blank"
            rel="noreferrer"
            title={t('control.discord.homeTitle')}
          >
            <Icon name="external-link" />
            {t('control.discord.home')}
          </a>
        }
      />
    </Panel>
  );
}
