// `npm run bench`: every file in bench/ that begins with a small letter exports `run()`, which gives its
// figures with their limits. `npm run bench -- home` runs one of them.
import { readdirSync } from 'node:fs'
import { join } from 'node:path'
import { pathToFileURL } from 'node:url'
import { bin, build, install, root, run } from './prepare.mjs'

const [inner, ...chosen] = process.argv.slice(2)
if (inner !== '--inner') {
  await install()
  await build()
  // The measurements are TypeScript: a second process runs them.
  const names = [inner, ...chosen].filter(Boolean)
  await run(bin('tsx'), ['scripts/bench.mjs', '--inner', ...names]).catch(() => process.exit(1))
} else {
  let over = false
  for (const file of readdirSync(join(root, 'bench')).sort()) {
    if (!/^[a-z].*\.ts$/.test(file) || (chosen.length > 0 && !chosen.some((name) => file.startsWith(name))))
      continue
    const measure = await import(pathToFileURL(join(root, 'bench', file)).href)
    for (const { name, value, unit, limit } of await measure.run()) {
      const good = value <= limit
      over ||= !good
      console.log(`${good ? '✓' : '✗'} ${name}: ${Number(value.toFixed(2))} ${unit} (at most ${limit})`)
    }
  }
  process.exit(over ? 1 : 0)
}
