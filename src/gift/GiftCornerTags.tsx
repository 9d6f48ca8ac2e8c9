import { parseHexColor } from '~/ui/helpers/colors'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import css from './GiftCornerTags.module.css'

type CornerTag =
  | { readonly kind: 'label'; readonly text: string; readonly colors: readonly string[] }
  | { readonly kind: 'picture'; readonly url: string }
  /** A tag that can't be read draws nothing, but keeps its place in the column. */
  | { readonly kind: 'none' }

/** Reads tags with commas between them: "text:LABEL-#COLOUR-#COLOUR", "img:ADDRESS" or a bare address. */
export function parseCornerTags(tags: string): CornerTag[] {
  return tags === '' ? [] : tags.split(',').map(parseTag)
}

function parseTag(tag: string): CornerTag {
  if (!tag.startsWith('text:')) {
    const url = tag.startsWith('img:') ? tag.slice(4) : tag
    return url ? { kind: 'picture', url } : { kind: 'none' }
  }
  const parts = tag.slice(5).split('-')
  const given = parts.length === 2 ? [parts[1], parts[1]] : parts.slice(1, 4)
  const colors = given.map((color) => parseHexColor(color ?? '')).filter((color) => color !== null)
  return { kind: 'label', text: parts.length > 1 ? (parts[0] ?? '') : '', colors }
}

/** The small signs in the corner of a gift, such as "new". */
export function GiftCornerTags({ tags }: { tags: string }) {
  return (
    <span className={css.tags}>
      {parseCornerTags(tags).map((tag, index) => {
        if (tag.kind === 'none') return <i key={index} />
        if (tag.kind === 'picture') {
          return <NetworkImageView key={index} url={tag.url} width={12} height={12} fit="contain" />
        }
        const background = tag.colors.length > 1 ? `linear-gradient(90deg, ${tag.colors.join()})` : undefined
        return (
          <span key={index} className={css.label} style={{ background }}>
            {tag.text}
          </span>
        )
      })}
    </span>
  )
}
