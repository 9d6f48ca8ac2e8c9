import { type FileMaker, html } from './files'
import { fillIn } from './webPage'

const ask = `<p class="note">没有解决你的问题？</p>
<p><button class="main" type="button" data-action="openKefuAlert">联系客服</button></p>`

/**
 * A web page of text, for the app's web view. Lines with "# " are headings. With `asks` the page leads to the customer
 * service.
 */
export const textPage =
  (title: string, text: string, { asks = false } = {}): FileMaker =>
  () => {
    const body = text
      .trim()
      .replaceAll('{app}', '{{app}}')
      .replaceAll('{company}', '{{company}}')
      .split('\n')
      .filter((line) => line !== '')
      .map((line) => (line.startsWith('# ') ? `<h2>${line.slice(2)}</h2>` : `<p>${line}</p>`))
      .join('\n')
    return html(
      fillIn(`<!doctype html>
<html lang="zh-CN">
<head>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1, viewport-fit=cover">
<title>${title}</title>
<script src="/web/bridge.js"></script>
<link rel="stylesheet" href="/web/page.css">
<style>
  :root { background: #fff }
  main { padding: 20px 20px 24px; line-height: 1.8 }
  h1 { margin-bottom: 12px; font-size: 22px; line-height: 1.4 }
  h2 { margin: 24px 0 4px; font-size: 16px }
  p { margin: 8px 0 }
</style>
</head>
<body><main>
<h1>${title}</h1>
${body}
${asks ? ask : ''}
</main></body>
</html>
`),
    )
  }
