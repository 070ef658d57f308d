import { useEffect, useState } from 'react';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { graphicKey, graphicRoute } from '#common/domain/overlays/lookup.ts';
import { isOverlayOn } from '#common/domain/scene/features.ts';
import { useObsAddresses } from '../../control/obs/useObsAddresses.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { overlayDisplayName } from '../../core/texts/overlayName.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Banner } from '../../core/ui/Banner.tsx';
import { Button } from '../../core/ui/Button.tsx';
import { CopyButton } from '../../core/ui/CopyButton.tsx';
import { Empty, Loading } from '../../core/ui/Empty.tsx';
import { PanelSection } from '../../core/ui/PanelSection.tsx';
import { focusOverlayOnOpen, openControlPage } from '../../core/windows/controlNavigation.ts';
import { serverReachable } from '../api/studioAccess.ts';
import { designs, reloadDesigns, unpublishDesign } from '../graphic/designs.ts';
import { useReplacedOverlays } from '../publish/useReplacedOverlays.ts';
import { useStore } from '../state/store.ts';
import './templateTexts.ts';
import './templates.css';

/** What OBS and the program can show of the operator's own. */
export function PublishedPanel() {
  const t = useTranslate();
  const { published, ready } = useStore(designs, (now) => now);
  const isReachable = useStore(serverReachable, (reachable) => reachable);
  /** One row at a time asks whether it may go. */
  const [asked, ask] = useState<string | null>(null);
  const [isBusy, setBusy] = useState(false);
  const [failure, setFailure] = useState<string | null>(null);
  const [isRefused, setRefused] = useState(false);
  useEffect(() => void reloadDesigns(), []);

  async function unpublish({ id, name }: GraphicDoc) {
    if (isBusy) return;
    setBusy(true);
    setFailure(null);
    const answer = await unpublishDesign(id);
    setBusy(false);
    if (answer.ok) ask(null);
    else setFailure(t('control.studio.published.unpublishFailed', { name, code: answer.error }));
  }
  const show = (page: string, section?: string) => setRefused(!openControlPage(page, section));
  const retry = (
    <Button size="s" onClick={() => void reloadDesigns()}>
      {t('control.studio.save.retry')}
    </Button>
  );
  return (
    <PanelSection
      title={t('control.studio.published.title')}
      hint={published.length > 0 && t('control.studio.published.hint')}
    >
      {!isReachable && published.length > 0 && (
        <Banner level="warn" fact={t('control.builder.library.publishedError')} actions={retry}>
          {t('control.panelState.onAirUnchanged')}
        </Banner>
      )}
      <ul>
        {published.map((graphic) => (
          <PublishedRow
            key={graphic.id}
            graphic={graphic}
            isAsked={asked === graphic.id}
            isBusy={isBusy}
            onAsk={(isAsked) => {
              setFailure(null);
              ask(isAsked ? graphic.id : null);
            }}
            onOpen={() => {
              focusOverlayOnOpen(graphicKey(graphic.id));
              show('overlays');
            }}
            onUnpublish={() => void unpublish(graphic)}
          />
        ))}
      </ul>
      {published.length === 0 && !isReachable && (
        <Empty isError fact={t('control.builder.library.publishedError')} action={retry}>
          {t('control.panelState.onAirUnchanged')}
        </Empty>
      )}
      {published.length === 0 && isReachable && !ready && <Loading />}
      {published.length === 0 && isReachable && ready && (
        <Empty icon="broadcast" fact={t('control.studio.published.empty')} />
      )}
      {failure && (
        <p role="alert" className="tp-note">
          {failure}
        </p>
      )}
      <p className="ui-section-hint tp-foot">{t('control.studio.published.obsHint')}</p>
      <Button size="s" icon="external-link" onClick={() => show('settings', 'obs-sources')}>
        {t('control.studio.published.obsOpen')}
      </Button>
      {isRefused && (
        <p role="status" className="tp-note">
          {t('control.te.studio.navUnavailable')}
        </p>
      )}
    </PanelSection>
  );
}

interface RowProps {
  graphic: GraphicDoc;
  isAsked: boolean;
  isBusy: boolean;
  onAsk: (isAsked: boolean) => void;
  onOpen: () => void;
  onUnpublish: () => void;
}

function PublishedRow({ graphic, isAsked, isBusy, onAsk, onOpen, onUnpublish }: RowProps) {
  const t = useTranslate();
  const { addressOf } = useObsAddresses();
  const { id, name } = graphic;
  // It has no switch of its own.
  const isOfLook = useTopic('session', ({ themeLinkedDocIds }) => themeLinkedDocIds.includes(id)) ?? false;
  return (
    <li className="tp-published">
      <b>{name}</b>
      {isAsked ? (
        <Question graphic={graphic} isBusy={isBusy} onKeep={() => onAsk(false)} onUnpublish={onUnpublish} />
      ) : (
        <div className="tp-keys">
          {!isOfLook && (
            <Button size="s" aria-label={`${t('control.publish.nextOpen')}: ${name}`} onClick={onOpen}>
              {t('control.publish.nextOpen')}
            </Button>
          )}
          <CopyButton
            size="s"
            text={addressOf(graphicRoute(id))}
            title={t('control.builder.overlays.copyUrlTitle')}
            words={[t('control.builder.overlays.copyUrl'), t('control.builder.overlays.copied')]}
          />
          <Button
            size="s"
            kind="warn"
            aria-label={`${t('control.builder.overlays.unpublish')}: ${name}`}
            onClick={() => onAsk(true)}
          >
            {t('control.builder.overlays.unpublish')}
          </Button>
        </div>
      )}
    </li>
  );
}

interface QuestionProps {
  graphic: GraphicDoc;
  isBusy: boolean;
  onKeep: () => void;
  onUnpublish: () => void;
}

/** Says first what viewers would miss. */
function Question({ graphic: { id, name }, isBusy, onKeep, onUnpublish }: QuestionProps) {
  const t = useTranslate();
  const replaced = useReplacedOverlays(id);
  const isOnAir = useSceneValue((config) => isOverlayOn(config, graphicKey(id)));
  const isInSting = useSceneValue(({ stings }) => (stings.designs ?? []).some((design) => design.id === id));
  const onAir = useSceneValue((config) => replaced.filter((key) => isOverlayOn(config, key)).join(' '));
  const names = (keys: readonly string[]) =>
    keys.map((key) => overlayDisplayName(key, undefined, t) ?? key).join(', ');
  const isSeen = isOnAir || onAir !== '';
  const isStandIn = !isOnAir && onAir !== '';
  const fact = isStandIn ? 'unpublishAirStandIn' : isOnAir ? 'unpublishAir' : 'unpublishAsk';
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset can't be laid out as its content wants.
    <div role="group" aria-label={t('control.studio.published.unpublishTitle', { name })}>
      <p className={isSeen ? 'tp-air' : ''}>
        {t(`control.studio.published.${fact}`, { name, graphics: names(onAir.split(' ')) })}
      </p>
      {replaced.length > 0 && (
        <p>{t('control.studio.published.unpublishStandIn', { graphics: names(replaced) })}</p>
      )}
      {isInSting && <p>{t('control.studio.published.unpublishSting')}</p>}
      <p>{t('control.studio.published.unpublishKeeps')}</p>
      <div className="tp-keys">
        <Button size="s" kind="warn" disabled={isBusy} onClick={onUnpublish}>
          {t(`control.studio.published.${isSeen ? 'unpublishGoAir' : 'unpublishGo'}`)}
        </Button>
        <Button size="s" kind="quiet" disabled={isBusy} autoFocus onClick={onKeep}>
          {t('control.studio.published.keep')}
        </Button>
      </div>
    </div>
  );
}
