/** What "Check" says, for the tool that compares it with what is drawn. */
export const loadCheckPage = () => import('../editor/checks/CheckPage.tsx').then((m) => m.CheckPage);
