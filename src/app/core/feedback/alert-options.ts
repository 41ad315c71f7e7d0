import type { ActionContext } from '../events/action-context';

export interface AlertButton {
  text: string;
  role?: 'cancel';
  handler?: () => unknown;
}

export interface AlertOptions {
  type: 'success' | 'warning' | 'error' | 'notification' | 'no-internet';
  /**
   * Without this property, the dialog has no heading. If the property is present but `undefined`,
   * the dialog has the default heading of its type.
   */
  header?: string | undefined;
  message: string;
  /**
   * Password that the user reads out or copies. `shown` is the text on the screen: the password, or
   * a hint that describes it. The dialog stays open until the user presses its button.
   */
  secret?: { label: string; shown: string; password: string };
  buttons?: AlertButton[];
  /** Whether a success message shows confetti. The default is true. */
  hasConfetti?: boolean;
  /** Label of the only button if `buttons` is omitted. The default is "OK". */
  buttonText?: string;
  /**
   * Keeps the dialog open when the user opens another page. The button that the user presses there
   * still counts. For messages that aren't about the current page.
   */
  isForAnyPage?: boolean;
  /**
   * Closes the message when the user opens another page. Other messages stay open there, so that
   * the user can read them.
   */
  closesWithPage?: boolean;
  /**
   * Action whose outcome the dialog shows. If the user has left the page of the action, the heading
   * shows its subject.
   */
  context?: ActionContext | undefined;
}
