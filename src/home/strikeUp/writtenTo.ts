import { perUser } from '~/core/userScope'

/** Whom the user has written to since the app's start. They need no greeting, but some services count only paid ones. */
export const writtenTo = perUser(() => new Set<number>())
