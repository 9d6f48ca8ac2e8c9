/** Whether this is Safari, or another browser of an iPhone: all of them draw pages with WebKit. */
export const isWebKit = (): boolean => globalThis.navigator?.vendor?.startsWith('Apple') === true
