// Surfaces that editors put on an element in one step. Editors load this without the templates.
import { type MaterialId, materialIds, type StyleSpec } from '../document/format/style.ts';
import { colour, type Look, linear, style, texture } from './kit/look.ts';
import type { InFour } from './types.ts';

/**
 * A material as editors get it: the texts ready to show and the look already turned into a style.
 */
export interface MaterialPreset {
  readonly id: MaterialId;
  /**
   * Prefix and id in camel case, as in control.builder.material.carbonFibre.
   */
  readonly labelKey: string;
  /** English, as the description. */
  readonly label: string;
  /**
   * English, German, Spanish, Portuguese, in this order; label is the first of them.
   */
  readonly name: InFour;
  readonly description: string;
  /**
   * Holds only what the material sets. applyMaterial copies it one level deep, so nested values
   * such as the fill are shared with the styles made from it and must not be changed in place.
   */
  readonly style: StyleSpec;
}

/**
 * A material as it is written below, with the look in the shorthand of the kit.
 */
interface Material {
  readonly name: InFour;
  readonly description: string;
  /** Its colours are values: they must win over whatever colours the element has had. */
  readonly look: Look;
}

/**
 * The Record type demands an entry for each MaterialId and refuses others, so a new id needs its
 * entry here. The order of entries has no effect, as the presets follow materialIds. A field left
 * out of a look is left alone on the element: matte after chrome changes fill and radius (4 to 8),
 * but the outline that chrome gave the text stays.
 */
const materials: Readonly<Record<MaterialId, Material>> = {
  'carbon-fibre': {
    name: ['Carbon Fibre', 'Kohlefaser', 'Fibra de carbono', 'Fibra de carbono'],
    description:
      'Woven carbon texture (built-in seamless tile) with a soft inner bevel. The motorsport default surface.',
    look: { fill: texture('carbonFibre'), insets: [[0, 1, 2, 'rgba(255,255,255,0.06)']], radius: 8 },
  },
  'brushed-metal': {
    name: ['Brushed Metal', 'Gebürstetes Metall', 'Metal cepillado', 'Metal escovado'],
    description:
      'Fine vertical brushed-aluminium striations with a top-down sheen (built-in seamless texture).',
    look: { fill: texture('brushedMetal'), textShadow: [0, 1, 0, 'rgba(255,255,255,0.5)'], radius: 6 },
  },
  chrome: {
    name: ['Chrome', 'Chrom', 'Cromo', 'Cromado'],
    description:
      'Polished mirror gradient (silver → white → steel). Pair with outlined numbers for a timing-tower chrome.',
    look: {
      fill: linear(180, '#e9edf0', [0.45, '#b7bec4'], [0.5, '#7c858c'], [0.55, '#aeb6bc'], '#e9edf0'),
      textStroke: [1, '#2a2f34'],
      radius: 4,
    },
  },
  'glass-frosted': {
    name: ['Frosted Glass', 'Milchglas', 'Vidrio esmerilado', 'Vidro fosco'],
    description:
      'Semi-transparent panel that frosts the program video behind it (backdrop blur). Modern streamer lower-third.',
    look: {
      fill: 'rgba(18,22,28,0.42)',
      backdropBlur: 12,
      shadows: [[0, 8, 24, 'rgba(0,0,0,0.35)', -6]],
      border: colour('line'),
      borderWidth: 1,
      radius: 14,
    },
  },
  matte: {
    name: ['Matte Panel', 'Matte Fläche', 'Panel mate', 'Painel fosco'],
    description: 'Flat, shadow-free panel using the theme panel colour. The calm, legible default.',
    look: { fill: 'panel', radius: 8 },
  },
  gloss: {
    name: ['Gloss', 'Glanz', 'Brillo', 'Brilho'],
    description:
      'Glossy top highlight fading into the panel colour, with a soft drop shadow. Slick and clean.',
    look: {
      fill: linear(180, 'rgba(255,255,255,0.22)', 'panel', 'rgba(0,0,0,0.22)'),
      shadows: [[0, 4, 12, 'rgba(0,0,0,0.4)', -2]],
      radius: 10,
    },
  },
  'metallic-accent': {
    name: ['Metallic Accent', 'Metallischer Akzent', 'Acento metálico', 'Destaque metálico'],
    description:
      'Brushed gradient in the theme ACCENT colour — a position chip / featured-row highlight that restyles with the theme.',
    look: {
      fill: linear(135, 'rgba(255,255,255,0.35)', [0.35, 'accent'], 'accent2'),
      insets: [[0, 1, 0, 'rgba(255,255,255,0.4)']],
      radius: 6,
    },
  },
  graphite: {
    name: ['Graphite', 'Graphit', 'Grafito', 'Grafite'],
    description:
      'Dark gunmetal gradient with a subtle top highlight — a calm position chip / panel that lets class colours and tyres pop (pair with light numbers).',
    look: {
      fill: linear(180, '#3a4149', '#23272e', '#15181d'),
      insets: [[0, 1, 0, 'rgba(255,255,255,0.14)']],
      radius: 4,
    },
  },
  'heavy-broadcast': {
    name: ['Heavy Broadcast', 'Kräftige TV-Tafel', 'TV contundente', 'TV encorpado'],
    description:
      'Solid dark card with a strong drop shadow and rounded corners. The dense TV-timing surface.',
    look: {
      fill: 'panel',
      shadows: [[0, 10, 28, 'rgba(0,0,0,0.55)', -4]],
      insets: [[0, 1, 0, 'rgba(255,255,255,0.08)']],
      radius: 12,
    },
  },
  'neon-glow': {
    name: ['Neon Glow', 'Neonlicht', 'Luz de neón', 'Luz neon'],
    description: 'Near-black fill with an accent-colour glow (layered box + text shadow). Esports energy.',
    look: {
      fill: 'rgba(8,10,14,0.9)',
      shadows: [
        [0, 0, 8, 'accent'],
        [0, 0, 18, 'accent', 2],
      ],
      textShadow: [0, 0, 10, 'accent'],
      border: colour('accent'),
      borderWidth: 1,
      radius: 8,
    },
  },
  'sponsor-paper': {
    name: ['Paper / Sponsor', 'Papier / Sponsor', 'Papel / Patrocinador', 'Papel / Patrocinador'],
    description:
      'Warm paper-cream card with dark text and a subtle shadow. For sponsor straps and results panels.',
    look: { fill: '#f4f1e8', ink: colour('panel'), shadows: [[0, 2, 6, 'rgba(0,0,0,0.25)']], radius: 4 },
  },
};

/** In the order of editors. */
export const materialPresets: readonly MaterialPreset[] = materialIds.map((id) => {
  const { name, description, look } = materials[id];
  // Takes out each hyphen and raises the letter after it: heavy-broadcast becomes heavyBroadcast,
  // chrome stays as it is.
  const word = id.replace(/-(\w)/g, (_, letter: string) => letter.toUpperCase());
  const labelKey = `control.builder.material.${word}`;
  // style runs once for each material, when the module loads; later calls reuse the result.
  return { id, labelKey, label: name[0], name, description, style: style(look) };
});

/**
 * Keyed by string, not MaterialId, so that an id from a stored document can be looked up without a
 * cast.
 */
const byId = new Map<string, MaterialPreset>(materialPresets.map((preset) => [preset.id, preset]));

/**
 * Gives undefined for an id that no material has; callers must handle that.
 */
export function materialPreset(id: string): MaterialPreset | undefined {
  return byId.get(id);
}

/** The material sets only the fields that it is about; all others keep what an earlier one has left there. */
export function applyMaterial(old: StyleSpec, id: string): StyleSpec {
  const preset = materialPreset(id);
  // Later spreads win, so the order matters: old values first, the material over them, its id
  // last. A key that is present but undefined would also win and wipe the old value, so a preset's
  // style must leave unset fields out. An unknown id returns a copy with the former materialId
  // still in it. Either way the result is a new object and old stays unchanged.
  return preset ? { ...old, ...preset.style, materialId: preset.id } : { ...old };
}
