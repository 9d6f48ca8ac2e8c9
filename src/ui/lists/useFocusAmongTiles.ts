import { type FocusEvent, useLayoutEffect, useRef } from 'react'

/**
 * Keeps the focus in a row of tiles that come and go, such as the pictures of a post: when the focused tile vanishes,
 * the tile in its place gets the focus. The returned props belong to the element around the tiles.
 */
export function useFocusAmongTiles() {
  const area = useRef<HTMLDivElement>(null)
  const place = useRef(-1)

  useLayoutEffect(() => {
    if (place.current < 0 || document.activeElement !== document.body) return
    const tiles = area.current?.children ?? []
    const tile = tiles[Math.min(place.current, tiles.length - 1)]
    const control = tile?.matches('button') ? tile : tile?.querySelector('button')
    if (control instanceof HTMLElement) control.focus({ preventScroll: true })
  })

  return {
    ref: area,
    onFocus: ({ target, currentTarget }: FocusEvent) => {
      place.current = [...currentTarget.children].findIndex((tile) => tile.contains(target))
    },
    onBlur: () => {
      place.current = -1
    },
  }
}
