export const customDataLimits = {
  collections: 16,
  /** Of one collection. */
  fields: 32,
  rows: 2000,
  /** Characters of a text cell, and of a name. */
  textLength: 512,
  nameLength: 80,
  /** Of a data set or its file, as UTF-8 JSON. */
  storeBytes: 8 * 1024 * 1024,
  /** Of a table that is taken in: a CSV file or the answer of a feed. */
  csvBytes: 2 * 1024 * 1024,
} as const;
