// Nobody of them exists.

/** For cars that fill up the field. */
export const samplePeople = [
  'Milo Varnholt',
  'Petra Quillane',
  'Tobin Osterby',
  'Ingrid Trevano',
  'Rafael Halmarek',
  'Nadia Dorvell',
  'Oskar Estrevan',
  'Leona Pellwick',
  'Callum Jorvand',
  'Yukio Mirkovan',
] as const;

/** As long as names get on air. */
export const longNames = [
  { driverName: 'Maximiliano-Andrés Villaverde-Ostrano', team: 'Villaverde-Ostrano Racing Engineering' },
  { driverName: 'Charlotte-Émilie Beaumarchant-Dorvale', team: 'Beaumarchant-Dorvale Motorsport Team' },
  { driverName: 'Bartholomew Winterbourne-Ashgrove III', team: 'Winterbourne-Ashgrove Racing Collective' },
  { driverName: 'Wilhelmina Rosalind Hartwigsen-Moor', team: 'Hartwigsen-Moor Endurance Racing' },
] as const;
