// The surface materials that come with the product, drawn by the browser. Designs name them "builtin:chequer".

export interface Texture {
  backgroundColor: string;
  backgroundImage: string;
  backgroundPosition: string;
  backgroundSize: string;
}

export const builtinTextures: Readonly<Record<'carbonFibre' | 'brushedMetal' | 'chequer', Texture>> = {
  carbonFibre: {
    backgroundColor: '#1b1d1e',
    backgroundImage: layers(
      checker(45, '#26292b'),
      checker(45, '#26292b'),
      checker(-45, '#303436'),
      checker(-45, '#303436'),
    ),
    backgroundPosition: '0 0, 4px 4px, 0 0, 4px 4px',
    backgroundSize: '8px 8px',
  },
  brushedMetal: {
    backgroundColor: '#8f9295',
    backgroundImage: layers(
      'linear-gradient(90deg, rgba(255, 255, 255, 0.14) 1px, transparent 1px 2px, rgba(0, 0, 0, 0.06) 2px 3px, transparent 3px)',
      'linear-gradient(180deg, #c2c5c8, #7f8285)',
    ),
    backgroundPosition: '0 0, 0 0',
    backgroundSize: '4px 100%, 100% 100%',
  },
  chequer: {
    backgroundColor: '#ececec',
    backgroundImage: layers(checker(45, '#121212'), checker(45, '#121212')),
    backgroundPosition: '0 0, 11px 11px',
    backgroundSize: '22px 22px',
  },
};

/** Two of these, half a tile apart, make the squares of a board. */
function checker(angle: number, colour: string): string {
  return `linear-gradient(${angle}deg, ${colour} 25%, transparent 25% 75%, ${colour} 75%)`;
}

function layers(...images: string[]): string {
  return images.join(', ');
}
