// A reporter that writes down how many tests have passed and failed. Whatever keeps tests from running counts as a
// failure too: preparations of a file that fail, and errors outside all tests, such as a worker that has died.
// `again` names the files that have failed, `passedThere` counts the tests of theirs that have passed.
import { writeFileSync } from 'node:fs'

export default class CountTests {
  onTestRunEnd(files, errors) {
    let passed = 0
    let failed = errors.length
    let passedThere = 0
    const again = []
    for (const file of files) {
      const states = [...file.children.allTests()].map((test) => test.result().state)
      const failures = states.filter((state) => state === 'failed').length
      const passes = states.filter((state) => state === 'passed').length
      passed += passes
      failed += failures || (file.state() === 'failed' ? 1 : 0)
      if (file.state() !== 'failed') continue
      again.push(file.moduleId)
      passedThere += passes
    }
    writeFileSync(process.env.COUNTS, JSON.stringify({ passed, failed, again, passedThere }))
  }
}
