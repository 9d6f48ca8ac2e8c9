import { vi } from 'vitest'

/** Gives every element a size, without which lists of conversations and messages draw no rows. */
export function stubSizes(): void {
  Object.defineProperty(HTMLElement.prototype, 'offsetParent', {
    get: () => document.body,
    configurable: true,
  })
  class SizeTeller {
    constructor(readonly tell: (entries: object[]) => void) {}
    observe = (target: Element) =>
      void setTimeout(() => this.tell([{ target, contentRect: { width: 390, height: 200 } }]))
    unobserve() {}
    disconnect() {}
  }
  vi.stubGlobal('ResizeObserver', SizeTeller)
}
