import { formatClockDuration } from '~/ui/helpers/text'

/** Writes the length of a call. */
export const formatCallTimer = formatClockDuration
