/** "Race stopped - cars to the pit lane" has a title and what follows it. A dash inside a word parts nothing. */
export function splitAnnouncement(text: string): { title: string; detail: string } {
  const [, title = text, detail = ''] = /^(.*?)\s+[-–—]\s+(.*)$/s.exec(text.trim()) ?? [];
  return { title: title.trim(), detail: detail.trim() };
}
