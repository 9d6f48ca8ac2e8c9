import { readdirSync } from 'node:fs'
import type { KnipConfig } from 'knip'

/** Files that are loaded by their names. A file or export that none of them leads to is unused. */
const entry = [
  'src/app/start/drawFirstPage.tsx',
  'service/main.ts',
  ...readdirSync('service/features').map((name) => `service/features/${name}/${name}.ts`),
  'service/features/**/*.js',
  'e2e/{vitest.config,*.journey}.ts',
  'bench/{*.ts,pages/**/*.tsx,tools/*.js}',
  'scripts/{countTests,assets/render}.mjs',
  'public/*.js',
]

export default { entry, ignoreExportsUsedInFile: true } satisfies KnipConfig
