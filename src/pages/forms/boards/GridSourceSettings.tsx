// Rows of the grid's settings: where the grid comes from, and how heat events turn it round.
import equal from 'fast-deep-equal';
import type { GridInvert } from '#common/domain/scene/grid.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Line } from '../../core/ui/Line.tsx';
import { Select, type SelectOption } from '../../core/ui/Select.tsx';
import { useGridSource } from '../../logic/grid/useGridSource.ts';
import { gridInvertStatusText } from './gridInvertStatusText.ts';
import { gridSourceText } from './gridSourceText.ts';

/** Where the starting grid comes from, and how leagues turn it round. */
export function GridSourceSettings() {
  // The two halves are exported as well and share no state, so a form can use either by itself.
  return (
    <>
      <GridSourceRow />
      <GridInvertSettings />
    </>
  );
}

export function GridSourceRow() {
  const t = useTranslate();
  const cars = useTopic('standings', (standings) => standings.cars);
  const source = useGridSource(cars);
  // The same source with its pick blanked in a copy, which names the automatic choice even while a
  // pick is in force. The second paragraph still needs the untouched source, and shows only when
  // there is a pick.
  const autoSource = gridSourceText(t, { ...source, picked: null });
  return (
    <Line size="l" label={t('control.ovf.grid.source.label')} hint={t('control.ovf.grid.source.note')}>
      <div className="grid-source">
        <p>{t('control.ovf.grid.source.autoUses', { source: autoSource })}</p>
        {source.picked !== null && (
          <p>{t('control.ovf.grid.source.using', { source: gridSourceText(t, source) })}</p>
        )}
      </div>
    </Line>
  );
}

/** So many of the first places leagues turn round. */
const TOP_PLACES = [2, 3, 4, 5, 6, 7, 8, 9, 10, 12, 14, 15, 16, 18, 20, 24];

/**
 * One select each for heat and feature, both fed by the same stored object. The status under them
 * appears only once the session carries a grid check.
 */
export function GridInvertSettings() {
  const t = useTranslate();
  const invert = useSceneValue((config) => config.grid.invert, equal);
  const check = useTopic('session', (session) => session.gridCheck, equal);
  const { setters } = useSceneControls();
  // Sends both kinds along, with one replaced: setting heat to 6 while feature is 'all' writes
  // heat 6 and feature 'all'.
  const set = (kind: keyof typeof invert, value: string) =>
    setters.setGrid({ invert: { ...invert, [kind]: readInvert(value) } });
  return (
    <>
      {(['heat', 'feature'] as const).map((kind) => (
        <Line size="l" key={kind} label={t(`control.ovf.grid.invert.${kind}`)}>
          <Select
            value={String(invert[kind])}
            options={invertOptions(invert[kind], t)}
            onChange={(value) => set(kind, value)}
          />
        </Line>
      ))}
      {check && (
        <p className="set-field-hint" role="status">
          {gridInvertStatusText(t, check)}
        </p>
      )}
      <p className="set-field-hint">{t('control.ovf.grid.invert.note')}</p>
    </>
  );
}

/**
 * Option values are text, so the stored value goes through String() to find its match. A number
 * without an option of its own would leave the select with nothing to mark.
 */
function invertOptions(stored: GridInvert, t: Translate): SelectOption[] {
  // A profile may hold a number that isn't offered.
  const own = typeof stored === 'number' && stored > 0 ? [stored] : [];
  // A stored 11 lands between 10 and 12; a stored 8 is already there and the Set drops the second
  // one. The comparer matters, as a plain sort goes by text and would put 10 before 2.
  const places = [...new Set([...TOP_PLACES, ...own])].sort((a, b) => a - b);
  return [
    { value: 'auto', label: t('control.ovf.grid.invert.auto') },
    { value: '0', label: t('control.ovf.grid.invert.none') },
    ...places.map((n) => ({ value: String(n), label: t('control.ovf.grid.invert.top', { n }) })),
    { value: 'all', label: t('control.ovf.grid.invert.all') },
  ];
}

/**
 * Undoes the String() of the select: '0' becomes 0 and '12' becomes 12, while the two words stay
 * as they are. Other text would become NaN, so a new word among the options needs its place here
 * too.
 */
function readInvert(value: string): GridInvert {
  return value === 'auto' || value === 'all' ? value : Number(value);
}
