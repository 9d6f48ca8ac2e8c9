import { currentEdition } from '~/core/editions'
import { type FileMaker, html } from './files'

/** A page of text, for the app's web view; "# " begins a heading. */
export const textPage =
  (title: string, text: string): FileMaker =>
  () => {
    const { name, brand } = currentEdition()
    const body = text
      .trim()
      .replaceAll('{app}', name)
      .replaceAll('{company}', brand.texts.company)
      .split('\n')
      .filter((line) => line !== '')
      .map((line) => (line.startsWith('# ') ? `<h2>${line.slice(2)}</h2>` : `<p>${line}</p>`))
      .join('\n')
    return html(`<!doctype html>
<html lang="zh-CN">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>${title}</title>
<style>
  body { max-width: 640px; margin: 0 auto; padding: 24px 20px 48px; color: #333; background: #fff;
    font: 15px/1.8 system-ui, "PingFang SC", "Noto Sans CJK SC", sans-serif }
  h1 { font-size: 22px; line-height: 1.4 }
  h2 { margin: 28px 0 4px; font-size: 16px }
  p { margin: 8px 0 }
</style>
<h1>${title}</h1>
${body}
</html>
`)
  }
