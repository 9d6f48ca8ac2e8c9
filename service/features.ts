import { readdir } from 'node:fs/promises'
import { Feature } from './feature'

/** Loads the feature of every folder in features/: `features/gifts/gifts.ts` exports `gifts`. */
export async function loadFeatures(): Promise<Feature[]> {
  const folder = new URL('./features/', import.meta.url)
  const entries = await readdir(folder, { withFileTypes: true })
  const names = entries.filter((entry) => entry.isDirectory()).map(({ name }) => name)
  return Promise.all(
    names.sort().map(async (name) => {
      const exports = (await import(new URL(`${name}/${name}.ts`, folder).href)) as Record<string, unknown>
      const found = exports[name]
      if (!(found instanceof Feature)) {
        throw new Error(`features/${name}/${name}.ts has to export ${name} = feature({ … })`)
      }
      return found
    }),
  )
}
