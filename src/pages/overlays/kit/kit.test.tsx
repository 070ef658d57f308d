import type { CSSProperties } from 'react';
import { expect, test, vi } from 'vitest';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { defaultThemeState } from '#common/domain/themes/defaultThemeState.ts';
import { rendered } from '../../../../tests/setup/rendered.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { CommonMost } from '../../core/frame/CommonMost.tsx';
import { HideContext } from '../../core/frame/HideContext.ts';
import { demoTopicPayload } from '../../core/live/demoPayloads.ts';
import { LiveDataOverrideContext } from '../../core/live/LiveDataOverrideContext.ts';
import { BrandMarkContext } from '../../core/logos/BrandMarkContext.ts';
import { SceneConfigOverrideContext } from '../../core/scene/SceneConfigOverrideContext.ts';
import { letterWidth } from '../../core/theme/letterWidths.ts';
import { loadFont } from '../../core/theme/loadFont.ts';
import { loadThemeSheet } from '../../core/theme/loadThemeSheet.ts';
import { ThemeIdOverrideContext } from '../../core/theme/ThemeIdOverrideContext.ts';
import { ThemeStateContext } from '../../core/theme/ThemeStateContext.ts';
import { AlikeDriverName } from './AlikeDriverName.tsx';
import { BrandMark } from './BrandMark.tsx';
import { ChampionshipBadgeChip } from './ChampionshipBadgeChip.tsx';
import { ClassChip } from './ClassChip.tsx';
import { ColumnFigure } from './ColumnFigure.tsx';
import { DriverCell, DriverName } from './DriverName.tsx';
import { DriverSponsorStrip } from './DriverSponsorStrip.tsx';
import { FittedText } from './FittedText.tsx';
import { Flag } from './Flag.tsx';
import { inOwnDirection } from './inOwnDirection.tsx';
import { ListName, NameAmongOthers } from './ListName.tsx';
import { NumberPlate } from './NumberPlate.tsx';
import { RestText } from './RestText.tsx';
import { Tachometer } from './Tachometer.tsx';
import { TyreChip } from './TyreChip.tsx';
import { useRoomUpTo } from './useRoom.ts';

/** What a viewer sees: texts, and the files of pictures. */
function seen(host: HTMLElement): string {
  const pictures = [...host.querySelectorAll('img')].map(({ src }) => src.replace(/^.*\//, '').slice(0, 24));
  return [...pictures, host.textContent].filter(Boolean).join(' ');
}

const whole = (name: string) => `data:image/svg+xml,<svg xmlns="http://www.w3.org/2000/svg"/>#/${name}`;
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
  expect(seen(host)).toBe('se.svg xx.svg jp.svg');
  expect([...host.querySelectorAll('img')].map(({ alt, title }) => [alt, title])).toEqual([
    ['SE', 'SE'],
    ['', ''],
    ['JP', 'JP'],
  ]);
});

test('names of one size in a graphic stand in one font, also once the longest of them has gone', async () => {
  let sessionNum = 1;
  let themeId = 'qor-night';
  const graphic = (...names: string[]) => (
    <LiveDataOverrideContext value={{ session: { ...demoTopicPayload.session, sessionNum } }}>
      <ThemeIdOverrideContext value={themeId}>
        <CommonMost>
          <DriverName name="Li Wu" room={400} size={40} />
          {names.map((name) => (
            <DriverName key={name} name={name} room={180} />
          ))}
        </CommonMost>
      </ThemeIdOverrideContext>
    </LiveDataOverrideContext>
  );
  const { host, update } = show(graphic('Li Wu', 'Bo Lo'));
  const classes = () => [...host.querySelectorAll('.air-name')].map((name) => name.className.slice(9));
  expect(classes()).toEqual(['', '', '']);
  update(graphic('Li Wu', 'Hinterschwepfingerdorfner'));
  expect(classes()).toEqual(['', 'is-narrow', 'is-narrow']);
  update(graphic('Li Wu', 'Bo Lo'));
  expect(classes()).toEqual(['', 'is-narrow', 'is-narrow']);
  // He doesn't race in the next session.
  sessionNum = 2;
  update(graphic('Li Wu', 'Bo Lo'));
  await expect.poll(classes).toEqual(['', '', '']);
  // Nor does the next look owe him anything.
  update(graphic('Li Wu', 'Hinterschwepfingerdorfner'));
  themeId = 'qor-endurance';
  update(graphic('Li Wu', 'Bo Lo'));
  await expect.poll(classes).toEqual(['', '', '']);
});

test('words keep the letters of the look where their row leaves more room than was guessed before it stood', async () => {
  await loadThemeSheet('qor-night');
  const name = 'Ada Lindqvister';
  const card = (display: string) => (
    <ThemeIdOverrideContext value="qor-night">
      <CommonMost>
        <div className="lay-themed" data-theme="qor-night" style={{ width: 420 }}>
          <div style={{ display: 'flex' }}>
            <RestText text={`${name} Racing Team Esports`} size={20} slot="teamName" />
          </div>
          <div style={{ display, width: 240 }}>
            <DriverCell car={{ driverName: name }} chosen={name} size={29} />
          </div>
        </div>
      </CommonMost>
    </ThemeIdOverrideContext>
  );
  const { host, update } = show(card('none'));
  await Promise.resolve();
  // Cards are there before the operator switches them on.
  update(card('flex'));
  await expect.poll(() => host.querySelector('.air-name')?.textContent).toBe(name);
  expect(host.querySelector('.is-narrow, .is-tiny')).toBeNull();
});

test('names take what their rows leave and change their form together, but for a single one that is much too long; figures stay', async () => {
  await loadThemeSheet('qor-night');
  const list = (width: number, ...rows: (readonly [name: string, points: string])[]) => (
    <ThemeIdOverrideContext value="qor-night">
      <CommonMost>
        <ol className="lay-themed" data-theme="qor-night" style={{ width }}>
          {rows.map(([name, points]) => (
            <li key={name} className="air-row" style={{ display: 'flex' }}>
              <ListName name={name} />
              <ColumnFigure of="points">{points}</ColumnFigure>
            </li>
          ))}
        </ol>
      </CommonMost>
    </ThemeIdOverrideContext>
  );
  const { host, update } = show(list(420, ['Li Wu', '7'], ['Kim van der Molen', '12']));
  const texts = () => [...host.querySelectorAll('.air-name')].map(({ textContent }) => textContent);
  const widths = (of: string) =>
    new Set([...host.querySelectorAll<HTMLElement>(of)].map(({ offsetWidth }) => offsetWidth));
  const sizes = (of: string) =>
    new Set([...host.querySelectorAll(of)].map((text) => Number.parseFloat(getComputedStyle(text).fontSize)));
  expect(texts()).toEqual(['Li Wu', 'Kim van der Molen']);
  expect(widths('.air-column').size).toBe(1);
  const [figure] = sizes('.air-column');

  // A single one that would take all first names is shortened alone; but of two nobody could say which is the exception.
  update(list(175, ['Li Wu', '7'], ['Kim van der Molen', '12345.5'], ['Jo Ek', '1']));
  await expect.poll(texts).toEqual(['Li Wu', 'Molen', 'Jo Ek']);
  expect(widths('.air-column').size).toBe(1);
  update(list(175, ['Li Wu', '7'], ['Kim van der Molen', '12345.5']));
  await expect.poll(texts).toEqual(['Wu', 'Molen']);

  // Nor does one that nobody could write larger make the others small.
  update(list(190, ['Li Wu', '7'], ['Jo Hinterschwepfingerdorf', '12345.5'], ['Jo Ek', '1']));
  await expect.poll(() => Math.min(...sizes('.air-name'))).toBeLessThan(18);
  expect(Math.max(...sizes('.air-name'))).toBeGreaterThan(19);
  expect([...sizes('.air-column')]).toEqual([figure]);
});

test('the names of a list have letters of one width, whatever their length', async () => {
  await loadThemeSheet('tavisk-eseries');
  const { host } = show(
    <ThemeIdOverrideContext value="tavisk-eseries">
      <CommonMost>
        <div className="lay-themed" data-theme="tavisk-eseries">
          {['Ivo Jorvald', 'Pio Lindmoor', 'Marek Marchettan'].map((name) => (
            <DriverName
              key={name}
              name={name}
              room={150}
              size={22}
              list="pits"
              hasSign={name === 'Ivo Jorvald'}
            />
          ))}
        </div>
      </CommonMost>
    </ThemeIdOverrideContext>,
  );
  const widths = () =>
    new Set([...host.querySelectorAll('.air-name')].map((name) => getComputedStyle(name).fontStretch));
  await expect.poll(() => [...widths()]).toEqual([expect.not.stringMatching('100%')]);
});

test.each([
  ['go to initials before they get very narrow', 106, '', ['M. Lindqvist', 'K. Ng', 'J. Hall']],
  ['stay whole where there is room', 150, '', ['Miguel Lindqvist', 'Katharina Ng', 'Jonas Hall']],
  ['stay whole beside a sign', 150, 'Miguel Lindqvist', ['M. Lindqvist', 'Katharina Ng', 'Jonas Hall']],
])('the names of a list %s', async (_, room, signed, shown) => {
  const { host } = show(
    <ThemeIdOverrideContext value="qor-broadcast">
      <CommonMost>
        {['Miguel Lindqvist', 'Katharina Ng', 'Jonas Hall'].map((name) => {
          const hasSign = name === signed;
          return (
            <NameAmongOthers
              key={name}
              {...{ name, hasSign }}
              of="row"
              size={20}
              room={hasSign ? 90 : room}
            />
          );
        })}
      </CommonMost>
    </ThemeIdOverrideContext>,
  );
  const names = () => [...host.querySelectorAll('.air-name')].map(({ textContent }) => textContent);
  await expect.poll(names).toEqual(shown);
});

test('a sign beside one name makes that one smaller, not the others', async () => {
  await loadThemeSheet('supercars');
  const { host } = show(
    <ThemeIdOverrideContext value="supercars">
      <CommonMost>
        <div className="lay-themed" data-theme="supercars">
          {[150, 90].map((room) => (
            <DriverName key={room} name="E. Farrowmere" list="lanes" {...{ room }} hasSign={room < 150} />
          ))}
        </div>
      </CommonMost>
    </ThemeIdOverrideContext>,
  );
  const sizes = () =>
    [...host.querySelectorAll('.air-name')].map((name) => Number.parseFloat(getComputedStyle(name).fontSize));
  await expect.poll(() => sizes()[1]).toBeLessThan(17);
  expect(sizes()[0]).toBeGreaterThan(19);
});

test.each([
  [150, 'Bram Farrowmere'],
  [125, 'B. Farrowmere'],
])('names in condensed capitals keep first names while there is room: %i px', async (room, shown) => {
  await loadThemeSheet('rastil-dirt');
  const { host } = show(
    <ThemeIdOverrideContext value="rastil-dirt">
      <div className="lay-themed" data-theme="rastil-dirt">
        <NameAmongOthers name="Bram Farrowmere" room={room} />
      </div>
    </ThemeIdOverrideContext>,
  );
  const name = host.querySelector<HTMLElement>('.air-name');
  expect(name?.textContent).toBe(shown);
  expect(name?.scrollWidth).toBeLessThanOrEqual(room);
});

test('names get shorter together where one has no room, and are whole again after the operator had others chosen', async () => {
  await loadThemeSheet('qor-night');
  const podium = (room: number, ...names: [driverName: string, chosen: string][]) => (
    <ThemeIdOverrideContext value="qor-night">
      <CommonMost>
        {names.map(([driverName, chosen]) => (
          <AlikeDriverName
            key={driverName}
            of="podium"
            car={{ driverName }}
            {...{ chosen, room }}
            size={21}
          />
        ))}
      </CommonMost>
    </ThemeIdOverrideContext>
  );
  const { host, update } = show(
    podium(200, ['Li Wu', 'Wu'], ['Max Hohenberg-Westerwald', 'Hohenberg-Westerwald']),
  );
  const names = () => [...host.querySelectorAll('.air-name')].map(({ textContent }) => textContent);
  const [long, short] = ['Max Hohenberg-Westerwald', 'Ada Smith-Lo'];
  const other = 'Jo Hinterschwepfingerdorf';
  update(podium(300, [long, long], [short, short]));
  expect(names()).toEqual([long, short]);
  update(podium(120, [long, long], [short, short], [other, other]));
  await expect.poll(names).toEqual(['M. Hohenberg-W.', 'A. Smith-Lo', 'Hinterschwepfingerdorf']);
  // What a driver writes behind his name changes nothing.
  update(podium(120, [`${long} [TTR]`, 'Hohenberg-Westerwald'], [short, 'Smith-Lo']));
  expect(names()).toEqual(['Hohenberg-W.', 'Smith-Lo']);
  update(podium(120, [long, 'Mercedes-AMG Team Hohenberg'], [short, 'Apex']));
  expect(names()[1]).toBe('Apex');
  expect(names()[0]).toContain('Mercedes-AMG');
});

test('a number falls through its broken pictures to plain figures, once for all plates', async () => {
  const art = [broken('first'), broken('second')];
  const { host, update } = show(<NumberPlate carNumber="7" art={art} />);
  expect(seen(host)).toContain('first');
  await vi.waitFor(() => expect(seen(host)).toBe('7'));
  update([1, 2].map((key) => <NumberPlate key={key} carNumber="7" art={art} />));
  expect(seen(host)).toBe('77');
});

test.each(['YOUR BRAND HERE', 'Fin de los entrenamientos', 'Trainingsende'])(
  '"%s" keeps to its width and two lines, also in the widest font',
  async (text) => {
    await Promise.all([loadThemeSheet('qor-broadcast'), loadFont('michroma')]);
    const style = { fontFamily: 'Michroma', '--letter': letterWidth('michroma') } as CSSProperties;
    const { host } = show(
      <ThemeStateContext value={{ ...defaultThemeState, fontId: 'michroma', fontOverride: true }}>
        <div className="lay-themed" data-theme="qor-broadcast" style={style}>
          <FittedText text={text} room={600} lines={2} size={132} className="" />
        </div>
      </ThemeStateContext>,
    );
    const words = host.querySelector<HTMLElement>('.air-fit');
    if (!words) throw new Error('nothing is drawn');
    Object.assign(words.style, { display: 'block', width: '600px' });
    await document.fonts.load('16px Michroma');
    expect(words.scrollWidth).toBeLessThanOrEqual(600);
    expect(words.offsetHeight / Number.parseFloat(getComputedStyle(words).fontSize)).toBeLessThan(2.2);
  },
);

test('words that are written in capitals anyway are as wide, however they were entered', async () => {
  await Promise.all([loadThemeSheet('qor-broadcast'), loadFont('saira')]);
  const { host } = show(
    <div className="lay-themed" data-theme="qor-broadcast">
      {['Kestrel Endurance Trophy', 'KESTREL ENDURANCE TROPHY'].map((text) => (
        <FittedText key={text} text={text} room={150} size={17} className="air-say" />
      ))}
    </div>,
  );
  const texts = [...host.querySelectorAll('.air-fit')];
  await document.fonts.load('700 17px "Saira Variable"');
  const [usual = 0, entered] = texts.map((text) => text.getBoundingClientRect().width);
  expect(usual).toBeLessThanOrEqual(150);
  expect(entered).toBe(usual);
});

test('words that nobody could read whole in their place end in dots', () => {
  const league = 'Porsche Club Nordrhein Langstrecken-Meisterschaft 2026';
  const shown = [600, 130].map((room) => show(<FittedText text={league} room={room} />).host.textContent);
  expect(shown).toEqual([league, expect.stringMatching(/^Porsche Club .*…$/)]);
});

test.each([
  ['in one line', <FittedText key="" text={'فريق "الصقر"'} room={300} />],
  ['of a driver', <DriverName key="" name={'فريق "الصقر"'} room={300} />],
  [
    'in the second line',
    <p key="" style={{ width: 300, whiteSpace: 'pre-line' }}>
      {inOwnDirection('سباق\nفريق "الصقر"')}
    </p>,
  ],
])('the quotation mark after an Arabic name stands at its left, where it ends: %s', (_, name) => {
  const { host } = show(name);
  const letters = host.querySelector('.air-fit, .air-name, p')?.firstChild;
  if (!letters?.textContent) throw new Error('nothing is drawn');
  const leftOf = (sign: string) => {
    const range = document.createRange();
    const at = letters.textContent?.lastIndexOf(sign) ?? 0;
    range.setStart(letters, at);
    range.setEnd(letters, at + 1);
    return range.getBoundingClientRect().left;
  };
  expect(leftOf('"')).toBeLessThan(leftOf('ف'));
});

test('in a typewriter font names with as many letters stand alike', () => {
  const { host } = show(
    <ThemeStateContext value={{ ...defaultThemeState, themeId: 'qor-mono' }}>
      {['Team Goran Ostrandell', 'Team Marek Marchettan'].map((text) => (
        <FittedText key={text} text={text} room={195} size={20} lines="spare" />
      ))}
    </ThemeStateContext>,
  );
  expect([...host.querySelectorAll<HTMLElement>('.air-fit')].map(({ dataset }) => dataset.lines)).toEqual([
    '1',
    '1',
  ]);
});

test('a long text leaves no second line to the short one that follows it, only to those of its list', () => {
  const [long, short] = ['Schwarzwald Motorsport Förderverein Endurance Racing Division', 'Apex'];
  const draw = (texts: readonly string[], lines: 'spare' | 'alike') => (
    <CommonMost>
      {texts.map((text) => (
        <FittedText key={text} text={text} room={195} size={20} lines={lines} />
      ))}
    </CommonMost>
  );
  const linesIn = (host: HTMLElement) =>
    [...host.querySelectorAll<HTMLElement>('.air-fit')].map(({ dataset }) => dataset.lines);
  const { host, update } = show(draw([long], 'spare'));
  expect(linesIn(host)).toEqual(['2']);
  update(draw([short], 'spare'));
  expect(linesIn(host)).toEqual(['1']);
  update(draw([long, short], 'alike'));
  expect(linesIn(host)).toEqual(['2', '2']);
});

test('the car in focus has a plate in the colour of its team', () => {
  const brand = { focusTeam: { carNumber: '31' }, teamColor: '#00ff88' };
  const { host } = show(
    <ThemeStateContext value={{ ...defaultThemeState, brand }}>
      {['3', '31', '#31', '131'].map((number) => (
        <NumberPlate key={number} carNumber={number} />
      ))}
    </ThemeStateContext>,
  );
  const marked = [...host.querySelectorAll<HTMLElement>('[data-picked]')];
  expect(marked.map(({ textContent, style }) => [textContent, style.getPropertyValue('--pick')])).toEqual([
    ['31', '#00ff88'],
    ['#31', '#00ff88'],
  ]);
});

test('the car in focus may be named by the number that the simulator has for it', () => {
  const car = { carNumber: '7', simCarNumber: '107' };
  const { host } = show(
    <LiveDataOverrideContext value={{ standings: { cars: [car] } as never }}>
      <ThemeStateContext value={{ ...defaultThemeState, brand: { focusTeam: { carNumber: '#107' } } }}>
        {['7', '107'].map((number) => (
          <NumberPlate key={number} carNumber={number} />
        ))}
      </ThemeStateContext>
    </LiveDataOverrideContext>,
  );
  expect(host.querySelector('[data-picked]')?.textContent).toBe('7');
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
  update(league(broken('logo'), ''));
  expect(seen(host)).toBe('qor-dark.svg');
});

test.each([
  ['qor-broadcast', {}, 'qor.svg'],
  ['qor-broadcast', { panel: '#f4f5f7' }, 'qor-dark.svg'],
  ['qor-daylight', {}, 'qor-dark.svg'],
  ['qor-daylight', { panel: '#14100e' }, 'qor.svg'],
])("the mark stands out from the plates: %s with the operator's %o", (themeId, colors, mark) => {
  const { host } = show(
    <ThemeStateContext value={{ ...defaultThemeState, themeId, colors }}>
      <ThemeIdOverrideContext value={themeId}>
        <BrandMark />
      </ThemeIdOverrideContext>
    </ThemeStateContext>,
  );
  expect(seen(host)).toBe(mark);
});

test.each([
  ['GT Cup', 'Kestrel', 'GT Cup'],
  [undefined, 'Kestrel', 'Kestrel'],
  [undefined, '', 'norvane-logo-red.svg'],
  ['', '', 'norvane-logo-red.svg'],
])('boards in the look of a league carry its mark: series %j, league %j', (series, leagueName, mark) => {
  const norvaneSeries = series === undefined ? undefined : { name: series, accent: 'Cup' };
  const { host } = show(
    <SceneConfigOverrideContext value={{ ...defaultSceneConfig, norvaneSeries }}>
      <BrandMarkContext value={{ themeId: 'norvane', brand: { leagueName, focusTeam: null } }}>
        <BrandMark nameClassName="name" />
      </BrandMarkContext>
    </SceneConfigOverrideContext>,
  );
  expect(seen(host)).toBe(mark);
});

const sponsors = {
  ...defaultSceneConfig,
  partners: ['a', 'b'].map((id) => ({ id, name: id, logo: whole(id), knockout: true })),
  driverSponsors: {
    ...defaultSceneConfig.driverSponsors,
    byDriver: { 7: ['a', 'gone', 'b'], 8: [] },
    rotation: { intervalMs: 8000, mode: 'rotate' as const },
  },
};

test("a driver's sponsors take turns, and another driver's begin with the first", async () => {
  vi.useFakeTimers();
  const strip = (custId: number) => (
    <SceneConfigOverrideContext value={sponsors}>
      <DriverSponsorStrip custId={custId} />
    </SceneConfigOverrideContext>
  );
  const { host, update } = show(strip(7));
  const after = async (ms: number) => {
    await rendered();
    vi.advanceTimersByTime(ms);
    await rendered();
    return seen(host);
  };
  expect([await after(0), await after(8000), await after(8000), await after(8000)]).toEqual([
    'a',
    'b',
    'a',
    'b',
  ]);
  update(strip(8));
  expect(seen(host)).toBe('');
  update(strip(7));
  expect(seen(host)).toBe('a');
});

const row = { aboveCut: false, advancing: null, eliminated: false };
test.each([
  ['the leader, without a cut line', 'aboveCut', { ...row, aboveCut: true }, null, ''],
  ['advancing below the cut', 'aboveCut', { ...row, advancing: true }, 8, 'CUP'],
  ['eliminated', 'aboveCut', { ...row, aboveCut: true, eliminated: true }, 8, ''],
  ['not in the championship', 'inField', null, 8, ''],
  ['whoever it is', 'always', null, null, 'CUP'],
] as const)('championship badge: %s', async (_, when, driver, cutLine, text) => {
  const badge = { show: when, text: ' CUP ', imageUrl: broken('badge') };
  const { host } = show(<ChampionshipBadgeChip badge={badge} row={driver} cutLine={cutLine} />);
  await vi.waitFor(() => expect(seen(host)).toBe(text));
});

test('the dial turns red at 88 % of the highest engine speed', () => {
  const dial = (rpm: number, peak: number) => {
    const { host } = show(<Tachometer rpm={rpm} peak={peak} />);
    const needle = host.querySelector<SVGElement>('.tach-needle')?.style.transform;
    return [host.querySelector('[data-redline="1"]') !== null, needle, host.querySelector('b')?.textContent];
  };
  expect(dial(8800, 10_000)).toEqual([true, 'rotate(102.6deg)', '8,800']);
  expect(dial(8790, 10_000)[0]).toBe(false);
  expect(dial(0, 0)).toEqual([false, 'rotate(-135deg)', '0']);
  expect(dial(12_345.6, 9000)).toEqual([true, 'rotate(135deg)', '12,346']);
});

test.each([
  [' s ', 'soft.svg', 'S'],
  ['SOFT', 'dry.svg', 'SOFT'],
  ['  ', '', undefined],
])('tyres of code "%s"', (code, picture, label) => {
  const { host } = show(<TyreChip code={code} />);
  expect(seen(host)).toBe(picture);
  expect(host.querySelector<HTMLElement>('.tyre-chip')?.title).toBe(label);
});

test('a class is named in the room that it has, and cars of none are "Others" where other cars have one', () => {
  const [car] = demoTopicPayload.standings.cars;
  const field = (classIds: readonly number[], ...names: string[]) => ({
    standings: {
      ...demoTopicPayload.standings,
      cars: classIds.flatMap((classId, carIdx) =>
        car ? { ...car, carIdx, classId, className: names[carIdx] ?? 'GTP' } : [],
      ),
    },
  });
  const cases = [
    [[1, 2], '', undefined, 'Others'],
    [[1, 1], '', undefined, ''],
    [[1, 2], 'Hypercar', 8, 'Hypercar'],
    [[1, 2], 'GT4 Silver Pro-Am', 8, 'GT4…'],
    [[1, 2], 'Große Tourenwagen', 16, 'Große Tourenwag…'],
    [[1, 2], 'Tourenwagen', 8, 'Tourenw…'],
    [[1, 2], 'GT3 Silver', 8, 'Silver', 'GT3 Bronze'],
    [[1, 2], 'Porsche 911 GT3 Cup (992)', 8, 'GT3 Cup', 'Porsche 911 GT3 R'],
    [[1, 2], 'Porsche 911 GT3 R', 8, 'GT3 R', 'Porsche 911 GT3 Cup (992)'],
    [[1, 2], 'Porsche 911 GT3 Pro-Am', 8, '911 GT3', 'GT4 Silver Pro-Am'],
    [[1, 2], 'GT3 Gentlemen', 8, 'GT3 Gen…', 'GT3 Bronze'],
  ] as const;
  const chips = cases.map(([classIds, name, letters, , beside = 'GTP']) => {
    const { host } = show(
      <LiveDataOverrideContext value={field(classIds, name, beside)}>
        <ClassChip name={name} letters={letters} />
      </LiveDataOverrideContext>,
    );
    return host.textContent;
  });
  expect(chips).toEqual(cases.map(([, , , chip]) => chip));
});

test('who comes next has all the room that the others leave, whatever the one before had', () => {
  function Row({ beside, words }: { beside: number; words: string }) {
    const [place, room] = useRoomUpTo(300, words);
    return (
      <div style={{ display: 'flex', width: 300 }}>
        <i style={{ flex: `0 0 ${beside}px` }} />
        <span ref={place} data-room={room} style={{ minWidth: 0, overflow: 'hidden', whiteSpace: 'nowrap' }}>
          <b style={{ display: 'inline-block', width: 280 }}>{words}</b>
        </span>
      </div>
    );
  }
  const { host, update } = show(<Row beside={100} words="one" />);
  const room = () => host.querySelector('span')?.dataset.room;
  expect(room()).toBe('200');
  update(<Row beside={20} words="two" />);
  expect(room()).toBe('300');
  update(<Row beside={60} words="three" />);
  expect(room()).toBe('240');
});
