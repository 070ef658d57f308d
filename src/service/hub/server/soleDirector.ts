// Control windows of several browsers run an automatic director each. Only one of them has the camera.

/** About as long as a shot: a window that is closed is followed soon. */
const LEASE_MS = 15_000;

/** Whether the window with that name may cut now. Each of its cuts keeps the camera for it. */
export function createSoleDirector(now: () => number = Date.now): (window: string) => boolean {
  let holder = '';
  let until = 0;
  return (window) => {
    if (window !== holder && now() < until) return false;
    holder = window;
    until = now() + LEASE_MS;
    return true;
  };
}
