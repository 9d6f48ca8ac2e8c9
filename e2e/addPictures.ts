import type { Page } from 'playwright-core'
import sharp from 'sharp'

export const photo = async (name: string, background: string) => ({
  name,
  mimeType: 'image/jpeg',
  buffer: await sharp({ create: { width: 900, height: 1200, channels: 3, background } })
    .jpeg()
    .toBuffer(),
})

/** Chooses photos for a post. */
export async function addPictures(page: Page, ...files: Awaited<ReturnType<typeof photo>>[]): Promise<void> {
  const albums = page.getByRole('button', { name: '从相册选择' })
  await page.getByRole('button', { name: '添加图片或视频' }).click()
  const kind = page.getByRole('button', { name: '图片越多越吸引人' })
  await kind.or(albums).first().waitFor()
  if (await kind.isVisible()) await kind.click()
  const [chooser] = await Promise.all([page.waitForEvent('filechooser'), albums.click()])
  await chooser.setFiles(files)
}
