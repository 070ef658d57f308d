/*
 * Draws the page of a single card: a head with the cue buttons and the on-air key, a banner while
 * the overlay wears another look, the picture, the switches for its parts, and its settings. The
 * race and the board facts come in as props, while changes go out through the scene setters.
 * Nothing is held in state here, so a switch moves once the changed config comes back in through
 * `facts`.
 */
import { type NorvaneCard, norvaneCardParts, setSceneToggles } from '#common/domain/scene/norvane/cards.ts';
import type { BoardFacts } from '../../../control/board/boardCell.ts';
import { OverlayCueButtons } from '../../../control/board/OverlayCueButtons.tsx';
import { useSceneControls } from '../../../core/scene/useSceneConfig.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useOverlayThemeId } from '../../../core/theme/useOverlayThemeId.ts';
import { Banner } from '../../../core/ui/Banner.tsx';
import { Button } from '../../../core/ui/Button.tsx';
import { Line } from '../../../core/ui/Line.tsx';
import { Toggle } from '../../../core/ui/Toggle.tsx';
import { AirKey } from './AirKey.tsx';
import { CardSettings } from './CardSettings.tsx';
import { partsCount, studioCard } from './cards.ts';
import { Stage } from './Stage.tsx';
import type { StudioRace } from './studioRace.ts';

interface Props {
  card: NorvaneCard;
  race: StudioRace;
  facts: BoardFacts;
}

/** One card: its picture, what it shows, and its settings. */
export function CardPage({ card, race, facts }: Props) {
  const t = useTranslate();
  const { setters } = useSceneControls();
  // The texts go by the card's id, but theme, cue buttons and on-air key go by the overlay it
  // belongs to.
  const { overlay } = studioCard(card);
  const title = t(`control.nv.card.${card}`);
  // The look is read for this one overlay, and the banner's button sets it for this overlay alone.
  const look = useOverlayThemeId(overlay);
  return (
    <>
      <header className="nvst-head">
        <div>
          <h2>{title}</h2>
          <p className="nvst-soft">{t(`control.nv.card.${card}.hint`)}</p>
        </div>
        <OverlayCueButtons overlayKey={overlay} label={title} />
        <AirKey overlay={overlay} title={title} facts={facts} large />
      </header>
      {look !== 'norvane' && (
        <Banner
          level="warn"
          className="nvst-look"
          fact={t('control.nv.notInLook')}
          actions={
            <Button size="s" onClick={() => setters.setOverlayTheme(overlay, 'norvane')}>
              {t('control.nv.useLookHere')}
            </Button>
          }
        />
      )}
      <div className="nvst-card">
        <Stage
          card={card}
          race={race}
          label={t('control.nv.stageAria', { label: title })}
          zoomable
          sampleNote={t('control.nv.stageSample')}
        />
        <Parts card={card} title={title} facts={facts} />
      </div>
      <CardSettings card={card} title={title} />
    </>
  );
}

/**
 * A switch does not send its own change but the whole list of parts to be shown. With parts a, b,
 * c and b off, turning b on sends [a, b, c]; turning a off instead sends [c]. Filtering `all`
 * keeps the parts in their fixed order whatever the order of clicks.
 */
function Parts({ card, title, facts }: { card: NorvaneCard; title: string; facts: BoardFacts }) {
  const t = useTranslate();
  const { setters } = useSceneControls();
  const cards = facts.config.norvaneCards;
  // Widened to plain strings so that one set of code can filter and compare the parts of whichever
  // card is open.
  const all: readonly string[] = norvaneCardParts[card];
  // The config lists what is hidden, as `card.part`. A part missing from that list therefore
  // counts as shown.
  const isOn = (part: string) => !cards.off.includes(`${card}.${part}`);
  // Only the names of the card's own parts come here.
  const show = (parts: readonly string[]) =>
    setters.setNorvaneCards(setSceneToggles(cards, card, parts as Parameters<typeof setSceneToggles>[2]));
  // `n` and `m` fill the text and also lock the buttons: at 3 of 5 both work, at 5 of 5 "show all"
  // is disabled, at 0 of 5 "hide all" is.
  const count = partsCount(cards, card);
  return (
    <section className="nvst-parts" aria-label={t('control.nv.partsAria', { label: title })}>
      <header>
        <h3>{t('control.nv.parts')}</h3>
        <span className="nvst-soft">{t('control.nv.partsCount', count)}</span>
      </header>
      {all.map((part) => (
        <Line key={part} label={t(`control.nv.part.${part}`)} className={isOn(part) ? '' : 'off'}>
          <Toggle
            on={isOn(part)}
            onChange={(on) => show(all.filter((other) => (other === part ? on : isOn(other))))}
          />
        </Line>
      ))}
      <footer>
        <Button disabled={count.n === count.m} onClick={() => show(all)}>
          {t('control.nv.showAll')}
        </Button>
        <Button kind="quiet" disabled={count.n === 0} onClick={() => show([])}>
          {t('control.nv.hideAll')}
        </Button>
      </footer>
    </section>
  );
}
