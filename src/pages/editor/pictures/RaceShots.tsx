/*
 * A button opens a floating dialog in which the backdrop of the open graphic is chosen: a shot of
 * the race or one of the stock lights. The choice goes through chooseBackdrop under the graphic's
 * backdrop kind, and both the button and the tiles read it back with useBackdrop. Choosing also
 * leaves the dialog. The list is mounted only while that is open, so each opening starts afresh.
 */
import { useEffect, useRef, useState } from 'react';
import { pageAssetUrl } from '../../core/server/serverAddress.ts';
import { formatAgo } from '../../core/texts/units.ts';
import { useFormatLocale, useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Float } from '../../core/ui/Float.tsx';
import { floatExits } from '../../core/ui/floatExits.ts';
import { useArrowKeys } from '../../core/ui/useArrowKeys.ts';
import {
  type Backdrop,
  backdropKindOf,
  chooseBackdrop,
  raceLights,
  useBackdrop,
} from '../graphic/backdrops.ts';
import { useGraphic } from '../graphic/builder.ts';
import { useRaceShots } from '../media/library/useRaceShots.ts';
import './picturesTexts.ts';
import './pictures.css';

/** Puts a picture of the race behind the graphic. It is never on air. */
export function RaceShots() {
  const t = useTranslate();
  // State and not a ref: the float is anchored to this element, so its arrival has to cause a
  // render.
  const [key, setKey] = useState<HTMLElement | null>(null);
  const [isOpen, setOpen] = useState(false);
  // A picture or a light keeps the button lit while the dialog is closed. The plain day picture
  // sets neither, so it doesn't count as a choice here.
  const { picture, light } = useBackdrop(useGraphic(backdropKindOf));
  const title = t('control.studio.shots.useShot');
  const { leave, onKeyDown } = floatExits(key, () => setOpen(false));
  return (
    <>
      <Button
        ref={setKey}
        kind="quiet"
        icon="photo"
        on={isOpen || Boolean(picture ?? light)}
        title={title}
        aria-haspopup="dialog"
        aria-expanded={isOpen}
        onClick={() => setOpen(!isOpen)}
      >
        {t('control.studio.shots.backdropTrigger')}
      </Button>
      {isOpen && key && (
        <Float
          anchor={key}
          placement="top-start"
          className="pic-shots"
          role="dialog"
          aria-label={title}
          onClose={() => setOpen(false)}
          onKeyDown={onKeyDown}
          onBlur={({ currentTarget, relatedTarget }) => {
            // Closes when focus moves elsewhere. The button is left out because its own click
            // toggles: closing here first would make that click open the dialog again. Without a
            // new target, as when the window loses focus, the dialog stays.
            if (relatedTarget && relatedTarget !== key && !currentTarget.contains(relatedTarget))
              setOpen(false);
          }}
        >
          <Shots onDone={leave} />
        </Float>
      )}
    </>
  );
}

function Shots({ onDone }: { onDone: () => void }) {
  const t = useTranslate();
  const locale = useFormatLocale();
  // Read once at mount, so that the ages of all shots are measured from the same moment and don't
  // shift between renders.
  const [now] = useState(Date.now);
  const { shots, failed, statusKey, retry, requested, grab } = useRaceShots();
  const kind = useGraphic(backdropKindOf);
  const backdrop = useBackdrop(kind);
  const box = useRef<HTMLDivElement>(null);
  // Focus moves into the dialog, so that its key and blur handlers have something to work on. The
  // box can take it only because of its tabIndex of -1.
  useEffect(() => box.current?.focus({ preventScroll: true }), []);
  // Starts from the bare race backdrop each time: a picture or light from the choice before isn't
  // passed on. An empty choice therefore leads back to the day picture.
  const choose = (chosen: Partial<Backdrop>) => {
    chooseBackdrop(kind, { id: 'race', ...chosen });
    onDone();
  };
  return (
    <div ref={box} tabIndex={-1} className="pic-shots-body">
      <h4>{t('control.studio.shots.useShot')}</h4>
      <Button kind="quiet" icon="plus" busy={requested} onClick={grab}>
        {t('control.studio.shots.grabNow')}
      </Button>
      {statusKey && <p role="status">{t(statusKey)}</p>}
      {failed && (
        <Button size="s" onClick={retry}>
          {t('control.studio.shots.retry')}
        </Button>
      )}
      <Pictures
        label={t('control.studio.shots.useShot')}
        pictures={shots.map(({ id, dataUrl, takenAt }) => ({
          id,
          picture: dataUrl,
          isChosen: dataUrl === backdrop.picture,
          name: formatAgo(locale, takenAt, now) || t('control.studio.ago.justNow'),
          // Only the image data is passed on, not the id of the shot. That is why the chosen tile
          // is found by comparing pictures.
          onChoose: () => choose({ picture: dataUrl }),
        }))}
      />
      <h5>{t('control.studio.shots.stockTitle')}</h5>
      <Pictures
        label={t('control.studio.shots.stockTitle')}
        pictures={raceLights.map((light) => ({
          id: light,
          light,
          picture: pageAssetUrl('pictures/race.svg'),
          name: t(`control.studio.shots.stock.${light}`),
          isChosen: backdrop.id === 'race' && !backdrop.picture && (backdrop.light ?? 'day') === light,
          // Day is stored as no light at all. With the id 'race' and neither picture nor light,
          // the check above reads 'day', and the button that takes the shot away stays hidden.
          onChoose: () => choose(light === 'day' ? {} : { light }),
        }))}
      />
      {(backdrop.picture || backdrop.light) && (
        <Button kind="quiet" icon="x" onClick={() => choose({})}>
          {t('control.studio.shots.noShot')}
        </Button>
      )}
      <p>{t('control.studio.shots.privacy')}</p>
    </div>
  );
}

interface Picture {
  readonly id: string;
  readonly name: string;
  readonly picture: string;
  /**
   * The stock tiles share one image file and are told apart by this value alone, which ends up in
   * data-light. Shots leave it out.
   */
  readonly light?: string;
  readonly isChosen: boolean;
  readonly onChoose: () => void;
}

function Pictures({ label, pictures }: { label: string; pictures: readonly Picture[] }) {
  const list = useRef<HTMLFieldSetElement>(null);
  const keys = useArrowKeys(list, 'grid');
  // Stands after the hooks, which have to run in each render. Without shots no bare, labelled
  // group is left in the dialog.
  if (pictures.length === 0) return null;
  return (
    <fieldset ref={list} className="pic-list" aria-label={label} {...keys}>
      {pictures.map(({ id, name, picture, light, isChosen, onChoose }) => (
        <button key={id} type="button" aria-pressed={isChosen} onClick={onChoose}>
          <img src={picture} alt="" data-light={light} draggable={false} />
          <span>{name}</span>
        </button>
      ))}
    </fieldset>
  );
}
