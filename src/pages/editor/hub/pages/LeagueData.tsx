/*
 * Draws the MyData tables under the page's own heading and locks them when useDataReadOnly says
 * so; which league the tables belong to is not settled here.
 */
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { MyData } from '../../tables/MyData.tsx';
import { useDataReadOnly } from '../../tables/useDataReadOnly.ts';

/** The operator's own tables, as a page of the home. */
export function LeagueData() {
  const t = useTranslate();
  return (
    <MyData
      readOnly={useDataReadOnly()}
      heading={
        <div>
          <h1 tabIndex={-1} data-hub-heading>
            {t('control.studio.nav.data')}
          </h1>
          <p>{t('control.studio.data.sub')}</p>
        </div>
      }
    />
  );
}
