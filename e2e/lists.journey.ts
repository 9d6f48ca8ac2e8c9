import type { Page } from 'playwright-core'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { openConversation, openTab, Place } from './Place'

// A list has only the rows in sight in the document. These tests look whether a user could notice.

let place: Place
beforeAll(async () => {
  place = await Place.open()
})
afterAll(() => place?.close())

test('lists scrolled at will have no gap, stay where they are, and keep the focus of a row out of sight', async () => {
  const page = await place.loggedIn('13800000001')
  await page.getByRole('button', { name: '不同意', exact: true }).click()
  const focused = page.locator(':focus')
  for (const [tab, name] of [
    ['home', '交友'],
    ['dynamic', '动态'],
  ] as const) {
    await openTab(page, name)
    const rows = page.locator(`[data-tab="${tab}"]`).getByRole('article')
    await rows.and(page.locator(':not([inert] *)')).nth(1).getByRole('button').first().focus()
    const label = await focused.getAttribute('aria-label')
    expect(await scrollAtWill(page)).toEqual([])
    expect(await focused.getAttribute('aria-label')).toBe(label)
  }
  expect(place.errors).toEqual([])
})

test('a list can be scrolled as soon as the page above it closes', async () => {
  const page = await place.loggedIn('13800000004')
  await page.getByRole('button', { name: '不同意', exact: true }).click()
  const person = page.getByRole('article').nth(3)
  const { y = 0 } = (await person.boundingBox()) ?? {}
  await person.getByRole('button').first().click()
  await page.mouse.move(200, 500)
  await page.getByRole('button', { name: '返回' }).tap()
  await page.mouse.wheel(0, 200)
  await expect.poll(async () => (await person.boundingBox())?.y).toBeLessThan(y - 100)
  expect(place.errors).toEqual([])
})

test('a long chat stands at its end, also when more is written, and shows all of it to who scrolls up', async () => {
  const [ME, FRIEND, MESSAGES] = [10_902, 10_002, 60]
  const write = (content: string) => place.service.world.im.send({ from: FRIEND, to: ME, content })
  for (let i = 1; i <= MESSAGES; i++) write(`第${i}句`)
  const page = await place.loggedIn('13800000002')
  await page.getByRole('button', { name: '不同意', exact: true }).click()
  await openTab(page, '消息')
  await openConversation(page, `第${MESSAGES}句`)
  const chat = page.getByRole('log')
  const isInSight = (text: string) =>
    expect
      .poll(async () => {
        const [row, list] = [
          await chat.getByText(text, { exact: true }).boundingBox(),
          await chat.boundingBox(),
        ]
        return row && list && row.y + row.height <= list.y + list.height
      })
      .toBe(true)
  await isInSight(`第${MESSAGES}句`)
  write('还有一句')
  await isInSight('还有一句')

  await chat.hover()
  const scrollUp = async () => {
    await page.mouse.wheel(0, -3000)
    return chat.getByText('第1句', { exact: true }).count()
  }
  await expect.poll(scrollUp).toBe(1)
  expect(place.errors).toEqual([])
})

/** Scrolls the list that has the focus, in the same steps each time. Gives the faults that it has found. */
const scrollAtWill = (page: Page): Promise<string[]> =>
  page.evaluate(async () => {
    const area = document.activeElement?.closest('[data-scroller]')
    if (!area) throw new Error('No list has the focus')
    const sight = area.getBoundingClientRect()
    const faults: string[] = []
    let seed = 1
    for (let step = 0; step < 15; step++) {
      seed = (seed * 16_807) % 2_147_483_647
      const way = (seed % 300) - 100
      for (let frame = 0; frame < 10; frame++) {
        // Every fifth step jumps to the top.
        area.scrollTop = step % 5 === 4 ? 0 : area.scrollTop + way
        await new Promise(requestAnimationFrame)
      }
      const parts = [...area.children].map((part) => ({ part, box: part.getBoundingClientRect() }))
      const inSight = parts.filter(({ box }) => box.bottom > sight.top + 1 && box.top < sight.bottom - 1)
      const at = `at ${area.scrollTop}, step ${step}`
      // The empty element that stands for rows out of sight has this style: in sight it is a gap.
      if (inSight.some(({ part }) => getComputedStyle(part).overflowAnchor === 'none'))
        faults.push(`A gap ${at}`)
      if (parts.some(({ box }, place) => Math.abs(box.top - (parts[place - 1]?.box.bottom ?? box.top)) > 1))
        faults.push(`Rows over each other ${at}`)
      const middle = inSight[inSight.length >> 1]
      for (let frame = 0; frame < 5; frame++) await new Promise(requestAnimationFrame)
      const moved = (middle?.part.getBoundingClientRect().top ?? 0) - (middle?.box.top ?? 0)
      if (Math.abs(moved) > 1) faults.push(`Moves by ${moved} ${at}`)
    }
    return faults
  })
