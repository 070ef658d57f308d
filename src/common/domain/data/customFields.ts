// Fields of the operator's own tables, as bindings name them: "custom.<type>.<table id>.<field id>".
import type { DataPoint, DataScope, ValueType } from './types.ts';

export const customFieldTypes = ['text', 'number', 'boolean', 'color', 'image'] as const;
export type CustomFieldType = (typeof customFieldTypes)[number];

export interface CustomFieldKey {
  type: CustomFieldType;
  collectionId: string;
  fieldId: string;
}

const valueTypes: Record<CustomFieldType, ValueType> = {
  text: 'string',
  number: 'number',
  boolean: 'boolean',
  color: 'string',
  image: 'string',
};

const keyForm = /^custom\.(text|number|boolean|color|image)\.(cd-[\w-]{1,60})\.(cd-[\w-]{1,60})$/;
const idForm = /^cd-[\w-]{1,60}$/;

/** Whether the text can name a table or a field. */
export function isCustomDataId(id: unknown): id is string {
  return typeof id === 'string' && idForm.test(id);
}

export function customFieldKey({ type, collectionId, fieldId }: CustomFieldKey): `custom.${string}` {
  return `custom.${type}.${collectionId}.${fieldId}`;
}

export function parseCustomFieldKey(text: string): CustomFieldKey | undefined {
  const [, type, collectionId, fieldId] = keyForm.exec(text) ?? [];
  if (!type || !collectionId || !fieldId) return undefined;
  return { type: type as CustomFieldType, collectionId, fieldId };
}

/** A table of the broadcast is read with the scope "session", one of drivers or teams with "car". */
export function customFieldDataPoint(scope: DataScope, key: string): DataPoint | undefined {
  if (scope !== 'session' && scope !== 'car') return undefined;
  const type = parseCustomFieldKey(key)?.type;
  if (!type) return undefined;
  return {
    key,
    labelKey: 'dataPoint.custom',
    scope,
    valueType: valueTypes[type],
    // Viewers read "Yes", in the language of the show.
    defaultFormatter: type === 'boolean' ? 'boolean' : 'plain',
    nullable: true,
    topic: 'customData',
    extraTopics: ['calculatedData'],
    group: scope === 'car' ? 'driver' : 'race',
    ...(type === 'color' && { colorValued: true }),
    ...(type === 'image' && { imageValued: true }),
  };
}
