/*
 * Hands the shared style edit of the selection to the controls for the angle.
 */
import { AngleControls } from '../../style/AngleControls.tsx';
import { useStyleEdit } from '../../style/styleEdit.ts';

export const AnglePanel = () => <AngleControls edit={useStyleEdit()} />;
