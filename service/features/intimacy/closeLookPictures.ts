import { FONTS } from '../share/drawing'

const heart = 'M0-3C-2-7-8-5-8 0C-8 4-3 7 0 9C3 7 8 4 8 0C8-5 2-7 0-3Z'

/** Draws a bubble of the same shape as the app's own. Its middle is stretched, so the heart stands in a corner. */
function bubble(own: boolean): string {
  return (
    '<svg xmlns="http://www.w3.org/2000/svg" width="64" height="80" viewBox="0 0 64 80">' +
    `<g${own ? ' transform="translate(64 0) scale(-1 1)"' : ''}>` +
    '<path d="M3 18H35A16 16 0 0 1 51 34V44A16 16 0 0 1 35 60H29A16 16 0 0 1 13 44V34Q12 23 3 18Z" fill="#7B4BE0"/>' +
    `<path d="${heart}" transform="translate(47 57)" fill="#FF7DB0" stroke="#fff" stroke-width="1.500"/></g></svg>`
  )
}

const pair = () =>
  '<svg xmlns="http://www.w3.org/2000/svg" width="150" height="42" viewBox="0 0 50 14">' +
  '<rect x="5" y=".5" width="40" height="13" rx="6.500" fill="#E0408A" stroke="#fff"/>' +
  `<path d="${heart}" transform="translate(14 6.500) scale(.42)" fill="#fff"/>` +
  `<text x="29" y="10.200" font-size="9" font-weight="700" text-anchor="middle" fill="#fff" font-family="${FONTS}">情侣</text></svg>`

/** The pictures that `closeLook` names. */
export const closeLookPictures: Readonly<Record<string, () => string>> = {
  'bubble_left.png': () => bubble(false),
  'bubble_right.png': () => bubble(true),
  'pair.svg': pair,
}
