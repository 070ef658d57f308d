/*
 * Draws buttons that bring flags, penalties, race events and full-screen graphics on air without a
 * race. Presses take two ways: flags, penalties, events and the announcement are calls to the hub
 * client, while grid, podium and results are changed through the scene's actions. What is lit
 * comes back by the session topic and the scene config, not from the press itself. A button thus
 * lights up only once the change has arrived there.
 */
import '../../core/texts/enums/enumTexts.ts';
import equal from 'fast-deep-equal';
import type { ReactNode } from 'react';
import type { CarFlag, SimFlag } from '#common/domain/enums.ts';
import { gridRefusal } from '#common/domain/scene/gridRefusal.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Group } from '../../core/ui/Group.tsx';
import { Panel } from '../../core/ui/Panel.tsx';
import { gridRefusedText } from '../availability/fire/gridRefused.ts';
import './flagTestTexts.ts';
import './flagTest.css';

/**
 * The order is that of the buttons. `as const` keeps the literal names, from which class names and
 * text keys are built, and `satisfies` rejects a name that the type doesn't know. A flag that is
 * added to the type isn't demanded here.
 */
const flags = ['green', 'yellow', 'caution', 'red', 'white', 'checkered'] as const satisfies SimFlag[];
/**
 * These are sent one at a time and, unlike the race flags, show no lit state.
 */
const penalties = ['black', 'meatball', 'warning', 'dsq', 'blue'] as const satisfies CarFlag[];

/** Shows on air what else only the race brings. Nothing is kept here: what is forced, the service tells. */
export function FlagTestPanel() {
  const t = useTranslate();
  const hub = getOverlayHubClient();
  // Null means that no flag is forced, so none of the buttons is lit. With 'red' the red one is
  // lit, and the button that clears turns from quiet to a warning.
  const forced = useTopic('session', (session) => session.flagOverride) ?? null;
  // Clearing can be pressed even when nothing is forced; only its look depends on that.
  return (
    <Panel id="flag-test" bodyClass="ftp" role="group" aria-label={t('control.flagtest.groupAria')}>
      <p className="ftp-note">
        {t('control.flagtest.hintPre')} <b>{t('control.flagtest.hintClearLive')}</b>
        {t('control.flagtest.hintPost')}
      </p>
      <Block title={t('control.flagtest.showAll')} note={t('control.flagtest.showAllSub')}>
        <Button onClick={() => hub.setTestHoldAll(true)}>{t('control.flagtest.triggerHold')}</Button>
        <Button onClick={() => hub.setTestHoldAll(false)}>{t('control.flagtest.clearAll')}</Button>
      </Block>
      <Block title={t('control.flagtest.raceFlag')}>
        {flags.map((flag) => (
          <Button
            key={flag}
            className={`ftp-flag flag-${flag}`}
            on={flag === forced}
            title={flag === forced ? t('control.flagtest.forced') : undefined}
            onClick={() => hub.setTestFlag(flag)}
          >
            <i />
            {t(`overlay.enum.flag.${flag}`)}
          </Button>
        ))}
        <Button
          kind={forced ? 'warn' : 'quiet'}
          className={forced ? 'ftp-clear--due' : ''}
          onClick={() => hub.setTestFlag(null)}
        >
          {t('control.flagtest.clearLive')}
        </Button>
      </Block>
      <Block title={t('control.flagtest.penalty')}>
        {penalties.map((flag) => (
          <Button key={flag} onClick={() => hub.setTestPenalty(flag)}>
            {t(`overlay.enum.carFlag.${flag}`)}
          </Button>
        ))}
      </Block>
      <Block title={t('control.flagtest.raceEvents')} note={t('control.flagtest.raceEventsSub')}>
        <Button onClick={() => hub.setTestPit()}>{t('control.flagtest.pitStop')}</Button>
        <Button onClick={() => hub.setTestFastestLap()}>{t('control.flagtest.fastestLap')}</Button>
        <Button onClick={() => hub.setTestMovers()}>{t('control.flagtest.movers')}</Button>
        <Button onClick={() => hub.setTestReplayState('playing')}>{t('control.flagtest.replay')}</Button>
        <Button onClick={() => hub.setTestReplayState(null)}>{t('control.flagtest.live')}</Button>
      </Block>
      <Takeovers />
    </Panel>
  );
}

/** What takes the whole picture, or a line across it. */
function Takeovers() {
  const t = useTranslate();
  const hub = getOverlayHubClient();
  const { actions } = useSceneControls();
  // `grid` is an object, so it is compared by content: a new config with an equal grid needs no
  // new render.
  const grid = useSceneValue((config) => config.grid, equal);
  // A feature that is missing counts as off, so the press below sends true for it.
  const hasPodium = useSceneValue(({ features }) => features.podium === true);
  const hasResults = useSceneValue(({ features }) => features.results === true);
  // Depends on the grid's settings and on the session, so it can change while the panel is open.
  const refusal = useTopic('session', (session) => gridRefusal({ grid }, session), equal) ?? null;
  // A refusal counts only before the start: a grid that is on can be switched off even if it would
  // be refused now. While it is off, the reason disables the button and becomes its title.
  const refused = grid.active || !refusal ? undefined : gridRefusedText(t, refusal);
  // Sending null as the announcement takes the sample line back; the other three buttons switch to
  // the opposite of what is shown.
  return (
    <Block title={t('control.flagtest.takeovers')} note={t('control.flagtest.takeoversSub')}>
      <Button onClick={() => hub.setAnnouncement(t('control.flagtest.stewardsSample'))}>
        {t('control.flagtest.stewardsCrawl')}
      </Button>
      <Button
        on={grid.active}
        disabled={refused !== undefined}
        title={refused}
        onClick={() => actions.fireWithSession('grid', !grid.active)}
      >
        {t(grid.active ? 'control.flagtest.startGridOn' : 'control.flagtest.startGrid')}
      </Button>
      <Button on={hasPodium} onClick={() => actions.setFeature('podium', !hasPodium)}>
        {t(hasPodium ? 'control.flagtest.podiumOn' : 'control.flagtest.podium')}
      </Button>
      <Button on={hasResults} onClick={() => actions.setFeature('results', !hasResults)}>
        {t(hasResults ? 'control.flagtest.resultsOn' : 'control.flagtest.results')}
      </Button>
      <Button kind="quiet" onClick={() => hub.setAnnouncement(null)}>
        {t('control.flagtest.clearCrawl')}
      </Button>
    </Block>
  );
}

/**
 * The title serves twice, as heading and as label of the group of buttons. Without a note, or with
 * an empty one, there is no paragraph.
 */
function Block({ title, note, children }: { title: string; note?: string; children: ReactNode }) {
  return (
    <section>
      <h3>{title}</h3>
      <Group label={title} className="ftp-keys">
        {children}
      </Group>
      {note && <p className="ftp-note">{note}</p>}
    </section>
  );
}
