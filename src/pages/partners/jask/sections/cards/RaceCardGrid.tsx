/*
 * Draws a table in which each cell holds the card's own switch for a part, or a dash. The outer
 * component lays out head and lines from the lists in raceCardTable; CardRow then looks up the
 * switches of its card and writes changes through the setters of the scene config. As a switch can
 * depend on config and look, changing a setting can make cells come or go.
 */
import { useMemo } from 'react';
import { useSceneStore } from '../../../../core/scene/sceneStore.ts';
import { useSceneConfig } from '../../../../core/scene/useSceneConfig.ts';
import { useTranslate } from '../../../../core/texts/useTranslate.ts';
import { SettingControl } from '../../../../forms/kit/FormControl.tsx';
import { useOverlayLook } from '../../../../forms/kit/FormRows.tsx';
import { cardParts, type RaceCard, raceCards, switchOf } from './raceCardTable.ts';
import '../sectionTexts.ts';
import '../sections.css';

/** Which parts each card has: a line a card, a column a part. */
export function RaceCardGrid() {
  const t = useTranslate();
  return (
    <div className="jask-table-box">
      <table className="jask-table grid">
        <thead>
          <tr>
            <th>{t('control.jask.race.card')}</th>
            {cardParts.map((part) => (
              <th key={part}>{t(`control.jask.race.part.${part}`)}</th>
            ))}
          </tr>
        </thead>
        <tbody>
          {raceCards.map((card) => (
            <CardRow key={card.overlay} card={card} />
          ))}
        </tbody>
      </table>
    </div>
  );
}

function CardRow({ card }: { card: RaceCard }) {
  const t = useTranslate();
  const store = useSceneStore();
  const { config, setters } = useSceneConfig();
  const look = useOverlayLook(card.overlay);
  // Rows may be built by a function that reads the store, so they are kept until card or store
  // changes. Later changes of the config still reach the cells, because switchOf tests each row's
  // `show` again at each render.
  const rows = useMemo(() => card.rowsOf(() => store.read()), [card, store]);
  // Holds one entry for each part, in the order of cardParts, with undefined for a missing one.
  // The cells below find their switch by that same index.
  const switches = cardParts.map((part) => switchOf(rows, part, config, look));
  const name = t(`overlay.name.${card.overlay}`);
  // One switch is enough to draw the cells. With none, a card that has a hint shows it across all
  // part columns, and a card without one shows a dash in each.
  const isSet = switches.some(Boolean);
  return (
    <tr>
      <th scope="row">{name}</th>
      {!isSet && card.hintKey ? (
        <td colSpan={cardParts.length} className="jask-soft">
          {t(card.hintKey)}
        </td>
      ) : (
        cardParts.map((part, index) => {
          const row = switches[index];
          return (
            <td key={part}>
              {row ? (
                <SettingControl
                  row={row}
                  record={config}
                  to={setters}
                  label={`${name}: ${t(row.labelKey)}`}
                  disabled={row.unused?.(look) ?? false}
                />
              ) : (
                <span role="img" aria-label={t('control.jask.race.na')}>
                  -
                </span>
              )}
            </td>
          );
        })
      )}
    </tr>
  );
}
