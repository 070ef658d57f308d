/*
 * Renders the small pieces that the graphics share and compares what is left on screen as one
 * string, file names first and text after. Broken data URLs drive the fallbacks, so those tests
 * wait for the load errors, then update the same host to see that a known failure is skipped at
 * once.
 */
import { expect, test, vi } from 'vitest';
import { show } from '../../../../../tests/setup/show.tsx';
import { BrandMarkContext } from '../../../core/lib/contexts/BrandMarkContext.ts';
import { HideContext } from '../../../core/lib/contexts/HideContext.ts';
import { BrandMark } from './BrandMark.tsx';
import { Flag } from './Flag.tsx';
import { NumberPlate } from './NumberPlate.tsx';
import { TyreChip } from './TyreChip.tsx';

/** What a viewer sees: texts, and the files of pictures. */
function seen(host: HTMLElement): string {
  // Keeps what follows the last slash, 24 characters at most: a broken picture named first reads
  // "png;base64,first".
  const pictures = [...host.querySelectorAll('img')].map(({ src }) => src.replace(/^.*\//, '').slice(0, 24));
  return [...pictures, host.textContent].filter(Boolean).join(' ');
}

/**
 * The name is no image data, so loading fails, yet it can still be found in src.
 */
const broken = (name: string) => `data:image/png;base64,${name}`;

test('flags go where the overlay leaves them out, and where a country has none', () => {
  const hidden = { hideClass: false, hideFlags: true };
  const { host } = show(
    <>
      <Flag country="Sweden" />
      <Flag country="Atlantis" />
      <Flag country="Atlantis" fallback />
      <HideContext value={hidden}>
        <Flag country="Italy" />
        <Flag country="JPN" ownFlag />
      </HideContext>
    </>,
  );
  // The plain Atlantis flag leaves nothing behind, and under the hiding context only the one with
  // ownFlag remains.
  expect(seen(host)).toBe('se.svg xx.svg jp.svg');
  expect([...host.querySelectorAll('img')].map(({ alt, title }) => [alt, title])).toEqual([
    ['SE', 'SE'],
    ['', ''],
    ['JP', 'JP'],
  ]);
});

test('a number falls through its broken pictures to plain figures, once for all plates', async () => {
  const art = [broken('first'), broken('second')];
  const { host, update } = show(<NumberPlate carNumber="7" art={art} />);
  expect(seen(host)).toContain('first');
  await vi.waitFor(() => expect(seen(host)).toBe('7'));
  // No waiting here: both new plates must show their figures in the first render, hence 77.
  update([1, 2].map((key) => <NumberPlate key={key} carNumber="7" art={art} />));
  expect(seen(host)).toBe('77');
});

test('a league is shown by its logo, else by its name, else by our own mark; never by a broken picture', async () => {
  const league = (leagueLogo: string | undefined, leagueName: string, named = true) => (
    <BrandMarkContext value={{ themeId: 'qor-daylight', brand: { leagueLogo, leagueName, focusTeam: null } }}>
      <BrandMark nameClassName={named ? 'name' : undefined} />
    </BrandMarkContext>
  );
  const { host, update } = show(league(undefined, ' Kestrel Cup '));
  expect(seen(host)).toBe('Kestrel Cup');
  update(league(undefined, 'Kestrel Cup', false));
  expect(seen(host)).toBe('qor-dark.svg');
  update(league(broken('logo'), 'Kestrel Cup'));
  expect(seen(host)).toContain('logo');
  await vi.waitFor(() => expect(seen(host)).toBe('Kestrel Cup'));
  // The logo has failed before and the name is empty, which leaves the own mark.
  update(league(broken('logo'), ''));
  expect(seen(host)).toBe('qor-dark.svg');
});

// The label is the trimmed code in capitals. An undefined title means that a blank code draws no
// chip at all.
test.each([
  [' s ', 'soft.svg', 'S'],
  ['SOFT', 'dry.svg', 'SOFT'],
  ['  ', '', undefined],
])('tyres of code "%s"', (code, picture, label) => {
  const { host } = show(<TyreChip code={code} />);
  expect(seen(host)).toBe(picture);
  expect(host.querySelector<HTMLElement>('.tyre-chip')?.title).toBe(label);
});
