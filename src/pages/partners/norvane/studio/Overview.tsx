/*
 * Shows the cards by group as tiles, each with a picture, its on-air key and its count of parts.
 * The pictures draw from a copy of the race taken on mounting, while the board facts go through
 * live, so lamps and counts keep up though the pictures stand still. The copy is renewed when
 * `isSampleTrack` changes; that happens during render and settles at once, because both flags are
 * equal afterwards.
 */
import { useState } from 'react';
import type { NorvaneCard } from '#common/domain/scene/norvane/cards.ts';
import type { BoardFacts } from '../../../control/board/boardCell.ts';
import { cueState } from '../../../control/shell/quickCues/cueState.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { AirKey } from './AirKey.tsx';
import { cardGroups, cardsOf, partsCount, studioCards } from './cards.ts';
import { Stage } from './Stage.tsx';
import type { StudioRace } from './studioRace.ts';

/**
 * The full race data come in here, but the tiles receive the held copy under the same prop name.
 */
interface Props {
  race: StudioRace;
  facts: BoardFacts;
  onOpen: (card: NorvaneCard) => void;
}

/** Every card as a picture, with its state. */
export function Overview({ race, facts, onOpen }: Props) {
  const t = useTranslate();
  // Fifteen pictures that follow the race would cost the show too much.
  const [still, setStill] = useState(race);
  // Which track can be drawn is known a moment later.
  if (still.isSampleTrack !== race.isSampleTrack) setStill(race);
  return (
    <>
      <p className="nvst-soft nvst-lede">{t('control.nv.overviewLede')}</p>
      {cardGroups.map((group) => (
        <section key={group} className="nvst-group">
          <h3>{t(`control.nv.group.${group}`)}</h3>
          <div className="nvst-tiles">
            {cardsOf(group).map((card) => (
              <Tile key={card} card={card} race={still} facts={facts} onOpen={onOpen} />
            ))}
          </div>
        </section>
      ))}
    </>
  );
}

/**
 * Picture and edit button both open the card. The on-air key stands outside the picture's button,
 * as HTML does not allow one button within another, and a click on it does not open the page.
 */
function Tile({ card, race, facts, onOpen }: Props & { card: NorvaneCard }) {
  const t = useTranslate();
  const title = t(`control.nv.card.${card}`);
  const { overlay } = studioCards[card];
  // The button holds nothing but a picture, so its purpose has to be put into words for screen
  // readers.
  const label = t('control.nv.openCard', { label: title });
  return (
    <section
      className={`nvst-tile ${cueState(overlay, facts).lamp === 'air' ? 'live' : ''}`}
      aria-label={title}
    >
      <button type="button" className="nvst-open" aria-label={label} onClick={() => onOpen(card)}>
        <Stage card={card} race={race} label={title} sampleNote={t('control.nv.stageSampleShort')} />
      </button>
      <div className="nvst-tile-head">
        <span>
          <b>{title}</b>
          <small title={t(`control.nv.card.${card}.hint`)}>{t(`control.nv.card.${card}.hint`)}</small>
        </span>
        <AirKey overlay={overlay} title={title} facts={facts} />
      </div>
      <div className="nvst-tile-foot">
        {t('control.nv.partsCount', partsCount(facts.config.norvaneCards, card))}
        <Button kind="quiet" size="s" onClick={() => onOpen(card)}>
          {t('control.nv.edit')}
        </Button>
      </div>
    </section>
  );
}
