/*
 * Builds the rows for the card that features one driver, whose settings lie in
 * `onesToWatch.feature`. Rows read from the config that they are given; a change is merged into
 * the feature as it is at that moment and written through `setOnesToWatch`. The chosen blocks and
 * the block layout decide which of the later rows are visible, by way of `showWhen` and `show`.
 * The subject row is exported by itself and isn't part of the list that `spotlightRows` returns.
 */
import {
  onesToWatch,
  SPOTLIGHT_BLOCKS,
  SPOTLIGHT_CHAMP_LINES,
  SPOTLIGHT_LIVE_LINES,
  type Spotlight,
  type SpotlightBlock,
} from '#common/domain/scene/onesToWatch.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { FormRow } from '../kit/rows.ts';
import { sectionRows } from '../kit/sectionRows.ts';
import { showWhen } from '../kit/showWhen.ts';
import { badgeRows } from './badgeRows.tsx';
import '../../core/texts/graphics/graphicsTexts.ts';

/**
 * `word('subject')` gives `control.ovf.spot.subject`; with a dot at the end it gives the beginning
 * of a key, for the names of the options.
 */
const word = (name: string) => `control.ovf.spot.${name}`;
const { feature } = onesToWatch.fields;

/**
 * Takes the block first and the config later, so that `hasBlock('live')` can be handed over as a
 * condition.
 */
const hasBlock = (block: SpotlightBlock) => (config: SceneConfig) =>
  config.onesToWatch.feature.blocks.includes(block);
const isInLines = (config: SceneConfig) => config.onesToWatch.feature.blockLayout === 'lines';

/**
 * `read` is called only once a part is given, so the neighbours in the feature are those of the
 * moment of writing.
 */
const merger = (read: () => SceneConfig) => (part: Partial<Spotlight>) => ({
  feature: { ...read().onesToWatch.feature, ...part },
});

const spotOf = (read: () => SceneConfig) =>
  sectionRows(
    feature,
    (config) => config.onesToWatch.feature,
    (part, { setOnesToWatch }) => setOnesToWatch(merger(read)(part)),
  );

export function subjectRow(read: () => SceneConfig): FormRow {
  return spotOf(read).select('subject', word('subject'), word('subject.'));
}

/** The card that tells of one driver only. */
export function spotlightRows(read: () => SceneConfig): readonly FormRow[] {
  const withRest = merger(read);
  const spot = spotOf(read);
  // The three lists differ only in their key and items. `K` ties the two together, so that lines
  // of one list can't be offered for another.
  const order = <K extends 'blocks' | 'liveLines' | 'champLines'>(
    key: K,
    items: readonly Spotlight[K][number][],
    itemKey: (item: string) => string,
  ): FormRow => ({
    kind: 'order',
    labelKey: word(key),
    items: items.map((value) => ({ value, labelKey: itemKey(value) })),
    get: (config) => config.onesToWatch.feature[key],
    set: (value, { setOnesToWatch }) => setOnesToWatch(withRest({ [key]: value })),
  });

  return [
    { kind: 'head', textKey: word('head') },
    { kind: 'note', textKey: word('hint') },
    spot.select('titleMode', word('titleMode'), word('titleMode.')),
    {
      kind: 'text',
      labelKey: word('customTitle'),
      placeholderKey: word('customTitle.ph'),
      max: onesToWatch.fields.title.max,
      // The title lies beside `feature`, not within it, so it is written without `withRest`.
      get: (config) => config.onesToWatch.title,
      set: (title, { setOnesToWatch }) => setOnesToWatch({ title }),
      // One that was written earlier stands in place of every usual title.
      show: ({ onesToWatch: { feature: card, title } }) => card.titleMode === 'custom' || title.trim() !== '',
    },
    spot.select('layout', word('layout'), word('layout.'), { tipKey: word('layout.note') }),
    {
      kind: 'check',
      labelKey: word('nameAccent'),
      // A word in the config but a tick in the form: on writes 'surname', off writes 'none'.
      get: (config) => config.onesToWatch.feature.nameAccent === 'surname',
      set: (on, { setOnesToWatch }) => setOnesToWatch(withRest({ nameAccent: on ? 'surname' : 'none' })),
    },
    { kind: 'head', textKey: word('tells') },
    order('blocks', SPOTLIGHT_BLOCKS, (block) => `overlay.spotlight.block.${block}`),
    ...showWhen(hasBlock('profile'), [
      spot.check('showPhoto', word('showPhoto')),
      spot.check('showSocials', word('showSocials')),
      spot.check('showBio', word('showBio')),
      spot.check('showHighlights', word('showHighlights')),
    ]),
    spot.check('camMuted', word('camMuted'), { tipKey: word('camNote'), show: hasBlock('camera') }),
    spot.select('blockLayout', word('blockLayout'), word('blockLayout.')),
    ...showWhen(isInLines, [
      { kind: 'note', textKey: word('linesNote') },
      {
        ...order('liveLines', SPOTLIGHT_LIVE_LINES, (line) => word(`line.${line}`)),
        show: hasBlock('live'),
      },
      ...showWhen(hasBlock('championship'), [
        order('champLines', SPOTLIGHT_CHAMP_LINES, (line) => word(`line.${line}`)),
        {
          kind: 'text',
          labelKey: word('champLabel'),
          placeholderKey: 'overlay.spotlight.line.champPos',
          max: feature.fields.champLabel.of.max,
          // The label may be missing from the config, while a text field needs a string.
          get: (config) => config.onesToWatch.feature.champLabel ?? '',
          set(text, { setOnesToWatch }) {
            // `withRest` can lay a value over the old one but can't take a key away, so the
            // feature is rebuilt without `champLabel`. The text ' Points ' is stored as 'Points';
            // one of spaces alone trims to nothing, and the feature is written without the key.
            const { champLabel: _, ...rest } = read().onesToWatch.feature;
            const champLabel = text.trim();
            return setOnesToWatch({ feature: champLabel ? { ...rest, champLabel } : rest });
          },
        },
      ]),
    ]),
    ...badgeRows(
      feature.fields.badge,
      (config) => config.onesToWatch.feature.badge,
      (part, { setOnesToWatch }) =>
        setOnesToWatch(withRest({ badge: { ...read().onesToWatch.feature.badge, ...part } })),
    ),
  ];
}
