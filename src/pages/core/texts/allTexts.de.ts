const files = import.meta.glob<Readonly<Record<string, string>>>('../../**/texts.de.json', {
  eager: true,
  import: 'default',
});

/** All texts of the pages, by key. */
const allTexts: Readonly<Record<string, string>> = Object.assign({}, ...Object.values(files));
export default allTexts;
