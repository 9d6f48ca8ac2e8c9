const tricks = /[\u202a-\u202e\u2066-\u2069]|([\p{M}\u200c\u200d]{4})[\p{M}\u200c\u200d]+/gu

/**
 * A text that leaves the words around it alone. People put marks into their names and words that turn the order of all
 * that follows, so that 27 reads 72, or that lie in heaps on one letter: they cover other lines, and to draw some
 * thousands of them takes a phone seconds.
 */
export const withoutTricks = (text: string): string => text.replace(tricks, '$1')
