/** The text of a key in one language, with each `{name}` replaced by the parameter of that name. */
export type Translate = (key: string, params?: Record<string, string | number>) => string;
