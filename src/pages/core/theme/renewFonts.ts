import { onServiceBack } from '../live/pageClient.ts';

/** Browsers never ask again for the file of a font that they couldn't have, unless its rule is a new one. */
export function renewFontsOnReturn(): void {
  onServiceBack(() => {
    const failed = new Set(
      [...document.fonts].flatMap(({ status, family }) => (status === 'error' ? plain(family) : [])),
    );
    if (failed.size === 0) return;
    for (const sheet of document.styleSheets) {
      for (const [index, rule] of [...sheet.cssRules].entries()) {
        if (!(rule instanceof CSSFontFaceRule)) continue;
        if (!failed.has(plain(rule.style.getPropertyValue('font-family')))) continue;
        sheet.deleteRule(index);
        sheet.insertRule(rule.cssText, index);
      }
    }
  });
}

const plain = (family: string) => family.replace(/["']/g, '');
