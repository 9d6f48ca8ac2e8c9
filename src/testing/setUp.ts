import { setMaxListeners } from 'node:events'
import { PATIENCE } from './soon'

// So many things end with a login session that Node.js would take it for a leak.
setMaxListeners(0)

// Tests with a DOM wait for what they see. The whole page would hide what a failure says.
if ('document' in globalThis) {
  const { configure } = await import('@testing-library/react')
  configure({ asyncUtilTimeout: PATIENCE, getElementError: (message) => new Error(message ?? '') })
}
