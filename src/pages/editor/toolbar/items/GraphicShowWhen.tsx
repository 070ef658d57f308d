import { GraphicPopups } from '../../popups/GraphicPopups.tsx';
import { GraphicShowWhenPanel } from '../../rules/GraphicShowWhenPanel.tsx';

/** When the whole graphic is on screen, with the popups that can bring it. */
export const GraphicShowWhen = () => (
  <GraphicShowWhenPanel>
    <GraphicPopups />
  </GraphicShowWhenPanel>
);
