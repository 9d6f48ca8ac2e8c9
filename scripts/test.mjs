// `npm test`: types, lint, files and exports that nothing uses, unit tests, and the journeys in a real browser. Without
// a browser all others still run. `npm test -- wallet` runs only the unit tests that have the word in their path,
// `npm test -- e2e/chat` one journey.
import { existsSync, readFileSync, rmSync } from 'node:fs'
import { join } from 'node:path'
import { bin, build, buildForElsewhere, install, root, run } from './prepare.mjs'

await install()

const counts = { passed: 0, failed: 0 }
let broken = false
/** Whether the test programs print in colour: they don't see the terminal themselves. */
const colours = process.stdout.hasColors?.()
  ? { FORCE_COLOR: '1' }
  : { NO_COLOR: '1', FORCE_COLOR: undefined }

async function step(name, work) {
  const start = Date.now()
  try {
    await work()
    console.log(`✓ ${name} (${((Date.now() - start) / 1000).toFixed(1)} s)`)
    return true
  } catch (error) {
    broken = true
    console.log(`✗ ${name}\n${error.message}`)
    return false
  }
}

/** Runs test files. With `quiet` it prints only failures. */
const vitest = (name, args, { quiet = false } = {}) =>
  step(name, async () => {
    const file = join(root, 'node_modules', '.cache', `${name}.json`)
    rmSync(file, { force: true })
    const reporters = [`--reporter=${quiet ? 'minimal' : 'default'}`, '--reporter=./scripts/countTests.mjs']
    try {
      await run(bin('vitest'), ['run', ...args, ...reporters], { quiet, env: { COUNTS: file, ...colours } })
    } finally {
      // The file is missing when the tests could not even begin.
      const counted = existsSync(file) ? JSON.parse(readFileSync(file, 'utf8')) : { passed: 0, failed: 1 }
      counts.passed += counted.passed
      counts.failed += counted.failed
    }
  })

/** Makes the builds, and finds a browser that can open them. */
async function prepareJourneys(builds = [build]) {
  const { findBrowser } = await import('./browser.mjs')
  const buildAll = async () => {
    for (const one of builds) await one()
  }
  const ready = await Promise.all([step('browser', findBrowser), step('build', buildAll)])
  return !ready.includes(false)
}

const journeys = (files = [], options) =>
  vitest('journeys', ['--config', 'e2e/vitest.config.ts', ...files], options)

const chosen = process.argv.slice(2)
if (chosen.length > 0) {
  const isJourney = (name) => name.startsWith('e2e')
  if (chosen.some(isJourney) && (await prepareJourneys())) await journeys(chosen.filter(isJourney))
  const others = chosen.filter((name) => !isJourney(name))
  // Each further failure could take a minute: that is how long a test waits.
  if (others.length > 0) await vitest('unit tests', [...others, '--bail=1'])
} else {
  const [isReady] = await Promise.all([
    // The second build is made here too. A journey would make it when it needs it, which would disturb the calls.
    prepareJourneys([build, buildForElsewhere]),
    step('types', () => run(bin('tsc'), ['--noEmit', '-p', '.'], { quiet: true })),
    step('lint', () => run(bin('biome'), ['check', '--error-on-warnings', '.'], { quiet: true })),
    step('nothing unused', () => run(bin('knip'), ['--cache', '--no-progress'], { quiet: true })),
    vitest('unit tests', [], { quiet: true }),
  ])
  // The journeys run after everything else: a machine that does too much at once would break the time limits of calls.
  if (isReady) await journeys([], { quiet: true })
}

console.log(`\n${counts.passed} passed, ${counts.failed} failed`)
process.exit(broken ? 1 : 0)
