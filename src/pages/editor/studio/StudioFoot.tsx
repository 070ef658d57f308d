/*
 * Builds the bar below the canvas from small parts that each read their own store and, in many
 * cases, return null when they have nothing to tell. Presses go back into those same stores: what
 * the canvas shows, its tools, the preview settings, the backdrop. The frame of the bar, the
 * backdrop menu and the zoom keys are exported and take no more than they need, so they can be
 * used without the rest.
 */
import type { ReactNode } from 'react';
import { lazyPage } from '../../core/page/lazyPage.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useStoredSwitch } from '../../core/storage/useStoredSwitch.ts';
import { languageName } from '../../core/texts/translate.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { ColourField } from '../../core/ui/ColourField.tsx';
import { MenuButton } from '../../core/ui/Menu.tsx';
import { Slider } from '../../core/ui/Slider.tsx';
import {
  type BackdropId,
  type BackdropKind,
  backdropIds,
  backdropKindOf,
  chooseBackdrop,
  useBackdrop,
} from '../graphic/backdrops.ts';
import { useGraphic } from '../graphic/builder.ts';
import { canvasShows, showOnCanvas } from '../graphic/canvasShows.ts';
import { canvasScale, canvasTools, isUnfitted, zoomCanvas, zoomLimits } from '../graphic/canvasTools.ts';
import { useLastResult } from '../preview/race/lastFinish.ts';
import { changePreview, usePreviewSettings } from '../preview/settings.ts';
import { useStore } from '../state/store.ts';
import { followsPicture, useIsExampleCar } from '../values/exampleCar.ts';
import { barKeys } from './bar.ts';
import { nextStop, scaleAt, sliderPlace } from './zoomStops.ts';

/** How the canvas shows the graphic; nothing here changes it. */
export function CanvasFoot() {
  const t = useTranslate();
  // Read from the store and written back inverted by the key, so the key shows the canvas's state
  // and holds none itself.
  const isOnAir = useStore(canvasShows, ({ onAir }) => onAir);
  // The key below writes the whole tools object back with only snaps changed; leaving out the
  // spread would lose the zoom kept beside it.
  const snaps = useStore(canvasTools, (tools) => tools.snaps);
  // The key for shots is optional in barKeys; without a loader nothing is drawn in its place.
  const Shots = barKeys.graphic.shots && lazyPage(barKeys.graphic.shots);
  return (
    <StudioFoot>
      <Button
        kind="quiet"
        icon="eye"
        on={isOnAir}
        title={t('control.studio.bottom.onAirTitle')}
        onClick={() => showOnCanvas({ onAir: !isOnAir })}
      >
        {t('control.studio.bottom.onAir')}
      </Button>
      <span className="studio-notes">
        <ExampleCar />
        <OtherLanguage />
      </span>
      <LastResult />
      <BackdropMenu kind={useGraphic(backdropKindOf)} />
      {Shots && <Shots />}
      <Button
        kind="quiet"
        icon="crosshair"
        on={snaps}
        title={t('control.builder.snapTitle')}
        onClick={() => canvasTools.set({ ...canvasTools.get(), snaps: !snaps })}
      >
        {t('control.builder.snap')}
      </Button>
      <span className="studio-grow">
        <KeyHints />
      </span>
      <ZoomKeys />
    </StudioFoot>
  );
}

/** Or somebody would take the card on air for a broken one. */
function ExampleCar() {
  const t = useTranslate();
  const isExample = useIsExampleCar();
  // Both must hold: the car shown is an example, and this graphic follows the picture. A graphic
  // that does not follow it gets no note.
  const isTold = useGraphic((draft) => isExample && followsPicture(draft));
  if (!isTold) return null;
  return (
    <span title={t('control.studio.bottom.exampleCarTitle')}>{t('control.studio.bottom.exampleCar')}</span>
  );
}

/** What all previews were asked to speak stays while other graphics are opened, and when the broadcast changes its own. */
function OtherLanguage() {
  const t = useTranslate();
  // A scene that names no language counts as English.
  const onAir = useSceneValue(({ language = 'en' }) => language);
  // A preview setting of null or undefined means that previews follow the scene. With 'de' on air
  // and 'fr' set, the key names French; pressing it stores null, the language falls back to 'de',
  // and the key goes.
  const language = usePreviewSettings((settings) => settings.language) ?? onAir;
  if (language === onAir) return null;
  return (
    <Button
      icon="language"
      on
      title={t('control.studio.bottom.languageTitle', { lang: languageName(onAir) })}
      onClick={() => changePreview({ language: null })}
    >
      {languageName(language)}
    </Button>
  );
}

/** A post in which another race stands than the one that runs. */
function LastResult() {
  const t = useTranslate();
  // Takes the whole draft, so this part is drawn anew with each change of it. A missing result
  // hides the key; otherwise the result carries both its state and the function that switches it.
  const result = useLastResult(useGraphic((draft) => draft));
  if (!result) return null;
  return (
    <Button
      kind="quiet"
      icon="flag"
      on={result.isShown}
      title={t('control.studio.bottom.lastResultTitle')}
      onClick={() => result.show(!result.isShown)}
    >
      {t('control.studio.bottom.lastResult')}
    </Button>
  );
}

/** The bar below what is edited. */
export function StudioFoot({ children }: { children: ReactNode }) {
  const t = useTranslate();
  return (
    <section className="studio-foot" aria-label={t('control.studio.bottom.label')} data-region>
      {children}
    </section>
  );
}

/**
 * The backdrop is read and chosen per kind, so a choice for one kind is stored under that kind.
 */
export function BackdropMenu({ kind }: { kind: BackdropKind }) {
  const t = useTranslate();
  const { id: now, colour: chosen } = useBackdrop(kind);
  // The chosen colour goes along when another backdrop is picked, so it is still there on the way
  // back to 'custom'. If none was ever chosen, the field is left out instead of being stored as
  // undefined.
  const choose = (id: BackdropId, colour = chosen) => chooseBackdrop(kind, { id, ...(colour && { colour }) });
  return (
    <>
      <MenuButton
        kind="quiet"
        label={t('control.builder.backdrop')}
        items={backdropIds.map((id) => ({
          label: t(`control.builder.backdropOpt.${id}`),
          on: id === now,
          radio: true,
          onSelect: () => choose(id),
        }))}
      >
        {t('control.studio.bottom.backdrop', { name: t(`control.builder.backdropOpt.${now}`) })}
      </MenuButton>
      {now === 'custom' && (
        <ColourField
          label={t('control.builder.backdropOpt.custom')}
          value={chosen ?? '#808080'}
          onCommit={(colour) => choose('custom', colour)}
        />
      )}
    </>
  );
}

/**
 * All keys go through the translation, the plain ones like 'D' too. The label is the last part of
 * the text key for what they do, and it also serves as React's key, so it must be unique.
 */
const hints = [
  { keys: ['Ctrl', 'D'], label: 'duplicate' },
  { keys: ['control.studio.bottom.hint.space'], label: 'pan' },
  { keys: ['F6'], label: 'region' },
] as const;

/** Whether the keys of the canvas are written below it. */
export function useKeyHints(): [shown: boolean, show: (shown: boolean) => void] {
  // Shown until somebody hides them. The hook is exported so that another place can bring them
  // back after the cross here has hidden them.
  return useStoredSwitch('qor.studio.keyHints', true);
}

function KeyHints() {
  const t = useTranslate();
  const [isShown, show] = useKeyHints();
  if (!isShown) return null;
  return (
    <span className="studio-keys">
      {hints.map(({ keys, label }) => (
        <span key={label}>
          {keys.map((key) => (
            <kbd key={key}>{t(key)}</kbd>
          ))}
          {t(`control.studio.bottom.hint.${label}`)}
        </span>
      ))}
      <Button
        kind="quiet"
        icon="x"
        label={t('control.studio.bottom.hint.hide')}
        onClick={() => show(false)}
      />
    </span>
  );
}

/**
 * Three ways to the same zoom: steps to the next stop, a slider, and two fits. The slider does not
 * run on the scale itself: its limits and value pass through sliderPlace, and what it reports
 * comes back through scaleAt. Change one of the two and the other must follow.
 */
export function ZoomKeys() {
  const t = useTranslate();
  const zoom = useStore(canvasTools, (tools) => tools.zoom);
  // The scale as drawn, which is a number even while zoom is a word such as 'fit'. The steps start
  // from it, so zooming out of a fit goes on from what is seen.
  const scale = useStore(canvasScale, (drawn) => drawn);
  // While this is true, the key for the graphic is not lit, although zoom still says 'graphic'.
  const isOther = useStore(isUnfitted, (now) => now);
  // Rounded to whole percent, with a narrow no-break space before the sign: a scale of 0.666 reads
  // 67 %. The slider's text is the same string, so both round alike.
  const percent = `${Math.round(scale * 100)}\u202f%`;
  return (
    <fieldset className="studio-zoom" aria-label={t('control.studio.bottom.zoom')}>
      <Button
        kind="quiet"
        icon="minus"
        label={t('control.studio.bottom.zoomOut')}
        disabled={scale <= zoomLimits.min}
        onClick={() => zoomCanvas(nextStop(scale, -1))}
      />
      <Slider
        label={t('control.studio.bottom.zoom')}
        min={sliderPlace(zoomLimits.min)}
        max={sliderPlace(zoomLimits.max)}
        step={0.01}
        value={sliderPlace(scale)}
        format={() => percent}
        onChange={(place) => zoomCanvas(scaleAt(place))}
      />
      <Button
        kind="quiet"
        icon="plus"
        label={t('control.studio.bottom.zoomIn')}
        disabled={scale >= zoomLimits.max}
        onClick={() => zoomCanvas(nextStop(scale, 1))}
      />
      <Button kind="quiet" on={zoom === 'fit'} onClick={() => zoomCanvas('fit')}>
        {t('control.studio.bottom.fit')}
      </Button>
      <Button
        kind="quiet"
        on={zoom === 'graphic' && !isOther}
        title={t('control.builder.zoomGraphic')}
        onClick={() => zoomCanvas('graphic')}
      >
        {t('control.studio.bottom.fitGraphic')}
      </Button>
    </fieldset>
  );
}
