/** A picture of the word, which may hold no markup. */
export function sampleLogoBadge(text: string): string {
  const svg = [
    '<svg xmlns="http://www.w3.org/2000/svg" width="160" height="60" viewBox="0 0 160 60">',
    '<rect x="1" y="1" width="158" height="58" rx="10" fill="#2a2f38" stroke="#8a93a3" stroke-width="2"/>',
    '<text x="80" y="38" text-anchor="middle" font-family="sans-serif" font-size="18" font-weight="700" fill="#e8ecf2">',
    `${text}</text></svg>`,
  ];
  // Encoding also escapes the # of the colours, which would otherwise start the fragment of the
  // URL and cut the picture off.
  return `data:image/svg+xml;charset=utf-8,${encodeURIComponent(svg.join(''))}`;
}
