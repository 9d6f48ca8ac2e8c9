import { setMaxListeners } from 'node:events'

// So many things end with a login session that Node.js would take it for a leak.
setMaxListeners(0)
