// A reporter that writes down how many tests have passed and failed. Whatever keeps tests from running counts as a
// failure too: preparations of a file that fail, and errors outside all tests, such as a worker that has died.
import { writeFileSync } from 'node:fs'

export default class CountTests {
  onTestRunEnd(files, errors) {
    let passed = 0
    let failed = errors.length
    for (const file of files) {
      const states = [...file.children.allTests()].map((test) => test.result().state)
      const failures = states.filter((state) => state === 'failed').length
      passed += states.filter((state) => state === 'passed').length
      failed += failures || (file.state() === 'failed' ? 1 : 0)
    }
    writeFileSync(process.env.COUNTS, JSON.stringify({ passed, failed }))
  }
}
