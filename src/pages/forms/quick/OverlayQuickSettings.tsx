import { useState } from 'react';
import { graphicIdOfKey } from '#common/domain/overlays/lookup.ts';
import { lazyPage } from '../../core/page/lazyPage.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Disclosure } from '../../core/ui/Disclosure.tsx';
import { CameraRuleRows } from '../kit/CameraRuleRows.tsx';
import { FormRows, RowsAboveContext } from '../kit/FormRows.tsx';
import { LayoutBoxEditor } from '../kit/LayoutBoxEditor.tsx';
import type { OverlayFormProps } from '../kit/rows.ts';
import { graphicControls, overlayFormOf } from './overlayForms.ts';
import { quickSettingsOf } from './quickSettingsTable.ts';
import './quickSettingsTexts.ts';
import './quickSettings.css';

interface Props {
  overlayKey: string;
  /** The full settings stand open below the quick ones. */
  openAll?: boolean;
  /** They begin unfolded: something in them is missing. */
  startsOpen?: boolean;
  /** Among the tools of a design, which have little room. */
  inStudio?: boolean;
}

/** What an operator changes of an overlay during a show, and behind it everything else. */
export function OverlayQuickSettings({
  overlayKey,
  openAll = false,
  startsOpen = false,
  inStudio = false,
}: Props) {
  const t = useTranslate();
  // Without quick settings there would be nothing to see.
  const [isOpen, setOpen] = useState(startsOpen || quickSettingsOf(overlayKey).length === 0);
  if (graphicIdOfKey(overlayKey) !== null) {
    return (
      <div className="quick-settings">
        <Form load={graphicControls} overlayKey={overlayKey} />
        {!inStudio && <LayoutBoxEditor overlayKey={overlayKey} />}
      </div>
    );
  }
  const rows = quickSettingsOf(overlayKey);
  const load = overlayFormOf(overlayKey);
  const all = (
    <div className="form-columns">
      {load && (
        <RowsAboveContext value={rows}>
          <Form load={load} overlayKey={overlayKey} />
        </RowsAboveContext>
      )}
      {!inStudio && (
        <>
          <LayoutBoxEditor overlayKey={overlayKey} />
          <CameraRuleRows overlayKey={overlayKey} />
        </>
      )}
    </div>
  );
  const hasMore = load !== null || !inStudio;
  return (
    <div className="quick-settings">
      {rows.length > 0 && <FormRows overlayKey={overlayKey} rows={rows} />}
      {openAll && all}
      {!openAll && hasMore && (
        <Disclosure
          title={t(inStudio ? 'control.ob.moreRaceDay' : 'control.ob.allSettings')}
          open={isOpen}
          onToggle={setOpen}
        >
          {all}
        </Disclosure>
      )}
    </div>
  );
}

function Form({
  load,
  overlayKey,
}: OverlayFormProps & { load: Parameters<typeof lazyPage<OverlayFormProps>>[0] }) {
  const Content = lazyPage(load);
  return <Content overlayKey={overlayKey} />;
}
