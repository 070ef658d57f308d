/*
 * Sorts the moments at which a graphic plays as a sting into those in use, those that wait with
 * staged changes and those switched off, then words the bar and picks its keys from that. The
 * settings are read twice for this, as they are and with the staged changes applied. Beside it,
 * the timing of the draft is drawn as a track and can be played on the canvas.
 */
import { useEffect, useRef, useState } from 'react';
import { isDefaultCanvas } from '#common/document/format/canvas.ts';
import type { StingKind } from '#common/domain/stings.ts';
import { getSceneStore } from '../../../core/scene/sceneStore.ts';
import { useSceneControls } from '../../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { overlayDisplayName } from '../../../core/texts/overlayName.ts';
import '../../../core/texts/panels/panelTexts.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Badge } from '../../../core/ui/Badge.tsx';
import { Button } from '../../../core/ui/Button.tsx';
import { hasControlPage, openControlPage } from '../../../core/windows/controlNavigation.ts';
import { stingOverlayOf } from '../../../logic/stings/stingPlay.ts';
import { canBeSting, coversPicture, stingTiming } from '../../doc/stingTiming.ts';
import { useGraphic } from '../../graphic/builder.ts';
import { playOnCanvas } from '../../graphic/canvasShows.ts';
import { designs, versionOnAir } from '../../graphic/designs.ts';
import { withStaged } from '../../look/staged.ts';
import { CoverTrack } from '../../preview/CoverTrack.tsx';
import { useStore } from '../../state/store.ts';
import { useSeconds } from '../../style/motion/useSeconds.ts';
import { armingOf, isMomentOn, momentsOf, useStagedUse } from './stingUse.ts';
import './stingUseTexts.ts';
import './stingUse.css';

interface Props {
  /** It was begun as a sting. */
  isSting: boolean;
  /** Asks for the moments at which it plays. */
  onUse: () => void;
}

/** Above the canvas of a sting: when it plays, and when it covers the picture. */
export function StingUsage({ isSting, onUse }: Props) {
  const t = useTranslate();
  const draft = useGraphic((doc) => doc);
  const staged = useStagedUse(draft.id);
  const config = useSceneValue((scene) => scene);
  const { actions } = useSceneControls();
  const covers = useGraphic(coversPicture);
  const onAir = useStore(designs, versionOnAir(draft.id));
  // Judged by the version on air, not by the draft: an unpublished change that makes the draft fit
  // doesn't count yet.
  const canPlay = onAir !== undefined && canBeSting(onAir);
  const hasOwnSize = !isDefaultCanvas(draft);
  // Publishing is the next step if nothing is on air, or if the version there can't be a sting but
  // the draft can.
  const isToPublish = !canPlay && (!onAir || canBeSting(draft));
  const live = momentsOf(config, draft.id);
  const next = momentsOf(withStaged(config, staged), draft.id);
  // A graphic begun as a sting keeps the bar even without a moment, so that it can say what to do
  // next.
  if (next.length === 0 && !isSting) return null;
  // `off`, `used` and `waiting` split `next` without overlap. With moments A, B and C, where A is
  // switched off, B is already live and C is only staged, each list gets one. A live moment that
  // the staged changes take away is in none of them.
  const off = next.filter((moment) => !isMomentOn(config, moment));
  const running = next.filter((moment) => !off.includes(moment));
  const used = running.filter((moment) => live.includes(moment));
  const waiting = running.filter((moment) => !live.includes(moment));
  // Nothing is to be switched on here while all graphics are hidden.
  const switchedOff = config.overlaysHidden ? [] : [...new Set(off.map(stingOverlayOf))];
  const names = (moments: readonly StingKind[]) =>
    moments.map((moment) => t(`control.studio.useAsSting.moment.${moment}`)).join(', ');
  // Leads on to the settings when a moment is off, or when the graphic has moments but doesn't
  // cover the picture.
  const hasOpenEnds = off.length > 0 || (next.length > 0 && !covers);
  return (
    <section className="su-bar" aria-label={t('control.studio.useAsSting.title')}>
      <Badge>{t('control.studio.type.sting')}</Badge>
      <span>
        {[
          next.length === 0 && t(`control.studio.stingDesign.${hasOwnSize ? 'ownSize' : 'unused'}`),
          next.length === 0 && !hasOwnSize && isToPublish && t('control.studio.stingDesign.publishFirst'),
          used.length > 0 && t('control.studio.stingDesign.used', { moments: names(used) }),
          waiting.length > 0 && t('control.studio.stingDesign.staged', { moments: names(waiting) }),
          off.length > 0 && t('control.studio.stingDesign.off', { moments: names(off) }),
        ]
          .filter(Boolean)
          .join(' ')}
      </span>
      {switchedOff.map((key) => (
        <Button
          key={key}
          size="s"
          onClick={() => {
            // `off` can hold moments of other overlays too, so only those of this key are armed.
            // The overlay itself is then switched on as a second step.
            getSceneStore().change(armingOf(off.filter((moment) => stingOverlayOf(moment) === key)));
            actions.setFeatureManual(key, true);
          }}
        >
          {t('control.studio.stingDesign.switchOn', {
            graphic: overlayDisplayName(key, undefined, t) ?? key,
          })}
        </Button>
      ))}
      {hasOpenEnds && hasControlPage('settings', 'scenes') && (
        <Button
          size="s"
          onClick={() => openControlPage('settings', 'scenes', t('control.dock.panel.stings'))}
        >
          {t('control.studio.stingDesign.openWipes')}
        </Button>
      )}
      <div className="su-times">
        <Times />
        {canPlay && (
          <Button size="s" kind="quiet" onClick={onUse}>
            {t('control.studio.useAsSting.title')}
          </Button>
        )}
      </div>
    </section>
  );
}

function Times() {
  const t = useTranslate();
  const times = useGraphic(stingTiming);
  const covers = useGraphic(coversPicture);
  // Counts the presses and serves as `playKey`, so each press gives the track a new value. Before
  // the first press no key is passed at all.
  const [plays, setPlays] = useState(0);
  const leaving = useRef<ReturnType<typeof setTimeout>>(undefined);
  // Without this, an exit still waiting would play on the canvas after the bar is gone.
  useEffect(() => () => clearTimeout(leaving.current), []);
  const { durationMs, coverStartMs: startMs, coverEndMs: endMs, coveredShare } = times;
  const play = () => {
    // A second press before the exit cancels it; otherwise the old timer would send the exit into
    // the new entrance.
    clearTimeout(leaving.current);
    setPlays(plays + 1);
    playOnCanvas('entrance');
    // The exit starts when the cover ends. `setTimeout` hands its third argument to the callback,
    // so this calls `playOnCanvas('exit')`.
    leaving.current = setTimeout(playOnCanvas, endMs, 'exit');
  };
  const seconds = useSeconds(1, 0);
  // Rounded down, so that a graphic with gaps isn't said to cover everything: a share of 0.996
  // reads 99, not 100.
  const legend = covers
    ? t('control.studio.stingDesign.covers', {
        s: seconds(durationMs),
        start: seconds(startMs),
        end: seconds(endMs),
      })
    : t('control.studio.stingDesign.gaps', { n: Math.floor(coveredShare * 100) });
  return (
    <>
      <CoverTrack
        label={legend}
        durationMs={durationMs}
        cover={covers ? { startMs, endMs } : null}
        {...(plays > 0 && { playKey: plays })}
      />
      <span className="su-legend">{legend}</span>
      <Button size="s" icon="player-play" onClick={play}>
        {t('control.studio.stingDesign.play')}
      </Button>
    </>
  );
}
