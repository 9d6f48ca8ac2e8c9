/** The name of cards among what users buy; the companion's id follows. */
export const CARD_GOODS = 'card '
