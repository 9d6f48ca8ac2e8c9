import { log } from '~/platform/log'
import { parseHexColor } from '../../helpers/colors'
import { decodeBase64Png } from '../../helpers/decodeBase64Png'
import type { CanvasText } from '../../pictures/canvasText'
import { loadPicture } from '../../pictures/loadPicture'
import { loadAnimation } from '../webp/loadAnimation'
import { readSvga } from './readSvga'
import type { SvgaInfo, SvgaParam } from './SvgaInfo'
import type { SvgaMovie, SvgaPicture } from './SvgaMovie'

/** Loads an animation and fills its slots. If a picture can't be loaded, its slot stays as the file has it. */
export async function loadSvgaMovie(
  { svgUrl, fileUrl, styleList }: SvgaInfo,
  signal: AbortSignal,
): Promise<SvgaMovie> {
  const url = svgUrl.trim() || fileUrl.trim()
  if (!url) throw new Error('svga url is empty')
  const { files, ...file } = readSvga(await inflate(await loadAnimation(url, signal)))
  const own = [...files].map(
    ([key, bytes]) => [key, () => createImageBitmap(new Blob([bytes.slice()]))] as const,
  )
  const given = styleList.flatMap((param) => {
    const load = pictureOf(param, signal)
    return load ? [[param.key, load] as const] : []
  })
  const pictures = new Map<string, SvgaPicture>()
  const loaded = await Promise.all([...own, ...given].map(([key, load]) => tryLoad(key, load)))
  signal.throwIfAborted()
  for (const [key, picture] of loaded) if (picture) pictures.set(key, picture)
  const texts = styleList.filter(({ type }) => type.trim() === 'Text')
  return { ...file, pictures, texts: new Map(texts.map((param) => [param.key, textOf(param)])) }
}

async function inflate(bytes: Uint8Array): Promise<Uint8Array> {
  const inflated = new Blob([bytes.slice()]).stream().pipeThrough(new DecompressionStream('deflate'))
  return new Uint8Array(await new Response(inflated).arrayBuffer())
}

async function tryLoad(key: string, load: () => Promise<SvgaPicture>): Promise<[string, SvgaPicture | null]> {
  try {
    return [key, await load()]
  } catch (error) {
    log.error('加载 SVGA 动态图片失败: ', error)
    return [key, null]
  }
}

/** The end of an address for the service's copy of a picture that is 350 pixels wide. */
const SMALL = '!350'

function pictureOf({ type, content }: SvgaParam, signal: AbortSignal): (() => Promise<SvgaPicture>) | null {
  if (type.trim() === 'Img') return () => loadPicture(content.trim() + SMALL, signal)
  const png = type.trim() === 'Img_Base64' && decodeBase64Png(content)
  return png ? () => createImageBitmap(new Blob([png])) : null
}

const heavyFonts = new Set(['mi_sans_medium', 'italic_medium'])
const alignments: Readonly<Record<string, CanvasText['align']>> = {
  align_center: 'center',
  align_right: 'right',
}

function textOf({
  content,
  textSize,
  textColor,
  textTypeface,
  textAlignment,
  textLength,
}: SvgaParam): CanvasText {
  const size = textSize > 0 ? textSize : 16
  return {
    content,
    size,
    color: parseHexColor(textColor) ?? '#ffffff',
    weight: heavyFonts.has(textTypeface) ? 600 : 400,
    align: alignments[textAlignment] ?? 'left',
    width: textLength >= 1 ? textLength * size : null,
  }
}
