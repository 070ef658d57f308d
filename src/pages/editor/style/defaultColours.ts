/** Colours that suit most graphics. */
export const defaultColours = [
  ['#ffffff', 'white'],
  ['#c9ced4', 'silver'],
  ['#5b646d', 'grey'],
  ['#0b0e11', 'black'],
  ['#ffd000', 'yellow'],
  ['#ff7a1a', 'orange'],
  ['#e5322d', 'red'],
  ['#e0479e', 'pink'],
  ['#8b5cf6', 'purple'],
  ['#3b82f6', 'blue'],
  ['#14b8a6', 'turquoise'],
  ['#2fb35a', 'green'],
].map(([code = '', name]) => ({ code, nameKey: `control.studio.colour.default.${name}` }));
