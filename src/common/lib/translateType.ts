/** A number is written as the language does, and so is a size: "1.5 MB", in German "1,5 MB". */
export type TextVars = Readonly<Record<string, string | number | { readonly bytes: number }>>;

interface Translator {
  translate(key: string, params?: TextVars): string;
}

/**
 * The text of a key in one language, with each `{name}` replaced by the parameter of that name. A method's type: functions
 * that know no sizes count as one, too.
 */
export type Translate = Translator['translate'];
