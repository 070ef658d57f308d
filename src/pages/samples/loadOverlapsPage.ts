/** Overlays in their frames, for the tool that looks for those which lie over each other. */
export const loadOverlapsPage = () =>
  import('../editor/checks/overlaps/OverlapsPage.tsx').then((m) => m.OverlapsPage);
