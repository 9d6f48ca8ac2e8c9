// This file makes what start, build, test and bench need before they can run: packages, pictures and a build, each only
// when it is missing or out of date. It uses nothing but Node.js, so that it runs in a fresh clone.
import { spawn } from 'node:child_process'
import { createHash } from 'node:crypto'
import { existsSync, mkdirSync, readdirSync, readFileSync, statSync, writeFileSync } from 'node:fs'
import { copyFile, rm } from 'node:fs/promises'
import { basename, dirname, join } from 'node:path'
import { fileURLToPath } from 'node:url'

export const root = dirname(dirname(fileURLToPath(import.meta.url)))
const stamps = join(root, 'node_modules', '.cache', 'stamps')

export function fail(sentence) {
  console.error(`\n${sentence}\n`)
  process.exit(1)
}

/** Starts a program. Each knows by itself what it is for: the `NODE_ENV` of a shell or a test would mislead it. */
export const startProgram = (command, args, env, stdio = 'inherit') =>
  // Windows starts npm's programs only by its shell, which splits a path at its spaces: "C:\Program Files".
  spawn(isWindows ? `"${command}"` : command, args, {
    cwd: root,
    env: { ...process.env, NODE_ENV: undefined, ...env },
    stdio,
    shell: isWindows,
  })
const isWindows = process.platform === 'win32'

/** Runs a command to its end; rejects with its output when it fails. */
export function run(command, args, { quiet = false, env } = {}) {
  return new Promise((resolve, reject) => {
    const child = startProgram(command, args, env, quiet ? ['ignore', 'pipe', 'pipe'] : 'inherit')
    let output = ''
    child.stdout?.on('data', (data) => (output += data))
    child.stderr?.on('data', (data) => (output += data))
    child.on('error', reject)
    child.on('close', (code) =>
      code === 0 ? resolve(output) : reject(new Error(output || `${command} ended with code ${code}`)),
    )
  })
}

export const bin = (name) => join(root, 'node_modules', '.bin', name)

/** Does the work, unless its result is there and the fingerprint is the same as after the last success. */
async function once(name, result, fingerprint, work) {
  const file = join(stamps, name)
  if (existsSync(join(root, result)) && existsSync(file) && readFileSync(file, 'utf8') === fingerprint) return
  await work()
  mkdirSync(stamps, { recursive: true })
  writeFileSync(file, fingerprint)
}

const hash = (text) => createHash('sha256').update(text).digest('hex')

/** Lists name, size and time of every file below these paths. */
function filesOf(...paths) {
  const lines = []
  const visit = (path) => {
    if (!existsSync(path)) return
    const stat = statSync(path)
    if (stat.isDirectory()) for (const name of readdirSync(path).sort()) visit(join(path, name))
    else lines.push(`${path} ${stat.size} ${stat.mtimeMs}`)
  }
  for (const path of paths) visit(join(root, path))
  return lines.join('\n')
}

export async function install() {
  const [major, minor] = process.versions.node.split('.').map(Number)
  if (major < 20 || major === 21 || (major === 20 && minor < 19) || (major === 22 && minor < 12)) {
    fail(`Node.js 22.12 or newer is needed, or 20 from 20.19 on; this is ${process.version}.`)
  }
  const installed = 'node_modules/.package-lock.json'
  // npm leaves out what doesn't fit the Node.js that runs it.
  const fingerprint = hash(process.version + readFileSync(join(root, 'package-lock.json'), 'utf8'))
  await once('packages', installed, fingerprint, async () => {
    console.log('Installing packages …')
    // `npm ci` begins from nothing. Packages that are only out of date are updated by `npm install`, which is faster.
    const missing = !existsSync(join(root, installed))
    const options = ['--include=dev', '--no-audit', '--no-fund']
    await run('npm', [missing ? 'ci' : 'install', ...options], { quiet: true }).catch((error) =>
      fail(`The packages could not be installed:\n${error.message}`),
    )
  })
}

export async function renderAssets(...options) {
  await run(process.execPath, ['scripts/assets/render.mjs', ...options])
}

/** Builds the app into a folder, unless it holds this build already. `settings` replace those of the environment. */
async function buildInto(folder, settings = {}) {
  const named = Object.entries({ ...process.env, ...settings }).filter(([name]) => name.startsWith('VITE_'))
  const sources =
    filesOf('src', 'public', 'index.html', 'vite.config.ts', 'scripts', 'package.json', 'package-lock.json') +
    filesOf('.env', '.env.local', '.env.production', '.env.production.local') +
    JSON.stringify(named.sort())
  await once(`build ${basename(folder)}`, `${folder}/index.html`, hash(sources), async () => {
    console.log('Building the app …')
    const options = ['--outDir', folder, '--emptyOutDir', '--logLevel', 'warn']
    if (process.env.VITE_API_URL) options.push('--sourcemap', 'hidden')
    await run(bin('vite'), ['build', ...options], { env: settings })
    if (process.env.VITE_API_URL) await keepMaps(join(root, folder))
  })
}

/** Takes the source maps out of what is served. Those of earlier builds stay: crash reports come from them, too. */
async function keepMaps(folder) {
  const maps = join(root, 'maps')
  mkdirSync(join(maps, 'js'), { recursive: true })
  for (const name of readdirSync(join(folder, 'js')).filter((file) => file.endsWith('.map'))) {
    // Nothing can be renamed out of a folder that is mounted, as in a container.
    await copyFile(join(folder, 'js', name), join(maps, 'js', name))
    await rm(join(folder, 'js', name))
  }
}

/** Builds the app. With "--only-app" it leaves out what the local service can make itself. */
export async function build(...rendering) {
  await renderAssets(...rendering)
  await buildInto('dist')
}

/** Builds the app for a service at another address than the app's own. Gives the folder. */
export async function buildForElsewhere() {
  const folder = 'node_modules/.cache/elsewhere'
  const service = 'http://service.test'
  await renderAssets()
  await buildInto(folder, {
    VITE_API_URL: `${service}/api/`,
    VITE_CDN_URL: `${service}/cdn/`,
    VITE_WEB_URL: `${service}/web/`,
    VITE_BUCKET_URL: `${service}/bucket/`,
  })
  return join(root, folder)
}
