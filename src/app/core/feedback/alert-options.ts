import type { ActionContext } from '../events/action-context';

export interface AlertButton {
  text: string;
  role?: 'cancel';
  handler?: () => unknown;
}

export interface AlertOptions {
  type: 'success' | 'warning' | 'error' | 'notification' | 'no-internet';
  /** Left out, there is no heading. Given but undefined, the type has its own. */
  header?: string | undefined;
  message: string;
  /**
   * A password to read out, or what it is made of, with a button that copies it. Neither another page nor a click
   * beside it takes it away.
   */
  secret?: { label: string; shown: string; password: string };
  buttons?: AlertButton[];
  /** True for a success unless given. */
  hasConfetti?: boolean;
  /** The one button's text when there are no `buttons`: "OK" unless given. */
  buttonText?: string;
  /** Concerns the person, not their page: it stays, and its answer counts, wherever they go. */
  isForAnyPage?: boolean;
  /** What it is the end of. Whoever has left that page reads in the heading what this was about. */
  context?: ActionContext | undefined;
}
