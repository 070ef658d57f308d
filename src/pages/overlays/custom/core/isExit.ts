/** Whether it moves an element out of the picture. */
export function isExit(animation: Animation): boolean {
  return animation instanceof CSSAnimation && animation.animationName.startsWith('qor-exit');
}
