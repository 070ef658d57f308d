import {
  bool,
  counter,
  filledText,
  int,
  orNull,
  positiveId,
  record,
  required,
  section,
  type ValueOf,
} from './section.ts';

const deployment = record({
  /** Wall clock in ms, new for each deployment. */
  since: required(positiveId()),
  /** Null when no session was known. */
  session: orNull(filledText(200)),
});

/** The safety car and green flag that the operator calls by hand. */
export const zebSafetyCar = section({
  deployed: orNull(deployment),
  /** Counts green flags. */
  green: counter(),
  /** The other graphics of the look follow these calls. */
  mirror: bool(true),
  /** Then the banner shrinks to a bug; 0 = it stays. */
  bannerSec: int(8, 0, 60),
  greenHoldSec: int(6, 1, 30),
});
export type ZebSafetyCar = ValueOf<typeof zebSafetyCar>;
export type ZebDeployment = ValueOf<typeof deployment>;

/** The deployment, unless it belongs to another session: while none is known, as after a restart, it stays out. */
export function zebDeploymentFor(section: ZebSafetyCar, session: string | null): ZebDeployment | null {
  const { deployed } = section;
  return deployed && (session === null || deployed.session === session) ? deployed : null;
}

/** Whether a graphic has the look that shows these calls. */
export function isZebLook(
  themeId: string | undefined,
  overlayThemes: Readonly<Record<string, string | undefined>>,
): boolean {
  return themeId === 'zeb' || Object.values(overlayThemes).includes('zeb');
}
