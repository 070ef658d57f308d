/** Most shows have none of them on the driver's card. */
export const loadLeagueFigures = () => import('./LeagueFigures.tsx').then((m) => m.LeagueFigures);
