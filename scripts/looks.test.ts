import { readdirSync, readFileSync } from 'node:fs'
import { expect, test } from 'vitest'
import { allEditions } from '~/core/editions'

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

test('small words can be read on every ground, in each edition', () => {
  const grounds = ['--color-surface', '--color-background'].map((name) => tokens.get(name) ?? '')
  const words = ['text', 'text-light', 'link', 'danger'].map((name) => tokens.get(`--color-${name}`) ?? '')
  const ofEditions = allEditions().map(({ brand }) => brand.colors.deep)
  for (const word of [...words, ...ofEditions])
    for (const ground of grounds) expect(contrast(word, ground), `${word} on ${ground}`).toBeGreaterThan(4.5)
})

/** How much two colours stand out from each other, from 1 to 21. */
function contrast(one: string, other: string): number {
  const [dark = 0, light = 0] = [luminance(one), luminance(other)].toSorted((a, b) => a - b)
  return (light + 0.05) / (dark + 0.05)
}

function luminance(colour: string): number {
  const digits = colour.length === 4 ? colour.replace(/[\da-f]/gi, '$&$&') : colour
  const [red = 0, green = 0, blue = 0] = [1, 3, 5].map((at) => {
    const part = parseInt(digits.slice(at, at + 2), 16) / 255
    return part <= 0.03928 ? part / 12.92 : ((part + 0.055) / 1.055) ** 2.4
  })
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue
}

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
    const rigid = property === 'line-height' && /\dpx/.test(value)
    return [
      ...unknown,
      ...colours,
      ...(plain ? [`${at}: use one of the tokens --${family}-…`] : []),
      ...(rigid ? [`${at}: lines in px do not grow with the letters; use rem or a plain number`] : []),
    ]
  })
}

function faultsOfView(file: string): string[] {
  const code = readFileSync(`src/${file}`, 'utf8')
  const quoted = code.matchAll(/(['"])(#(?:[\da-f]{3}){1,2}|rgba?\(.*?\))\1/gi)
  const sizes = code.matchAll(/fontSize: (?:[^,}\n]*[?:] )?\d+\b/g)
  return [
    ...[...quoted].map(([, , colour = '']) => `${file}: ${colour}: ${adviceFor(colour)}`),
    ...[...sizes].map(([size]) => `${file}: "${size}": use one of the tokens --text-…`),
  ]
}

function adviceFor(colour: string): string {
  const same = [...tokens]
    .filter(([, value]) => value === colour.toLowerCase())
    .map(([name]) => `var(${name})`)
  return same.length > 0
    ? `use ${same.join(' or ')}`
    : 'use a token of src/ui/tokens.css, or give the colour a name in the CSS rule that needs it'
}
