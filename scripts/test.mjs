// `npm test`: types, lint, unit tests and the journeys in a real browser, on a machine that has only
// Node.js. `npm test -- src/im` runs the unit tests of one folder alone, `npm test -- e2e/chat` one journey.
import { readFileSync, rmSync } from 'node:fs'
import { join, relative } from 'node:path'
import { bin, build, install, root, run } from './prepare.mjs'

await install()

const counts = { passed: 0, failed: 0 }
let broken = false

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

/** Runs test files and gives their report with what they have printed. */
async function runVitest(name, args, quiet) {
  const report = join(root, 'node_modules', '.cache', `${name}.json`)
  rmSync(report, { force: true })
  const reporters = [`--reporter=${quiet ? 'dot' : 'default'}`, '--reporter=json', `--outputFile=${report}`]
  const error = await run(bin('vitest'), ['run', ...args, ...reporters], { quiet }).then(
    () => null,
    (error) => error,
  )
  return { error, result: JSON.parse(readFileSync(report, 'utf8')) }
}

/**
 * Prints what has failed; everything when it runs alone. With `retry` each file that fails beside the others is run
 * once more by itself, and only that counts.
 */
async function vitest(name, args, { quiet = false, retry = false } = {}) {
  await step(name, async () => {
    let { error, result } = await runVitest(name, args, quiet)
    const failed = result.testResults.filter(({ status }) => status === 'failed')
    if (retry && failed.length > 0) {
      console.log(`${error.message}\nThese journeys are run once more by themselves.`)
      const files = failed.map((file) => relative(root, file.name))
      counts.passed += result.numPassedTests - testsOf(failed, 'passed')
      ;({ error, result } = await runVitest(name, [...args, ...files, '--maxWorkers=1'], quiet))
    }
    counts.passed += result.numPassedTests
    counts.failed += result.numFailedTests
    if (error) throw error
  })
}

const testsOf = (files, status) =>
  files.flatMap(({ assertionResults }) => assertionResults).filter((test) => test.status === status).length

async function journeys(files = [], { quiet = false, retry = false } = {}) {
  const { findBrowser } = await import('./browser.mjs')
  const [browser, built] = await Promise.all([findBrowser(), step('build', build)])
  process.env.CHROMIUM = browser
  if (built) await vitest('journeys', ['--config', 'e2e/vitest.config.ts', ...files], { quiet, retry })
}

const chosen = process.argv.slice(2)
if (chosen.length > 0) {
  const isJourney = (name) => name.startsWith('e2e')
  if (chosen.some(isJourney)) await journeys(chosen.filter(isJourney))
  const others = chosen.filter((name) => !isJourney(name))
  if (others.length > 0) await vitest('unit tests', others)
} else {
  // Journeys wait for the browser most of the time: the rest runs beside them.
  await Promise.all([
    journeys([], { quiet: true, retry: true }),
    step('types', () => run(bin('tsc'), ['--noEmit', '-p', '.'], { quiet: true })),
    step('lint', () => run(bin('biome'), ['check', '--error-on-warnings', '.'], { quiet: true })),
    vitest('unit tests', [], { quiet: true }),
  ])
}

console.log(`\n${counts.passed} passed, ${counts.failed} failed`)
process.exit(broken ? 1 : 0)
