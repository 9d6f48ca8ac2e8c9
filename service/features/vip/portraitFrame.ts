import type { Person } from '../../people/Person'

/** The picture of the frame that members wear around their portraits; "" for others. */
export const headFrameOf = (person: Person | null): string => (person?.vip ? 'vip/frame.svg' : '')

const leaf = (angle: number) =>
  `<path d="M0-23.5c3.4-1 5.4-3.4 5.6-6.6C2-29.6-.6-27.4 0-23.5Z" transform="rotate(${angle})"/>`
const branch = [118, 134, 150].map(leaf).join('')

/** Draws the frame. The portrait fills its middle, 40 of 66. */
export const portraitFrame = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="-33 -33 66 66" width="198" height="198">
<defs><linearGradient id="g" x2="0" y2="1"><stop stop-color="#ffe9a8"/><stop offset="1" stop-color="#e2a23b"/></linearGradient></defs>
<circle r="22" fill="none" stroke="url(#g)" stroke-width="3.6"/><circle r="20.2" fill="none" stroke="#fff" stroke-opacity=".7" stroke-width=".8"/>
<g fill="#efb64f" stroke="#fff" stroke-width=".6">${branch}<g transform="scale(-1 1)">${branch}</g></g>
<path d="M-9-21-10.5-30l5.5 3.5L0-32.5l5 6 5.5-3.5L9-21Q0-24-9-21Z" fill="url(#g)" stroke="#fff" stroke-linejoin="round"/>
<circle cy="-26" r="1.5" fill="#ff6f91"/></svg>`
