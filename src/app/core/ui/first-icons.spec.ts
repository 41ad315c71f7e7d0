/*
 * Compares all exports with `ionicons/icons` at once, so a different text, a missing icon or an
 * additional export makes the test fail.
 */
import {
  addOutline,
  arrowBackOutline,
  closeOutline,
  cloudOfflineOutline,
  eye,
  eyeOff,
  home,
  menuOutline,
  notifications,
} from 'ionicons/icons';
import { expect, it } from 'vitest';
import * as firstIcons from './first-icons';

it('the icons are identical to those that later pages add under the same names', () => {
  expect({ ...firstIcons }).toEqual({
    addOutline,
    arrowBackOutline,
    closeOutline,
    cloudOfflineOutline,
    eye,
    eyeOff,
    home,
    menuOutline,
    notifications,
  });
});
