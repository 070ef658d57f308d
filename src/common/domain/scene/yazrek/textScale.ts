/*
 * One text size factor, 1 unless set, from 0.8 to 2.2.
 */
import { decimal } from '../section.ts';

export const textScale = decimal(1, 0.8, 2.2);
