// Tables of the operator's own data, as they are stored and sent.

export type CustomDataScope = 'broadcast' | 'driver' | 'team' | 'class';
export type CustomFieldType = 'text' | 'number' | 'boolean' | 'color' | 'image';
export type CustomDataUnit = 'scalar' | 'count' | 'seconds' | 'kph' | 'celsius' | 'fraction';
export type CustomCellValue = string | number | boolean | null;

export interface CustomDataField {
  id: string;
  name: string;
  type: CustomFieldType;
  defaultValue?: CustomCellValue;
  unit?: CustomDataUnit;
  /** A calculated field has an expression and no cells. */
  calculation?: unknown;
}

export interface CustomDataCollection {
  id: string;
  name: string;
  scope: CustomDataScope;
  fields: CustomDataField[];
  /** Row key → field id → cell. */
  rows: Record<string, Record<string, CustomCellValue>>;
}

export interface LiveCustomData {
  revision: number;
  collections: CustomDataCollection[];
}

export interface CalculatedValue {
  value: CustomCellValue;
  error?: string;
}

export interface CalculatedSnapshot {
  definitionRevision: number;
  /** Collection id → row key → field id. */
  values: Record<string, Record<string, Record<string, CalculatedValue>>>;
  truncated?: boolean;
}
