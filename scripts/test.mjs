// `npm test`: types, lint, unit tests and the journeys in a real browser, on a machine that has only
// Node.js. `npm test -- src/im` runs the unit tests of one folder alone.
import { readFileSync, rmSync } from 'node:fs'
import { join } from 'node:path'
import { bin, build, install, root, run } from './prepare.mjs'

await install()

const counts = { passed: 0, failed: 0 }
let broken = false

async function step(name, work) {
  const start = Date.now()
  try {
    await work()
    console.log(`✓ ${name} (${((Date.now() - start) / 1000).toFixed(1)} s)`)
  } catch (error) {
    broken = true
    console.log(`✗ ${name}\n${error.message}`)
  }
}

async function vitest(name, args) {
  const report = join(root, 'node_modules', '.cache', `${name}.json`)
  rmSync(report, { force: true })
  await step(name, async () => {
    try {
      await run(bin('vitest'), [
        'run',
        ...args,
        '--reporter=default',
        '--reporter=json',
        `--outputFile=${report}`,
      ])
    } finally {
      const result = JSON.parse(readFileSync(report, 'utf8'))
      counts.passed += result.numPassedTests
      counts.failed += result.numFailedTests
    }
  })
}

const chosen = process.argv.slice(2)
if (chosen.length > 0) {
  await vitest('unit tests', chosen)
} else {
  const { findBrowser } = await import('./browser.mjs')
  const browser = findBrowser()
  await Promise.all([
    step('types', () => run(bin('tsc'), ['--noEmit', '-p', '.'], { quiet: true })),
    step('lint', () => run(bin('biome'), ['check', '--error-on-warnings', '.'], { quiet: true })),
  ])
  await vitest('unit tests', [])
  process.env.CHROMIUM = await browser
  await step('build', build)
  await vitest('journeys', ['--config', 'e2e/vitest.config.ts'])
}

console.log(`\n${counts.passed} passed, ${counts.failed} failed`)
process.exit(broken ? 1 : 0)
