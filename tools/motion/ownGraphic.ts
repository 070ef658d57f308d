// A graphic with everything that moves, as an operator would make it in the studio.
import type { GraphicDesign } from '#common/document/format/document.ts';
import { car, session, when } from '#common/templates/kit/data.ts';
import { dash, move, panel, text, value, words } from '#common/templates/kit/elements.ts';
import { bound } from '#common/templates/kit/look.ts';
import { template } from '#common/templates/kit/template.ts';

/**
 * Builds one design when the module loads, whose elements between them slide, fade, pulse, loop,
 * count, roll and react to a flag. The three constants are shared: the yellow-flag condition
 * drives both the card's colour and the swap of the two captions, and the enter-and-exit pairs are
 * spread into the elements. The backing shapes slide, while the texts and the running bar fade.
 * switches.ts publishes the result when it is asked for the id "own".
 */
const isYellow = when(session('flag'), 'eq', 'yellow');
/**
 * Card, class and lamp share this pair so that they travel as one block; another duration for one
 * of them would pull it off the others on the way.
 */
const comes = { enter: move('slide left', 440, 'ease-out'), exit: move('slide left', 280, 'ease-in') };
/**
 * Spread first wherever it is used, so a key of the same name that follows, from dash or written
 * out, wins.
 */
const fades = { enter: move('fade', 350), exit: move('fade', 200) };

/**
 * The captions "racing" and "slow" have the same box, so isYellow hides the one and shows the
 * other. Change both conditions together, or the two texts lie on top of each other.
 */
export const ownGraphic: GraphicDesign = template('own', {
  name: ['', '', '', ''],
  about: ['', '', '', ''],
  category: 'qorClassic',
  purpose: 'driver',
  elements: [
    panel(
      'card',
      [120, 820, 760, 140],
      { background: 'panel', radius: 8 },
      {
        ...comes,
        states: [
          {
            when: isYellow,
            style: { fill: { kind: 'solid', color: { raw: '#7a5c00' } } },
            transitionMs: 300,
          },
        ],
      },
    ),
    panel('class', [120, 820, 8, 140], { fill: bound(car('focused', 'classColor')) }, comes),
    panel(
      'lamp',
      [150, 845, 24, 24],
      { background: 'accent', radius: 12 },
      { ...comes, emphasis: { kind: 'pulse', durationMs: 800 } },
    ),
    panel(
      'runner',
      [150, 944, 60, 4],
      { background: 'accent' },
      {
        ...fades,
        keyframes: [
          {
            prop: 'x',
            repeat: 'loop',
            keys: [
              { t: 0, v: 0 },
              { t: 700, v: 600 },
              { t: 1400, v: 0 },
            ],
          },
        ],
      },
    ),
    value(
      'name',
      [190, 838, 420, 44],
      car('focused', 'driverName'),
      { ink: 'text', font: [34, 700] },
      { ...fades, ...dash },
    ),
    value(
      'rating',
      [640, 838, 200, 44],
      car('focused', 'iRating'),
      { ink: 'accent', font: [34, 700], align: 'right' },
      { ...fades, ...dash, format: 'integer', animateValue: 'count' },
    ),
    value(
      'place',
      [640, 890, 200, 44],
      car('focused', 'position'),
      { ink: 'text', font: [34, 700], align: 'right' },
      { ...fades, ...dash, format: 'integer', animateValue: 'roll', flashOnChange: true },
    ),
    text(
      'racing',
      [190, 892, 420, 36],
      words('RACING', 'RENNEN', 'CARRERA', 'CORRIDA'),
      { ink: 'textDim', font: [26, 700] },
      { ...fades, states: [{ when: isYellow, hide: true }] },
    ),
    text(
      'slow',
      [190, 892, 420, 36],
      words('YELLOW FLAG', 'GELBE FLAGGE', 'BANDERA AMARILLA', 'BANDEIRA AMARELA'),
      { ink: 'text', font: [26, 700] },
      { ...fades, visible: isYellow },
    ),
  ],
}).doc;
