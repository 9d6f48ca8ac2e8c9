import type { Plugin } from 'vite'

/** What the first page that is seen needs: of it a browser should read only what is called. */
const START = /^js\/(?:index|login|phoneLogin|otherApps|main|shared)-/

/**
 * The other pages are fetched before anybody opens them. Their functions are read then too, while nobody waits: a
 * browser puts that off until each is called, which makes the first opening of a page slower than the next.
 */
export const readAtOnce = (): Plugin => ({
  name: 'read-at-once',
  apply: 'build',
  generateBundle: {
    // The mark counts in the first line only.
    order: 'post',
    handler(_, files) {
      for (const file of Object.values(files)) {
        if (file.type !== 'chunk' || START.test(file.fileName)) continue
        file.code = `//# allFunctionsCalledOnLoad\n${file.code}`
      }
    },
  },
})
