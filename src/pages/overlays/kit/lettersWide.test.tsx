import { expect, test } from 'vitest';
import { builtInFonts, fontStack } from '#common/domain/themes/fonts.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { lettersOf } from '../../core/theme/letterWidths.ts';
import { loadFont } from '../../core/theme/loadFont.ts';
import { lettersWide } from './lettersWide.ts';

const names = [
  'Christian Berger',
  'SANDRA LINDNER',
  'Max Müller-Hammond',
  'J. Whitfield',
  'Wolfgang Wimmerwaldmüller',
  'Elias Virtanen',
  'Tomás Villalobos',
  'Pål Lindström',
  'Александр Константинопольский',
];
/** Of its width. */
const NARROWER = 0.06;
const WIDER = 0.12;

test('names are as wide in every font as they are counted, as entered and in capitals', async () => {
  await Promise.all(builtInFonts.map(({ id }) => loadFont(id)));
  const { host } = show(
    builtInFonts.flatMap(({ id }) =>
      (['none', 'uppercase'] as const).map((textTransform) => (
        <div
          key={`${id} ${textTransform}`}
          data-font={id}
          data-case={textTransform}
          style={{ font: `700 100px ${fontStack(id)}`, fontStretch: '50%', textTransform, whiteSpace: 'pre' }}
        >
          {names.map((name) => (
            <span key={name}>{name}</span>
          ))}
        </div>
      )),
    ),
  );
  // The first drawing asks for the fonts.
  host.getBoundingClientRect();
  await document.fonts.ready;
  const faults = [...host.querySelectorAll<HTMLElement>('span')].flatMap((name) => {
    const { font: id = '', case: written } = name.parentElement?.dataset ?? {};
    const line = name.textContent;
    const isCapital = written === 'uppercase';
    const letters = lettersOf(id);
    const counted = lettersWide(line, letters, isCapital) * letters.letter;
    const off = counted / (name.getBoundingClientRect().width / 100) - 1;
    return off < -NARROWER || off > WIDER ? `${id} ${written} ${line}: ${Math.round(100 * off)} %` : [];
  });
  expect(faults).toEqual([]);
});
