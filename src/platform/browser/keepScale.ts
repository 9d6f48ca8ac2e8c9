import { isWebKit } from './isWebKit'

/**
 * Keeps iPhones from enlarging the page when a text field with letters below 16 px gets the focus: it would stay
 * so, and a chat would make no room for the keyboard. Safari still lets users enlarge the page themselves, which other
 * browsers would not.
 */
export function keepScale(): void {
  const viewport = document.querySelector<HTMLMetaElement>('meta[name="viewport"]')
  if (viewport && isWebKit()) viewport.content += ', maximum-scale=1'
}
