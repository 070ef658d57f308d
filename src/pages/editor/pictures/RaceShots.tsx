import { useEffect, useRef, useState } from 'react';
import type { LibraryItem } from '#common/domain/mediaLibrary.ts';
import { requestGrabShot } from '../../control/director/requestGrabShot.ts';
import { pageAssetUrl } from '../../core/server/serverAddress.ts';
import { formatAgo } from '../../core/texts/units.ts';
import { useFormatLocale, useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Float } from '../../core/ui/Float.tsx';
import { floatExits } from '../../core/ui/floatExits.ts';
import { useArrowKeys } from '../../core/ui/useArrowKeys.ts';
import { type Backdrop, canvasTools, raceLights } from '../graphic/canvasTools.ts';
import { loadMediaLibrary, mediaLibrary } from '../media/library/mediaLibrary.ts';
import { useStore } from '../state/store.ts';
import './picturesTexts.ts';
import './pictures.css';

/** Puts a picture of the race behind the graphic. It is never on air. */
export function RaceShots() {
  const t = useTranslate();
  const [key, setKey] = useState<HTMLElement | null>(null);
  const [isOpen, setOpen] = useState(false);
  const isChosen = useStore(canvasTools, ({ backdrop }) => Boolean(backdrop.picture ?? backdrop.light));
  const title = t('control.studio.shots.useShot');
  const { leave, onKeyDown } = floatExits(key, () => setOpen(false));
  return (
    <>
      <Button
        ref={setKey}
        kind="quiet"
        icon="photo"
        on={isOpen || isChosen}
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

const isShot = ({ origin }: LibraryItem) => origin === 'simShot';
const timeOf = ({ capturedAt, revisions }: LibraryItem) => capturedAt ?? revisions.at(-1)?.createdAt ?? '';

function Shots({ onDone }: { onDone: () => void }) {
  const t = useTranslate();
  const locale = useFormatLocale();
  const [now] = useState(Date.now);
  const { state, busy, errorFrom } = useStore(mediaLibrary, (library) => library);
  const backdrop = useStore(canvasTools, (tools) => tools.backdrop);
  const grab = useGrab(state?.items.filter(isShot).length ?? 0);
  const box = useRef<HTMLDivElement>(null);
  useEffect(() => {
    box.current?.focus({ preventScroll: true });
    void loadMediaLibrary();
  }, []);
  const shots = (state?.items ?? []).filter(isShot).sort((a, b) => timeOf(b).localeCompare(timeOf(a)));
  const choose = (chosen: Partial<Backdrop>) => {
    canvasTools.set({ ...canvasTools.get(), backdrop: { id: 'race', ...chosen } });
    onDone();
  };
  const status = grab.isWaiting
    ? 'requested'
    : errorFrom === 'load'
      ? 'loadFailed'
      : busy && !state
        ? 'loading'
        : shots.length === 0
          ? 'none'
          : null;
  return (
    <div ref={box} tabIndex={-1} className="pic-shots-body">
      <h4>{t('control.studio.shots.useShot')}</h4>
      <Button kind="quiet" icon="plus" disabled={grab.isWaiting} onClick={grab.begin}>
        {t('control.studio.shots.grabNow')}
      </Button>
      {status && <p role="status">{t(`control.studio.shots.${status}`)}</p>}
      {status === 'loadFailed' && (
        <Button size="s" onClick={() => void loadMediaLibrary()}>
          {t('control.studio.shots.retry')}
        </Button>
      )}
      <Pictures
        label={t('control.studio.shots.useShot')}
        pictures={shots.map((shot) => {
          const picture = shot.revisions.at(-1)?.dataUrl ?? '';
          return {
            ...{ id: shot.id, picture, isChosen: picture === backdrop.picture },
            name: formatAgo(locale, timeOf(shot), now),
            onChoose: () => choose({ picture }),
          };
        })}
      />
      <h5>{t('control.studio.shots.stockTitle')}</h5>
      <Pictures
        label={t('control.studio.shots.stockTitle')}
        pictures={raceLights.map((light) => ({
          ...{ id: light, light, picture: pageAssetUrl('pictures/race.svg') },
          name: t(`control.studio.shots.stock.${light}`),
          isChosen: backdrop.id === 'race' && !backdrop.picture && (backdrop.light ?? 'day') === light,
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
  readonly light?: string;
  readonly isChosen: boolean;
  readonly onChoose: () => void;
}

function Pictures({ label, pictures }: { label: string; pictures: readonly Picture[] }) {
  const list = useRef<HTMLFieldSetElement>(null);
  const keys = useArrowKeys(list, 'grid');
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

/** The simulator may never answer. */
const LONGEST_WAIT_MS = 10_000;

/** Waits for the next picture of the simulator. `count`: how many there are. */
function useGrab(count: number) {
  const [before, setBefore] = useState<number | null>(null);
  const isWaiting = before !== null && count <= before;
  useEffect(() => {
    if (!isWaiting) return;
    const stop = requestGrabShot({ onRefresh: () => void loadMediaLibrary() });
    const timer = setTimeout(setBefore, LONGEST_WAIT_MS, null);
    return () => {
      stop();
      clearTimeout(timer);
    };
  }, [isWaiting]);
  return { isWaiting, begin: () => setBefore(count) };
}
