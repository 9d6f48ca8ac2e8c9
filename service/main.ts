import { SMS_CODE } from './accounts'
import { helpText } from './help'
import { demoAccounts } from './people/people'
import { startService } from './startService'

if (process.argv.includes('--help')) {
  console.log(helpText([]))
  process.exit()
}

const port = Number(process.env.PORT ?? 8787)
try {
  const service = await startService({ port, host: process.env.HOST })
  console.log(`The local service answers at ${service.url}`)
  for (const { phone, nickname } of demoAccounts) console.log(`  ${phone}  ${nickname}`)
  console.log(`The SMS code is ${SMS_CODE}; any other mobile number makes a new account.`)
  console.log(`What else it knows: ${service.url}help`)
} catch (error) {
  if ((error as NodeJS.ErrnoException).code !== 'EADDRINUSE') throw error
  console.error(`Port ${port} is taken. Choose another one: PORT=${port + 1} npm start`)
  process.exitCode = 1
}
