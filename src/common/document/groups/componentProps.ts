/*
 * Decides by the kind of a component property whether a value fits it: texts and image sources by
 * length, toggles by type, colours by carrying a token, raw text or a binding.
 */
import { findDataPoint } from '../../domain/data/find.ts';
import { isRecord } from '../../lib/isRecord.ts';
import { componentLimits as limits } from '../format/limits.ts';
import { isBoolean, isText } from '../validate/checks.ts';

/** Whether a property of that kind can have the value. An unknown kind takes whatever some kind takes. */
export function componentPropValueValid(kind: unknown, value: unknown): boolean {
  switch (kind) {
    case 'text':
      return isText(value) && value.length <= limits.text;
    case 'toggle':
      return isBoolean(value);
    case 'image':
      return isText(value) && value.length <= limits.imageSource;
    case 'color':
      return isRecord(value) && (isText(value.token) || isText(value.raw) || isRecord(value.bind));
    case 'dataField':
      // Two texts aren't enough: together they must name a data point that findDataPoint knows.
      return (
        isRecord(value) &&
        isText(value.scope) &&
        isText(value.field) &&
        findDataPoint(value.scope, value.field) !== undefined
      );
    // validateComponentLink gets here with an undefined kind when the group's spec lists no
    // properties.
    default:
      return isText(value) || isBoolean(value) || isRecord(value);
  }
}
