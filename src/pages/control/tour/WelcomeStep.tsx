/*
 * Renders the welcome card: whether cars are coming in, the numbered steps, the links and three
 * ways out. Skipping closes it, the guide closes it and opens the help, and the tour button
 * switches to the hub. That it was shown is not stored here: the tour does so as soon as the
 * `start` step comes into view.
 */
import { deployment } from '#common/domain/deployment.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Lamp } from '../../core/ui/Lamp.tsx';
import { openControlPage } from '../../core/windows/controlNavigation.ts';
import { useTour } from './useTour.ts';

/**
 * `path` is optional and adds a bold text after the body; the first step has none. `head` is also
 * the React key, so it has to differ between steps.
 */
const steps = [
  { head: 'control.welcome.step1.head', body: 'control.welcome.step1.body' },
  {
    head: 'control.welcome.step2.head',
    body: 'control.welcome.step2.body',
    path: 'control.welcome.step2.path',
  },
  {
    head: 'control.welcome.step3.head',
    body: 'control.welcome.step3.body',
    path: 'control.welcome.step3.path',
  },
  {
    head: 'control.welcome.step4.head',
    body: 'control.welcome.step4.body',
    path: 'control.welcome.step4.path',
    testId: 'welcome-step-studio',
  },
];

/**
 * An entry whose address is empty is dropped, so no paragraph with a dead link is rendered.
 */
const links = [
  {
    url: deployment.supportCommunityUrl,
    text: 'control.welcome.support',
    words: 'control.welcome.supportCta',
  },
  { url: deployment.videoChannelUrl, text: 'control.welcome.twitch', words: 'control.welcome.twitchCta' },
].filter(({ url }) => url !== '');

/** The way to the first show in four steps, and the ways to learn more. */
export function WelcomeStep() {
  const t = useTranslate();
  // `openHub` needs no `closeWelcome` before it: `start` is not a blocking step, so opening the
  // hub clears it as well.
  const { closeWelcome, openHub } = useTour();
  // Until the topic yields a value the result is undefined, which counts as no cars: the lamp
  // stays off and the text says waiting.
  const hasCars = useTopic('standings', ({ cars }) => cars.length > 0) ?? false;
  const openGuide = () => {
    closeWelcome();
    // If no control page takes the request, the bridge is asked to show the help window. Where the
    // bridge has no `showWindow`, nothing more happens.
    if (!openControlPage('help')) void getBridge().showWindow?.('help');
  };
  return (
    <>
      <h2 id="onb-title" tabIndex={-1}>
        {t('control.welcome.title')}
      </h2>
      <p className="ui-soft">{t('control.welcome.sub')}</p>
      <p role="status" className={`wel-status ${hasCars ? 'ok' : ''}`}>
        <Lamp state={hasCars ? 'ready' : 'off'} />
        {t(hasCars ? 'control.welcome.status.connected' : 'control.welcome.status.waiting')}
      </p>
      <ol className="wel-steps">
        {steps.map(({ head, body, path, testId }) => (
          <li key={head} data-testid={testId}>
            <b>{t(head)}</b>
            <span className="ui-soft">
              {t(body)} {path && <b>{t(path)}</b>}
            </span>
          </li>
        ))}
      </ol>
      {links.map(({ url, text, words }) => (
        <p key={url}>
          {t(text)}{' '}
          <a className="tour-link" href={url} target="_blank" rel="noreferrer">
            {t(words)}
          </a>
        </p>
      ))}
      <footer className="wel-foot">
        <span className="wel-later">
          <Button kind="quiet" onClick={closeWelcome}>
            {t('control.welcome.skip')}
          </Button>
          <span className="ui-soft">
            {t('control.welcome.foot')} <b>{t('control.welcome.foot.path')}</b>
          </span>
        </span>
        <Button onClick={openGuide}>{t('control.welcome.userGuide')}</Button>
        <Button kind="primary" onClick={openHub}>
          {t('control.welcome.takeTour')}
        </Button>
      </footer>
    </>
  );
}
