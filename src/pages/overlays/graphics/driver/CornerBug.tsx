/*
 * Shows a small corner card with the name of the league or theme above the overall place of the
 * current car. The name is there without a car too; the place needs a car that has one. A note
 * beside the place says what it counts when the field has more than one class.
 */
import './bugs.css';
import './driverTexts.ts';
import { isPlaced } from '#common/domain/enums.ts';
import { fieldFacts } from '../../../core/frame/fieldFacts.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { themeDisplayName } from '../../../core/logos/brandMark.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useSessionThemeId } from '../../../core/theme/useSessionThemeId.ts';
import { FittedText } from '../../kit/FittedText.tsx';
import { useRaceFlag } from '../../kit/useRaceFlag.ts';
import { useCardCar } from './useCardCar.ts';

/** Letters that stand on one line. */
const ONE_LINE = 22;

/** Whose broadcast it is, and the place of the car in the picture among all. */
export function CornerBug() {
  const t = useTranslate();
  const car = useCardCar();
  const place = car?.position;
  // The driver's card beside it tells the place in class.
  const hasClasses = useTopic('standings', (field) => !fieldFacts(field).isSingleClass);
  const league = useTopic('session', ({ theme }) => theme?.brand.leagueName)?.trim();
  const themeName = themeDisplayName(useSessionThemeId());
  // Empty names fall through to the next choice. Capitals come before the letters are counted, as
  // they can lengthen a text (ß becomes SS): 22 letters stay on one line at size 22, while 23 go
  // on two at 19.
  const mark = (league || themeName || 'QOR').toUpperCase();
  return (
    <div className="air-card corner-bug" data-race-flag={useRaceFlag()} data-slot="card">
      <div className="air-head">
        <FittedText
          text={mark}
          room={280}
          {...(mark.length > ONE_LINE ? { lines: 2, size: 19 } : { size: 22 })}
          className="air-say"
          slot="headerTitle"
        />
      </div>
      {isPlaced(place) && (
        <b className="air-big air-point" data-slot="position">
          <small>P</small>
          {place}
          {hasClasses && <span className="air-note">{t('overlay.stat.pos')}</span>}
        </b>
      )}
    </div>
  );
}
