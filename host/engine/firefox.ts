/** For faults of Firefox that no test for a feature finds. */
export const isFirefox = navigator.userAgent.includes('Firefox')
