// Tables of the operator's own data, as they are stored and sent.
import type { CalcUnit } from '../../domain/calcLimits.ts';
import type { CustomFieldType } from '../../domain/data/customFields.ts';

export const customDataScopes = ['broadcast', 'driver', 'team', 'class'] as const;
export type CustomDataScope = (typeof customDataScopes)[number];
export type CustomCellValue = string | number | boolean | null;

export interface CustomDataField {
  id: string;
  name: string;
  type: CustomFieldType;
  defaultValue?: CustomCellValue;
  /** Of a number; none counts as "scalar". */
  unit?: CalcUnit;
  /** A calculated field has an expression and no cells. */
  calculation?: unknown;
}

/** One field of one table. */
export interface FieldRef {
  readonly collectionId: string;
  readonly fieldId: string;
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
