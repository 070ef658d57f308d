/*
 * Joins the look's check report, kept in a store outside this component, with a host that leads
 * from a finding to its place in the editor. `PartRuler` is mounted beside the key and gets the
 * same look.
 */
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { lookReport } from '../../checks/look/lookReport.ts';
import { PartRuler } from '../../checks/look/PartRuler.tsx';
import { useLookHost } from '../../checks/look/useLookHost.ts';
import { CheckKey } from '../../checks/sheet/CheckSheet.tsx';
import { useLook, useLookEditor } from '../../look/lookEditor.ts';
import { useStore } from '../../state/store.ts';
import { showFinding } from './showFinding.ts';

/** The checks of the open look, which the key beside it runs before it publishes. */
export function LookCheckKey() {
  const t = useTranslate();
  const editor = useLookEditor();
  const look = useLook((now) => now);
  const report = useStore(lookReport, (now) => now);
  // Nothing here waits for `showFinding`, hence the `void`.
  const host = useLookHost((place) => void showFinding(place, editor, t));
  return (
    <>
      <CheckKey report={report} host={host} />
      <PartRuler look={look} />
    </>
  );
}
