// Its own types bring those of Node.js along.
declare module 'papaparse' {
  const papa: {
    parse(
      text: string,
      options: { delimiter: string; newline: string; quoteChar?: string },
    ): {
      readonly data: readonly (readonly string[])[];
      /**
       * Malformed text is reported here instead of thrown.
       */
      readonly errors: readonly { readonly code: string }[];
    };
    /**
     * Fields that match `escapeFormulae` get a leading apostrophe, so that spreadsheets take them
     * as text.
     */
    unparse(
      rows: readonly (readonly (string | number)[])[],
      options: { delimiter: string; newline: string; escapeFormulae: RegExp },
    ): string;
  };
  export default papa;
}
