/** What's New opens once when this changes. */
export const AppVersion = '12.230823.1';
