/*
 * Builds the form rows that choose at which moments a card comes up, and the short summary of that
 * choice. A rule keeps its moments in one flat list, but the form splits them: cycle moments
 * exclude one another and share a select, while the others each get a checkbox. Rows read from the
 * config they are handed. A change to the moments starts from read() instead, swaps its own share
 * of the list and leaves the rest.
 */
import {
  type AutoCard,
  type CardAuto,
  type CardMoment,
  CYCLE_MOMENTS,
  cardAutoFields,
  cardMoments,
} from '#common/domain/scene/ovalPylon/cardAuto.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { Translate } from '#common/lib/translateType.ts';
import type { SceneSetters } from '../../core/scene/sceneSetters.ts';
import type { FormRow } from '../kit/rows.ts';
import './raceCardTexts.ts';

type Rule = Pick<CardAuto, 'moments' | 'everyMin' | 'afterLaps'>;

interface Options {
  read: () => SceneConfig;
  /**
   * Picks the rule of this card out of the config, so that cards which store it in different
   * places can use the same rows.
   */
  ruleOf: (config: SceneConfig) => Rule;
  /** Hears the fields that change. */
  write: (part: Partial<Rule>, setters: SceneSetters) => void;
}

const MANUAL = 'manual';
const isCycle = (moment: CardMoment) => CYCLE_MOMENTS.has(moment);

/** At which moments of a race a card comes up by itself. */
export function cardAutoRows(card: AutoCard, { read, ruleOf, write }: Options): readonly FormRow[] {
  const { everyMin, afterLaps } = cardAutoFields(card);
  const cycleMoments = cardMoments(card).filter(isCycle);
  const otherMoments = cardMoments(card).filter((moment) => !isCycle(moment));
  // The first cycle moment in the list counts. Without one the select stands on manual, even when
  // checkboxes are ticked.
  const cycleOf = (config: SceneConfig) => ruleOf(config).moments.find(isCycle) ?? MANUAL;
  const has = (moment: CardMoment) => (config: SceneConfig) => ruleOf(config).moments.includes(moment);
  // Calls read() at the time of the change, not when the rows are built, so a later tick does not
  // write back an old list.
  const without = (isGone: (moment: CardMoment) => boolean) =>
    ruleOf(read()).moments.filter((moment) => !isGone(moment));

  const cycleRows: readonly FormRow[] = [
    {
      kind: 'select',
      labelKey: 'control.towerCards.auto.cycle',
      get: cycleOf,
      set(value, setters) {
        // Filtering the known moments keeps their type without a cast. Manual matches none of
        // them, so this stays empty and the write only clears the cycle moment.
        const chosen = cycleMoments.filter((moment) => moment === value);
        // Removes whichever cycle moment was set before adding the chosen one, which keeps them
        // exclusive. The new one goes to the end, so the order of the list can change.
        write({ moments: [...without(isCycle), ...chosen] }, setters);
      },
      options: [
        { value: MANUAL, labelKey: 'control.ovf.so.when.manual' },
        ...cycleMoments.map((value) => ({ value, labelKey: momentKey(value) })),
      ],
    },
    {
      kind: 'stepper',
      labelKey: 'control.ovf.so.afterLaps',
      get: (config) => ruleOf(config).afterLaps,
      set: (value, setters) => write({ afterLaps: value }, setters),
      min: afterLaps.min,
      max: afterLaps.max,
      show: has('cycleLaps'),
    },
    {
      kind: 'note',
      textKey: 'control.ovf.so.when.greenNote',
      show: (config) => ['cycleRestart', 'cycleLaps'].includes(cycleOf(config)),
    },
  ];
  // A card that offers no cycle moments gets neither the select nor the two rows that depend on
  // it.
  return [
    ...(cycleMoments.length > 0 ? cycleRows : []),
    ...otherMoments.map(
      (moment): FormRow => ({
        kind: 'check',
        labelKey: momentKey(moment),
        get: has(moment),
        // Takes the moment out first and appends it when on, so that setting it twice still leaves
        // one entry.
        set: (on, setters) =>
          write({ moments: [...without((one) => one === moment), ...(on ? [moment] : [])] }, setters),
      }),
    ),
    {
      kind: 'stepper',
      labelKey: 'control.towerCards.auto.everyMin',
      get: (config) => ruleOf(config).everyMin,
      set: (value, setters) => write({ everyMin: value }, setters),
      min: everyMin.min,
      max: everyMin.max,
      unit: 'min',
      show: has('everyMin'),
    },
    { kind: 'note', textKey: 'control.towerCards.auto.battleNote', show: has('battle') },
    {
      kind: 'note',
      textKey: 'control.towerCards.auto.manualNote',
      show: (config) => ruleOf(config).moments.length === 0,
    },
  ];
}

/** "By itself: caution, every 10 min". */
export function towerCardAutoSummary(t: Translate, { moments, everyMin, afterLaps }: Rule): string {
  if (moments.length === 0) return t('control.towerCards.summary.manual');
  const words = moments.map((moment) => {
    // These two moments carry a number, which goes into their text: everyMin with 10 is worded
    // with n = 10. Other moments use the label they have in the form.
    if (moment === 'everyMin') return t('control.towerCards.summary.everyMin', { n: everyMin });
    if (moment === 'cycleLaps') return t('control.towerCards.summary.cycleLaps', { n: afterLaps });
    return t(momentKey(moment));
  });
  return t('control.towerCards.summary.auto', { list: words.join(', ') });
}

function momentKey(moment: CardMoment): string {
  return `control.towerCards.moment.${moment}`;
}
