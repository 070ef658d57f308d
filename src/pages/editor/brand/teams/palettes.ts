export interface TeamPalette {
  readonly id: string;
  readonly labelKey: string;
  readonly colours: readonly string[];
}

/** Twelve colours each that can be told apart on a track map, and hold black or white numbers. */
// biome-ignore format: one palette a line
export const teamPalettes: readonly TeamPalette[] = [
  { id: 'bright', labelKey: 'control.te.palette.bright', colours: ['#e5322d', '#2e63e6', '#2f9e44', '#f0a500', '#7b3fe4', '#0fa3b1', '#f783ac', '#8c2f1b', '#e8e8e8', '#868e96', '#b5e61d', '#1b2a49'] },
  { id: 'deep', labelKey: 'control.te.palette.deep', colours: ['#9b2226', '#1d3f8b', '#1f6f3f', '#a86a00', '#4c2a85', '#0b6e75', '#a23b6a', '#5c3a21', '#c7c3b8', '#4a525a', '#6b8e23', '#101827'] },
  { id: 'soft', labelKey: 'control.te.palette.soft', colours: ['#ff9b94', '#93b4ff', '#9bdca8', '#ffd27a', '#c3a6ff', '#8fdde3', '#ffc2d6', '#d7a48f', '#f4f1ea', '#b9c0c7', '#dcee8c', '#8aa0c8'] },
];
