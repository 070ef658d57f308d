import type { DocLanguage } from '../document/format/document.ts';

/** The name of a graphic that nobody has named yet, in the language of the broadcast. */
export const untitledIn: Readonly<Record<DocLanguage, string>> = {
  en: 'Untitled',
  de: 'Unbenannte Grafik',
  es: 'Gráfico sin título',
  'pt-BR': 'Gráfico sem título',
};
