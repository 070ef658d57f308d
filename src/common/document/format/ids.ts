// The forms of the names by which the parts of a graphic refer to each other.

const elementId = /^[A-Za-z0-9](?:[A-Za-z0-9_-]*[A-Za-z0-9])?$/;
const styleId = /^[a-zA-Z][a-zA-Z0-9_-]{0,63}$/;
const textStyleId = /^[a-z][\w-]{0,31}$/;
const groupId = /^[\w-]{1,80}$/;
const partId = /^[A-Za-z0-9][\w-]{0,79}$/;

export function isElementId(id: unknown): id is string {
  return typeof id === 'string' && id.length <= 120 && elementId.test(id);
}

/** Also the form of trigger ids and of the names of the values that triggers keep. */
export function isStyleId(id: unknown): id is string {
  return typeof id === 'string' && styleId.test(id);
}

/** A text style of the theme. */
export function isTextStyleId(id: unknown): id is string {
  return typeof id === 'string' && textStyleId.test(id);
}

/** A group, a component or one of its revisions. */
export function isGroupId(id: unknown): id is string {
  return typeof id === 'string' && groupId.test(id);
}

/** A quick control, an option, a state, a variant or a step of a sequence. */
export function isPartId(id: unknown): id is string {
  return typeof id === 'string' && partId.test(id);
}
