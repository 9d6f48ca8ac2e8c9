// `npm start`: installs, builds and starts everything. `npm run dev`: the same with instant reload.
import { watch } from 'node:fs'
import { createServer } from 'node:net'
import { join } from 'node:path'
import { bin, build, fail, install, renderAssets, root, startProgram } from './prepare.mjs'

const dev = process.argv.includes('--dev')
const port = Number(process.env.PORT || 8787)
if (!Number.isInteger(port) || port < 1 || port > 65535) fail(`PORT is no port number: ${process.env.PORT}`)

const isFree = (wanted) =>
  new Promise((resolve) => {
    const probe = createServer()
    probe.once('error', () => resolve(false))
    probe.listen(wanted, () => probe.close(() => resolve(true)))
  })

async function freePort(from) {
  for (let wanted = from; wanted < from + 100; wanted++) if (await isFree(wanted)) return wanted
  return fail('No free port for the local service.')
}

if (!(await isFree(port))) fail(`Port ${port} is taken. Choose another one: PORT=${port + 1} npm start`)
await install()
if (dev) await renderAssets()
else await build()

const children = []
function start(command, args, env) {
  const child = startProgram(command, args, env)
  children.push(child)
  child.on('exit', (code) => stop(code ?? 0))
}
function stop(code) {
  for (const child of children) child.kill()
  process.exit(code)
}
for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP']) process.on(signal, () => stop(0))
// When npm is ended, this process isn't: it would go on and keep the port.
const parent = process.ppid
setInterval(() => process.ppid === parent || stop(0), 500)

if (dev) {
  let drawing
  const draw = () => renderAssets().catch((error) => console.error(error.message))
  watch(join(root, 'art'), { recursive: true }, () => {
    clearTimeout(drawing)
    drawing = setTimeout(draw, 100)
  })
  const servicePort = String(await freePort(port + 1))
  start(bin('tsx'), ['watch', '--clear-screen=false', 'service/main.ts'], {
    PORT: servicePort,
    PUBLIC_PORT: String(port),
  })
  start(bin('vite'), ['--host', '127.0.0.1', '--port', String(port), '--strictPort', '--bypass-lock'], {
    SERVICE_PORT: servicePort,
  })
} else {
  start(bin('tsx'), ['service/main.ts'], { PORT: String(port) })
}
