// Data points: the values that an overlay document can bind to.

export const DATA_SCOPES = [
  'car',
  'session',
  'championship',
  'focusedTelemetry',
  'director',
  'brand',
  'config',
  'trigger',
  'listRow',
  'item',
] as const;
export type DataScope = (typeof DATA_SCOPES)[number];

export const VALUE_TYPES = ['string', 'number', 'timeSec', 'gapSec', 'boolean', 'flag', 'enum'] as const;
export type ValueType = (typeof VALUE_TYPES)[number];
