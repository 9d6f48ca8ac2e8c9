/** Ranges that contain all tricky marks, and little of Chinese: most texts are done with one quick look. */
const suspects = /[\u0300-\u2fff\u302a-\u302f\u3099\u309a\ua000-\uabff\ud800-\udfff\ufb00-\ufe2f]/
const tricks = /[\u202a-\u202e\u2066-\u2069]|([\p{M}\u200c\u200d]{4})[\p{M}\u200c\u200d]+/gu

/**
 * Removes marks that change the words around a text. Some, the bidirectional controls, turn the order of all that
 * follows, so that 27 reads 72; others lie in heaps on one letter, cover other lines, and take a phone seconds to draw.
 */
export const withoutTricks = (text: string): string =>
  suspects.test(text) ? text.replace(tricks, '$1') : text
