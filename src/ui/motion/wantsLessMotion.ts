/**
 * Whether the user has asked the phone for less motion. Style sheets need not ask: base.css ends their
 * animations at once.
 */
export const wantsLessMotion = (): boolean => matchMedia('(prefers-reduced-motion: reduce)').matches
