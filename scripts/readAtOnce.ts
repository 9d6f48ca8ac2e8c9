import type { Plugin } from 'vite'

/** The code of the first pages. Of it a browser should read only the functions that are called. */
const START = /^js\/(?:index|login|phoneLogin|otherApps|main|begin|shared)-/

/**
 * Makes the browser read all functions of the other pages as soon as their code is fetched, while nobody waits.
 * Otherwise it reads a function at its first call, which makes the first opening of a page slower than the next.
 */
export const readAtOnce = (): Plugin => ({
  name: 'read-at-once',
  apply: 'build',
  generateBundle: {
    // The mark counts only in the first line of a file, so it is written last.
    order: 'post',
    handler(_, files) {
      for (const file of Object.values(files)) {
        if (file.type !== 'chunk' || START.test(file.fileName)) continue
        file.code = `//# allFunctionsCalledOnLoad\n${file.code}`
        // In the file's source map a ";" ends each line.
        const map = files[`${file.fileName}.map`]
        if (map?.type === 'asset') map.source = String(map.source).replace('"mappings":"', '$&;')
      }
    },
  },
})
