import { afterEach } from 'vitest'
import { openPages } from './Place'

// The message of a failed journey only says what was missing. Pictures show what stood there instead.
afterEach(async ({ task }) => {
  if (task.result?.state !== 'fail') return
  for (const [each, page] of openPages().entries()) {
    const path = `node_modules/.cache/failed/${task.id}-${each}.png`
    const taken = () => console.log(`The page then: ${path}`)
    await page.screenshot({ path, timeout: 5000 }).then(taken, () => {})
  }
})
