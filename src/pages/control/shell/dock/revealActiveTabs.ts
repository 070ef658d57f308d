/** A hidden dock forgets how far its tabs were scrolled: the names of the last ones would be cut. */
export function revealActiveTabs(): void {
  for (const tab of document.querySelectorAll('.qor-dock .dv-active-tab'))
    tab.scrollIntoView({ block: 'nearest', inline: 'nearest' });
}
