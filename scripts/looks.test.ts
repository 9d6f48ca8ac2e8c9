import { readdirSync, readFileSync } from 'node:fs'
import { expect, test } from 'vitest'

/**
 * Colours, type sizes, radii, shadows and layers come from src/ui/tokens.css. A view's own colour or size
 * stands in its CSS file under a name ("--gold: #e9cd98"), an edition's in a table of looks ("…Look.ts").
 */
const tokens = new Map(
  [...readFileSync('src/ui/tokens.css', 'utf8').matchAll(/^ {2}(--[\w-]+): ([^;]+);/gm)].map(
    ([, name = '', value = '']) => [name, value],
  ),
)
const files = readdirSync('src', { recursive: true, encoding: 'utf8' })
const styles = files.filter((file) => file.endsWith('.css') && !file.endsWith('tokens.css'))
const views = files.filter((file) => file.endsWith('.tsx') && !file.endsWith('.test.tsx'))

const literalColour = /#[\da-f]{3,8}\b|\b(?:rgb|hsl)a?\([^)]*\)/gi
const families: Readonly<Record<string, string>> = {
  'font-size': 'text',
  'border-radius': 'radius',
  'z-index': 'z',
}

test('views take what all pages share from the tokens', () => {
  expect(styles.length * views.length).toBeGreaterThan(0)
  expect([...styles.flatMap(faultsOfStyle), ...views.flatMap(faultsOfView)]).toEqual([])
})

function faultsOfStyle(file: string): string[] {
  const css = readFileSync(`src/${file}`, 'utf8')
  const declarations = css.replace(/\/\*.*?\*\/|url\("[^"]*"\)/gs, '').matchAll(/([\w-]+):\s([^;{}]+);/g)
  return [...declarations].flatMap(([, property = '', value = '']) => {
    const at = `${file}: "${property}: ${value}"`
    const unknown = [...value.matchAll(/var\((--(?:color|text|radius|shadow|z|white|black)-[\w-]+)\)/g)]
      .map(([, name = '']) => name)
      .filter((name) => !tokens.has(name) && !css.includes(`${name}:`))
      .map((name) => `${at}: there is no ${name}`)
    if (property.startsWith('--')) return unknown
    const colours = [...value.matchAll(literalColour)].map(([colour]) => `${at}: ${adviceFor(colour)}`)
    const family = families[property]
    const plain = family && /(?:^|\s)(?!0\b)\d+(?:px)?(?=\s|$)/.test(value)
    return [...unknown, ...colours, ...(plain ? [`${at}: use one of the tokens --${family}-…`] : [])]
  })
}

function faultsOfView(file: string): string[] {
  const quoted = readFileSync(`src/${file}`, 'utf8').matchAll(/(['"])(#(?:[\da-f]{3}){1,2}|rgba?\(.*?\))\1/gi)
  return [...quoted].map(([, , colour = '']) => `${file}: ${colour}: ${adviceFor(colour)}`)
}

function adviceFor(colour: string): string {
  const same = [...tokens]
    .filter(([, value]) => value === colour.toLowerCase())
    .map(([name]) => `var(${name})`)
  return same.length > 0
    ? `use ${same.join(' or ')}`
    : 'use a token of src/ui/tokens.css, or give the colour a name in the CSS rule that needs it'
}
