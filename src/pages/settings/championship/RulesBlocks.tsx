// The rules of a championship: what a race is worth, and who goes on.
import type { StoredChampionship } from '#common/domain/settings.ts';
import type { ChampionshipStore, PlayoffRules, PointsRules, TieBreak } from '#common/league/points/types.ts';
import { readNumbers, writeNumber } from '../../core/texts/numbers.ts';
import { useDecimalComma, useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Check } from '../../core/ui/Check.tsx';
import { Line } from '../../core/ui/Line.tsx';
import { NumberField } from '../../core/ui/NumberField.tsx';
import { Select } from '../../core/ui/Select.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import { Toggle } from '../../core/ui/Toggle.tsx';
import type { ChampionshipEditor } from './championshipEditor.ts';
import { withConfig, withoutStage, withQualifier, withStages } from './changes.ts';
import './championshipTexts.ts';

interface Props {
  championship: ChampionshipStore;
  editor: ChampionshipEditor;
}

/**
 * Each name is both a field of the points rules and the end of a text key, so a new entry needs a
 * numeric field and a text of that name.
 */
const bonuses = [
  'polePoints',
  'fastestLapPoints',
  'mostLapsLedPoints',
  'leadALapPoints',
  'tailPoints',
] as const;
/**
 * The order counts: the tie-breaks that are not chosen follow the chosen one in this order.
 */
const tieBreaks: readonly TieBreak[] = ['wins', 'countback', 'bestFinish'];

/**
 * Edits what a race is worth, saving each field as it is committed. For a DNF, null and 0 differ:
 * null means the rule is off and hides the number, while 0 is a real value, and the one that
 * switching on starts with. Choosing a tie-break stores the whole order with the choice in front,
 * so picking countback gives countback, wins, bestFinish.
 */
export function PointsBlock({ championship, editor }: Props) {
  const t = useTranslate();
  const decimalComma = useDecimalComma();
  const { points } = championship.config;
  // Merges into the points that the change callback receives, not into those of this render, so a
  // late commit doesn't put back older values of the other fields.
  const patch = (fields: Partial<PointsRules>) =>
    editor.change((now) => withConfig(now, { points: { ...now.config.points, ...fields } }));
  return (
    <>
      <Line
        size="l"
        label={t('control.champ.panel.points.list')}
        hint={t('control.champ.panel.points.list.hint')}
      >
        <TextField
          wide
          value={points.positionPoints.map((worth) => writeNumber(worth, decimalComma)).join(' ')}
          check={(text) => {
            // The text is read twice, here to name the part that could not be read and again on
            // commit for the numbers. Both calls must get the same decimalComma, as must
            // writeNumber above, or the field would misread what it shows itself.
            const { unread } = readNumbers(text, decimalComma);
            return unread && t('ui.number.unread', { text: unread });
          }}
          onCommit={(text) => patch({ positionPoints: readNumbers(text, decimalComma).numbers })}
        />
      </Line>
      {bonuses.map((field) => (
        <Line size="l" key={field} label={t(`control.champ.panel.points.${field}`)}>
          <NumberField
            value={points[field]}
            decimals={2}
            leastDecimals={0}
            onCommit={(value) => patch({ [field]: value })}
          />
        </Line>
      ))}
      <Line
        size="l"
        label={t('control.champ.panel.points.dnf')}
        hint={t('control.champ.panel.points.dnf.hint')}
      >
        <Toggle on={points.dnfPoints !== null} onChange={(on) => patch({ dnfPoints: on ? 0 : null })} />
        {points.dnfPoints !== null && (
          <NumberField value={points.dnfPoints} onCommit={(dnfPoints) => patch({ dnfPoints })} />
        )}
      </Line>
      <Line
        size="l"
        label={t('control.champ.panel.points.drop')}
        hint={t('control.champ.panel.points.drop.hint')}
      >
        <NumberField value={points.dropWorst} min={0} onCommit={(dropWorst) => patch({ dropWorst })} />
      </Line>
      <Line size="l" label={t('control.champ.panel.points.tie')}>
        <Select
          value={points.tieBreak[0] ?? 'wins'}
          options={tieBreaks.map((value) => ({ value, label: t(`control.champ.panel.points.tie.${value}`) }))}
          onChange={(first) => patch({ tieBreak: [first, ...tieBreaks.filter((one) => one !== first)] })}
        />
      </Line>
      <Line
        size="l"
        label={t('control.champ.panel.points.byClass')}
        hint={t('control.champ.panel.points.byClass.hint')}
      >
        <Toggle on={points.scoreByClass === true} onChange={(scoreByClass) => patch({ scoreByClass })} />
      </Line>
    </>
  );
}

/**
 * As with the bonuses, each name serves as field and as text key. All four share a minimum of 0,
 * and only the cutoff has a hint.
 */
const playoffNumbers = ['cutoffAfterRound', 'playoffSize', 'seedBasePoints', 'seedBonusPerWin'] as const;

interface PlayoffProps extends Props {
  /** A stage with rounds takes them along. */
  onRemoveStage: (remove: () => void, label: string) => void;
}

/**
 * Edits the play-off rules and their stages. Switching the play-off off changes the enabled flag
 * alone, so the numbers and stages stay in the config and are back when it is switched on again.
 */
export function PlayoffBlock({ championship, editor, onRemoveStage }: PlayoffProps) {
  const t = useTranslate();
  const { playoff } = championship.config;
  const { stages } = playoff;
  // Replaces the given fields only; the stages go through withStages and withoutStage instead.
  const patch = (fields: Partial<PlayoffRules>) =>
    editor.change((now) => withConfig(now, { playoff: { ...now.config.playoff, ...fields } }));
  // A stage is known by its position alone, which is also what a round's playoffStage holds. The
  // position comes from the render, the list from the change callback; an index beyond that list
  // changes nothing.
  const patchStage = (index: number, fields: Partial<(typeof stages)[number]>) =>
    editor.change((now) =>
      withStages(
        now,
        now.config.playoff.stages.map((stage, at) => (at === index ? { ...stage, ...fields } : stage)),
      ),
    );
  const addStage = () => {
    // The number is one more than the stages shown: with two stages, n is 3. The text is stored as
    // an ordinary label that can be edited afterwards.
    const label = t('control.champ.panel.defaultStage', { n: stages.length + 1 });
    const stage = { label, roundCount: 1, advanceCount: 1, resetToBase: true };
    // The new stage goes to the end, so the indexes that rounds already hold keep pointing at the
    // same stages.
    editor.change((now) => withStages(now, [...now.config.playoff.stages, stage]));
  };
  // Removal is wrapped in a function so that it can wait. When at least one round belongs to the
  // stage, the function goes to onRemoveStage, which decides whether to call it; a stage without
  // rounds is removed at once.
  const remove = (index: number, label: string) => {
    const step = () => editor.change((now) => withoutStage(now, index));
    if (championship.rounds.some(({ playoffStage }) => playoffStage === index)) onRemoveStage(step, label);
    else step();
  };
  return (
    <>
      <Line size="l" label={t('control.champ.panel.playoff.on')} hint={t('control.champ.panel.playoff.hint')}>
        <Toggle on={playoff.enabled} onChange={(enabled) => patch({ enabled })} />
      </Line>
      {playoff.enabled && (
        <>
          {playoffNumbers.map((field) => (
            <Line
              size="l"
              key={field}
              label={t(`control.champ.panel.playoff.${field}`)}
              hint={
                field === 'cutoffAfterRound'
                  ? t('control.champ.panel.playoff.cutoffAfterRound.hint')
                  : undefined
              }
            >
              <NumberField value={playoff[field]} min={0} onCommit={(value) => patch({ [field]: value })} />
            </Line>
          ))}
          <Line size="l" label={t('control.champ.panel.playoff.winAdvances')}>
            <Toggle on={playoff.winAdvances} onChange={(winAdvances) => patch({ winAdvances })} />
          </Line>
          <ul className="chp-list">
            {stages.map(({ label, roundCount, advanceCount, resetToBase }, index) => (
              <li key={index}>
                <TextField
                  label={t('control.champ.panel.stage.label')}
                  value={label}
                  onCommit={(next) => patchStage(index, { label: next })}
                />
                <NumberField
                  label={`${label}: ${t('control.champ.panel.playoff.rounds')}`}
                  value={roundCount}
                  min={1}
                  unit={t('control.champ.panel.playoff.rounds')}
                  onCommit={(next) => patchStage(index, { roundCount: next })}
                />
                <NumberField
                  label={`${label}: ${t('control.champ.panel.playoff.advance')}`}
                  value={advanceCount}
                  min={1}
                  unit={t('control.champ.panel.playoff.advance')}
                  onCommit={(next) => patchStage(index, { advanceCount: next })}
                />
                <Check checked={resetToBase} onChange={(next) => patchStage(index, { resetToBase: next })}>
                  {t('control.champ.panel.playoff.reset')}
                </Check>
                <Button
                  kind="quiet"
                  size="s"
                  icon="x"
                  label={t('control.champ.panel.removeRow.aria', { name: label })}
                  onClick={() => remove(index, label)}
                />
              </li>
            ))}
          </ul>
          {stages.length === 0 && <p className="chp-hint">{t('control.champ.panel.playoff.noStage')}</p>}
          <Button icon="plus" onClick={addStage}>
            {t('control.champ.panel.playoff.addStage')}
          </Button>
        </>
      )}
    </>
  );
}

/**
 * The id is that of the championship being edited, and the keys of the record are ids of the same
 * kind.
 */
interface QualifyProps extends Props {
  id: string;
  all: Readonly<Record<string, StoredChampionship>>;
}

/** How many of a championship's best drivers go on when nothing else is said. */
const USUAL_TOP = 13;

/** Whose best drivers take part here. */
export function QualifyBlock({ championship, editor, id, all }: QualifyProps) {
  // Shows one line for each other championship. The switch is on when a link to that championship
  // exists, and the number of drivers appears only then.
  const t = useTranslate();
  // A config without this list counts as having no links.
  const links = championship.config.qualifiesFrom ?? [];
  // A championship can't qualify drivers from itself, so its own entry is left out.
  const others = Object.entries(all).filter(([other]) => other !== id);
  return others.map(([other, { config }]) => {
    const link = links.find(({ championshipId }) => championshipId === other);
    const name = config.name || t('control.champ.panel.unnamed');
    // One function serves the switch and the number field. Switching on passes 13, switching off
    // passes 0, and the field passes what was typed. The field starts at 1, which leaves 0 to mean
    // that the link is off.
    const set = (topN: number) => editor.change((now) => withQualifier(now, other, topN));
    return (
      <Line size="l" key={other} label={name}>
        <Toggle on={link !== undefined} onChange={(on) => set(on ? USUAL_TOP : 0)} />
        {link && (
          <NumberField
            label={`${name}: ${t('control.champ.panel.qualify.top')}`}
            value={link.topN}
            min={1}
            unit={t('control.champ.panel.qualify.top')}
            onCommit={set}
          />
        )}
      </Line>
    );
  });
}
