/*
 * Draws a made-up championship as a short summary and a table of standings, with nothing to edit
 * or store. The example group is built from translated names, run through the same kind of
 * standings calculation a group gets, and its rows are then printed in the order they come back.
 */
import { useMemo } from 'react';
import { standingsWithQualifiers } from '#common/league/points/standings.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { champPlaceText } from '../../logic/race/championshipBubble.ts';
import { exampleGroup } from './examples.ts';
import './championshipTexts.ts';

/** What a championship looks like, for who has none yet. */
export function ExampleChampionshipPreview() {
  const t = useTranslate();
  // `t` is the one dependency, since the names inside the example are translated texts.
  const group = useMemo(
    () =>
      exampleGroup(t('control.champ.panel.example.group'), (n) =>
        t('control.champ.panel.defaultRound', { n }),
      ),
    [t],
  );
  const { drivers, cutLine } = standingsWithQualifiers(group, null, null, new Map());
  // Without `qualifyTop` the empty string prints as nothing in the summary. It also equals no
  // numeric rank, so no row gets the cut line unless `cutLine` is set.
  const { entries, qualifyTop = '' } = group.config;
  // The keys have to match the words in braces that the split below looks for.
  const names = { group: group.config.name, finals: t('control.champ.panel.example.finals') };
  // Splitting with a capture group keeps the captured words at the odd indexes: 'In {group} and
  // {finals}' becomes 'In ', 'group', ' and ', 'finals', ''. That is why odd parts are looked up
  // in `names`.
  const summary = t('control.champ.panel.example.summary', {
    drivers: entries.length,
    rounds: group.rounds.length,
    n: qualifyTop,
    // Stay in their places, to be set in bold.
    group: '{group}',
    finals: '{finals}',
  });
  return (
    <div className="chp-example-body">
      <p className="chp-hint">
        {summary
          .split(/\{(group|finals)\}/)
          .map((part, index) =>
            index % 2 === 1 ? <b key={part}>{names[part as keyof typeof names]}</b> : part,
          )}
      </p>
      <table className="ui-table chp-table">
        <thead>
          <tr>
            <th className="r">#</th>
            <th>{t('control.champ.panel.col.driver')}</th>
            <th>{t('control.champ.panel.col.team')}</th>
            <th className="r">{t('control.champ.panel.col.pts')}</th>
            <th className="r">{t('control.champ.panel.col.wins')}</th>
          </tr>
        </thead>
        <tbody>
          {drivers.map((driver) => (
            <tr key={driver.custId} className={driver.rank === (cutLine ?? qualifyTop) ? 'chp-cut' : ''}>
              <td className="r pos">{champPlaceText(driver)}</td>
              <td className="name">
                {driver.displayName}
                {driver.carNumber && ` (#${driver.carNumber})`}
              </td>
              <td>{driver.team || <span className="chp-out">—</span>}</td>
              <td className="r">{driver.confirmedPoints}</td>
              <td className="r">{driver.wins || ''}</td>
            </tr>
          ))}
        </tbody>
      </table>
    </div>
  );
}
