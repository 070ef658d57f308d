/** Overlays in any look, for the tool that goes through all combinations. */
export const loadCombinationsPage = () =>
  import('../editor/checks/combinations/CombinationsPage.tsx').then((m) => m.CombinationsPage);
