// `npm run bench` runs `run()` of every file in bench/, which gives figures with their limits.
// `npm run bench -- home` runs only the files whose name begins with "home".
import { readdirSync } from 'node:fs'
import { join } from 'node:path'
import { pathToFileURL } from 'node:url'
import { bin, build, install, root, run } from './prepare.mjs'

const TRIES = 3

const [inner, ...chosen] = process.argv.slice(2)
if (inner !== '--inner') {
  await install()
  await build()
  // The measurements are TypeScript: a second process runs them.
  const names = [inner, ...chosen].filter(Boolean)
  await run(bin('tsx'), ['scripts/bench.mjs', '--inner', ...names]).catch(() => process.exit(1))
} else {
  const isOver = ({ value, limit }) => value > limit
  const files = readdirSync(join(root, 'bench')).filter((name) => name.endsWith('.ts'))
  let over = false
  let leastShare = 1
  for (const file of files.sort()) {
    if (chosen.length > 0 && !chosen.some((name) => file.startsWith(name))) continue
    const measure = await import(pathToFileURL(join(root, 'bench', file)).href)
    let figures = await measure.run()
    // Other programs can make the app look slower than it is, never faster: a figure above its limit is measured again.
    for (let tries = 1; tries < TRIES && figures.some(isOver); tries++) {
      leastShare = Math.min(leastShare, processorShare())
      const again = await measure.run()
      figures = figures.map((figure, i) => (again[i].value < figure.value ? again[i] : figure))
    }
    for (const figure of figures) {
      const { name, value, unit, limit } = figure
      over ||= isOver(figure)
      console.log(
        `${isOver(figure) ? '✗' : '✓'} ${name}: ${Number(value.toFixed(2))} ${unit} (at most ${limit})`,
      )
    }
  }
  if (over && leastShare < 0.9) {
    const percent = Math.round(leastShare * 100)
    console.log(
      `Other programs are busy: a program gets ${percent} % of a processor. Try again without them.`,
    )
  }
  process.exit(over ? 1 : 0)
}

/** Gives what share of the time a program that has something to do gets a processor, from 0 to 1. */
function processorShare() {
  const begun = performance.now()
  const before = process.cpuUsage().user
  while (performance.now() - begun < 300);
  return (process.cpuUsage().user - before) / 1000 / (performance.now() - begun)
}
