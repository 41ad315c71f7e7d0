/** Version of the application. After it has changed, the "What's New" page opens once. */
export const AppVersion = '12.230823.1';
