import './kit.css';
import type { CSSProperties } from 'react';
import { carByNumber } from '#common/race/carTables.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { readableInk } from '../../core/theme/colour.ts';
import { resolveThemeColours } from '../../core/theme/resolveThemeColours.ts';
import { useTheme } from '../../core/theme/useTheme.ts';
import { markPictureFailed, useFirstPicture } from './pictures.ts';

interface Props {
  carNumber: string;
  /** Pictures that may stand for the number: see `useNumberArt`. */
  art?: readonly string[];
  className?: string;
  slot?: string;
}

/**
 * The number as it stands on the car's door. Its edge has the colour of the class, `--cls`; the car that the brand picks
 * out has a plate in the colour of its team.
 */
export function NumberPlate({ carNumber, art = [], className, slot = 'carNumber' }: Props) {
  const picture = useFirstPicture(art);
  const mark = usePickMark(carNumber);
  const classes = ['air-plate', picture && 'has-art', className].filter(Boolean).join(' ');
  return (
    <span className={classes} data-slot={slot} data-picked={mark ? '' : undefined} style={mark}>
      {picture ? (
        <img src={picture} alt={carNumber} draggable={false} onError={() => markPictureFailed(picture)} />
      ) : (
        <Digits text={carNumber} />
      )}
    </span>
  );
}

function usePickMark(carNumber: string): CSSProperties | undefined {
  const { brand, colors, themeId } = useTheme().theme;
  const { focusTeam, teamColor } = brand;
  const chosen = focusTeam && 'carNumber' in focusTeam ? plain(focusTeam.carNumber) : '';
  // Leagues give cars other numbers than the simulator, by which they may have been chosen.
  const shown = useTopic(
    'standings',
    ({ cars }) => carByNumber(cars, chosen)?.carNumber,
    undefined,
    chosen !== '',
  );
  if (chosen === '' || plain(shown ?? chosen) !== plain(carNumber)) return undefined;
  const colour = teamColor || resolveThemeColours(colors, themeId).accent;
  return { '--pick': colour, '--pick-ink': readableInk(colour) } as CSSProperties;
}

/** Some lists write "#31". */
const plain = (carNumber: string) => carNumber.replace('#', '');

interface DigitsProps {
  text: string;
  /** Stands before the number. */
  sign?: string;
}

/** The number on its plate, as large as three digits have room there in the font of the look. */
export function Digits({ text, sign = '' }: DigitsProps) {
  const digits = text.replace('#', '').length;
  return (
    <span className={digits > 3 ? 'air-digits is-long' : 'air-digits'} data-digits={digits}>
      {sign}
      {text}
    </span>
  );
}
