/**
 * Default font of the chat widget. tokens.scss assigns the application's font file to this name.
 */
export const FONT = 'proxima-nova, sans-serif';

const BORDER = '1px solid var(--edge)';
/**
 * Styles of the chat widget for both color schemes. They use the page's CSS variables, because the
 * page may be in light mode while the operating system is in dark mode.
 */
const common = {
  backgroundColor: 'transparent',
  primaryFont: FONT,
  hideUploadButton: true,
  botAvatarImage: 'assets/images/BrambleAvatar.png',
  botAvatarInitials: 'QL',
  accent: 'var(--primary)',
  subtle: 'var(--ink-soft)',
  timestampColor: 'var(--ink-soft)',
  sendBoxBackground: 'transparent',
  sendBoxTextColor: 'var(--ink)',
  sendBoxPlaceholderColor: 'var(--ink-soft)',
  sendBoxButtonColor: 'var(--primary)',
  sendBoxHeight: 48,
  sendBoxBorderTop: BORDER,
  sendBoxBorderRight: BORDER,
  sendBoxBorderBottom: BORDER,
  sendBoxBorderLeft: BORDER,
  bubbleBorderRadius: 10,
  bubbleFromUserBorderRadius: 10,
  suggestedActionBorderRadius: 10,
  suggestedActionBackgroundColor: 'transparent',
  suggestedActionTextColor: 'var(--primary)',
  suggestedActionBorderColor: 'var(--primary)',
  suggestedActionLayout: 'flow',
};

export const lightStyleSet = {
  ...common,
  bubbleBackground: 'var(--surface)',
  bubbleTextColor: 'var(--ink)',
  bubbleBorderColor: 'var(--line)',
  bubbleFromUserBackground: 'var(--fill)',
  bubbleFromUserTextColor: 'var(--ink)',
};

export const darkStyleSet = {
  ...common,
  bubbleBackground: 'transparent',
  bubbleTextColor: 'var(--ink)',
  bubbleBorderColor: 'var(--edge)',
  bubbleFromUserBackground: 'transparent',
  bubbleFromUserTextColor: 'var(--ink)',
  bubbleFromUserBorderColor: 'var(--primary)',
  suggestedActionBackgroundColor: 'var(--primary)',
  suggestedActionTextColor: 'var(--on-color)',
};
