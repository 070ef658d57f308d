import { lazyPage } from '../../../core/page/lazyPage.ts';
import { towerTakeovers } from './takeoverTable.ts';

/** The layers that may cover the rows of this look. */
export function TowerTakeovers({ looks }: { looks: readonly string[] }) {
  return towerTakeovers
    .filter((takeover) => !takeover.looks || takeover.looks.some((look) => looks.includes(look)))
    .map(({ load }, index) => {
      const Takeover = lazyPage(load);
      return <Takeover key={index} />;
    });
}
