import { existsSync, readFileSync, renameSync, writeFileSync } from 'node:fs'
import { setEditionCode } from '~/core/editions'
import { SMS_CODE } from './accounts'
import { loadFeatures } from './features'
import { helpOf, helpText } from './help'
import { demoAccounts } from './people/people'
import { startService } from './startService'
import { type ServiceSession, World } from './world'

setEditionCode(process.env.VITE_EDITION ?? 'common')

if (process.argv.includes('--help')) {
  const url = 'http://127.0.0.1:8787/'
  console.log(helpText(url, helpOf(await loadFeatures(), url), []))
  process.exit()
}

const port = Number(process.env.PORT || 8787)
/**
 * The port at which the app is opened. In development another process serves the app, and passes on what is for the
 * service.
 */
const publicPort = process.env.PUBLIC_PORT

const howToLogIn = (url: string) => `Log in with one of these phone numbers and the SMS code ${SMS_CODE}:
${demoAccounts.map(({ phone, nickname }) => `  ${phone}  ${nickname}`).join('\n')}
Any other mobile number makes a new account. More to try: ${url}help`

const world = new World()
// In development each saved file starts the service anew: the users above stay logged in.
if (publicPort) {
  const file = new URL('../node_modules/.cache/sessions.json', import.meta.url)
  const sessions: ServiceSession[] = existsSync(file) ? JSON.parse(readFileSync(file, 'utf8')) : []
  for (const session of sessions) if (world.person(session.userId)) world.resume(session)
  process.on('SIGTERM', () => {
    // The file changes whole or not at all: whoever ends all of the development server may kill this process meanwhile.
    const part = new URL('sessions.part', file)
    writeFileSync(part, JSON.stringify(world.sessions))
    renameSync(part, file)
    process.exit()
  })
}

try {
  const { url } = await startService({ port, host: process.env.HOST, world })
  const address = publicPort ? `http://127.0.0.1:${publicPort}/` : url
  const ownApi = publicPort && process.env.VITE_API_URL
  console.log(`
The app is at ${address}
${ownApi ? `It asks ${ownApi}, and the local service for what no setting names: ${url}help` : howToLogIn(url)}
`)
} catch (error) {
  if ((error as NodeJS.ErrnoException).code !== 'EADDRINUSE') throw error
  console.error(`Port ${port} is taken. Choose another one: PORT=${port + 1} npm start`)
  process.exitCode = 1
}
