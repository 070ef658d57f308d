/** Drawing programs write a rule for each look; more than that nobody has drawn. */
const MAX_RULES = 1000;

/**
 * Writes what the drawing's style sheets say into the styles of its elements, where they count less than what these say
 * themselves. False when something of a sheet can't be read so.
 */
export function inlineStyles(root: Element): boolean {
  const text = [...root.querySelectorAll('style')].map(({ textContent }) => textContent).join('\n');
  if (text.trim() === '') return true;
  const sheet = new CSSStyleSheet();
  sheet.replaceSync(text);
  const rules = [...sheet.cssRules].filter((rule) => rule instanceof CSSStyleRule);
  if (rules.length > MAX_RULES) return false;
  // A class counts more than the name of an element, and a name of its own more than that.
  const weight = ({ selectorText }: CSSStyleRule) =>
    /#/.test(selectorText) ? 2 : /\./.test(selectorText) ? 1 : 0;
  const said = new Map<Element, string>();
  for (const { selectorText, style } of rules.sort((a, b) => weight(a) - weight(b)))
    for (const element of root.ownerDocument.querySelectorAll(selectorText))
      said.set(element, `${said.get(element) ?? ''}${style.cssText}`);
  for (const [element, looks] of said)
    element.setAttribute('style', `${looks}${element.getAttribute('style') ?? ''}`);
  return rules.length === sheet.cssRules.length;
}
