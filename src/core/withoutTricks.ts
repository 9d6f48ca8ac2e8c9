/** Where such marks are among the characters, and little of Chinese: most texts are done with one quick look. */
const suspects = /[\u0300-\u2fff\u302a-\u302f\u3099\u309a\ua000-\uabff\ud800-\udfff\ufb00-\ufe2f]/
const tricks = /[\u202a-\u202e\u2066-\u2069]|([\p{M}\u200c\u200d]{4})[\p{M}\u200c\u200d]+/gu

/**
 * A text that leaves the words around it alone. People put marks into their names and words that turn the order of all
 * that follows, so that 27 reads 72, or that lie in heaps on one letter: they cover other lines, and to draw some
 * thousands of them takes a phone seconds.
 */
export const withoutTricks = (text: string): string =>
  suspects.test(text) ? text.replace(tricks, '$1') : text
